/*
 * Puts small symbols into scene files, mostly by building sprite names of the form "sheet#picture"
 * and hiding the sprite if the value has no picture. Ratings and level marks are scene files of
 * their own, which stay in their holder and are only updated by later calls.
 */
#include "GameUI/common/Marks.h"

#include "Base/TextIds.h"
#include "Extensions/ZQCCBNode.h"
#include "GameUI/common/Placeholders.h"
#include "ModelManager/Elements.h"
#include "ModelManager/VipManager.h"

#include <algorithm>

std::string markFrame(const std::string& name)
{
    return std::string(kMarksSheet) + "#" + name;
}

void showElement(ZQCCBNode& file, const std::string& sprite, int element)
{
    const bool known = Elements::find(element);
    file.setChildVisible(sprite, known);
    if (known)
        file.setSpriteFrame(sprite, markFrame(Elements::icon(element)));
}

std::string levelText(int level)
{
    return engine::format("%d%s", level, StringManager::GetString(kTextLevel));
}

std::string vipFrame(int level)
{
    // Limits the level at both ends: if the highest level is 12, 15 gives vip12.png and -1 gives
    // vip0.png.
    return engine::format("publish/Common/UI/vip.plist#vip%d.png",
        std::max(0, std::min(level, VipManager::Instance()->getVipMaxLevel())));
}

void showMedal(ZQCCBNode& row, int place)
{
    const bool earned = place >= 1 && place <= 3;
    row.setChildVisible("medal", earned);
    if (earned)
        row.setSpriteFrame("medal", markFrame(engine::format("medal_%d.png", place)));
}

void showRating(ZQCCBNode& file, const std::string& holder, int rating)
{
    fileInPlaceholder(file, holder, "publish/Common/UI/pingji.ccbi").setLableBMFont("pingjiLv", rating);
}

void showLevelMark(ZQCCBNode& file, const std::string& holder, int level, bool isSoul)
{
    auto& mark = fileInPlaceholder(file, holder, "publish/Common/UI/pinzhikuang_dengji.ccbi");
    mark.setLableTTF("itemlevel", levelText(level));
    mark.setChildVisible("itemlevel", level > 0);
    mark.setChildVisible("yuan", isSoul);
}
