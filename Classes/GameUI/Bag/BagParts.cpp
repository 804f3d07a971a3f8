/*
 * Writes player and item data into named child nodes of layouts that the calling screens have
 * loaded. The functions keep no state: the data comes from their arguments and from the managers.
 * A list row can be filled again with another thing, so optional parts such as the grade mark or
 * the count are switched off as well as on.
 */
#include "GameUI/Bag/BagParts.h"

#include "Base/TextIds.h"
#include "engine/text/bitmap_label.h"
#include "Extensions/LabelFit.h"
#include "Framework/CGame.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/EquipValue.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ThingIcon.h"
#include "Model/equip.pb.h"
#include "Model/inventory.pb.h"
#include "Model/item.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/Elements.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/things/ItemManager.h"

using namespace engine;

namespace {

constexpr struct {
    int name;
    const char* frame;
} kBagKinds[] = { { kTextEquipment, "zhuangbei.png" }, { kTextItems, "daoju.png" },
    { kTextSkills, "jineng.png" } }; // indexed by BAGITEMTYPE

constexpr const char* kPieceNameFont = "publish/font/zhuangbei_name.fnt";

// The order matters: the width of the name depends on both font and text, so it's fitted only
// after both are set.
void showRowName(ZQCCBNode& row, const std::string& name, const char* font, float width = 316)
{
    row.with<BitmapLabel>("name_str", [=](BitmapLabel& label) { label.setFontFile(font); });
    row.setLableBMFont("name_str", name);
    row.fitChildWidth("name_str", width);
}

}

// `kind` indexes the table without a range check, so it must be one of the three tabs.
// BagSceneList clamps its tab for this reason.
const std::string& BagParts::nameOf(BAGITEMTYPE kind)
{
    return StringManager::GetString(kBagKinds[kind].name);
}

void BagParts::showMoney(ZQCCBNode& frame)
{
    frame.setLableTTF("gold", Character::Instance()->getGoldString());
    frame.setLableTTF("slilver", Character::Instance()->getSilverString());
}

void BagParts::showCount(ZQCCBNode& frame, BAGITEMTYPE kind, int rows)
{
    frame.setSpriteFrame("bagicon", format("publish/Common/UI/liebiao/liebiao_01.plist#%s", kBagKinds[kind].frame));
    frame.setLableTTF("yaopin", rows);
}

void BagParts::showPiece(ZQCCBNode& row, const inventory::inventoryitem& piece, const equip::equipinfo& info)
{
    const int level = int(piece.equipsolidlevel()), grade = int(piece.equipgradelevel());
    showThingPicture(row, "head_img", Pictures::equipIcon(info.iconsmall()));
    // A graded piece also shows the grade marks set below, so its name gets 90 units less: 226
    // instead of 316.
    showRowName(row, info.name(), kPieceNameFont, grade > 0 ? 226 : 316);
    showLevel(row, level);

    row.setSpriteFrame("chong_num", "publish/Common/UI/liebiao/liebiao_01.plist#duan_di.png");
    row.setChildVisible("chong_num", grade > 0);
    showOrHide(row, "duan_img", grade > 0 ? gradeText(grade) : "");
    row.setLableBMFont("pingjiLv", info.quality2());

    // Level and grade go into the calculation, so the row shows what this piece gives now, not
    // just the base values of its kind.
    const EquipValue value(info, level, grade);
    showOrHide(row, "styleimg", value.attribute());
    showFact(row, "fight_num", value.gain());
}

void BagParts::showStack(ZQCCBNode& row, const inventory::inventoryitem& stack, const item::iteminfo& info)
{
    const bool isFragment = info.listtype() == kFragments;
    showThingPicture(row, "head_img", ItemManager::Instance()->getSmallIconFullPath(int(info.id())));
    showRowName(row, info.name(), isFragment ? kPieceNameFont : "publish/font/daoju_name.fnt");

    auto& marks = fileInPlaceholder(row, "num_node", "publish/Common/UI/pinzhikuang_ge.ccbi");
    // The row already draws the picture in "head_img", so the icon of the marks file stays off.
    marks.setChildVisible("itemicon", false);
    // A stack with a count of 0 shows no number at all.
    marks.setChildVisible("nodenum", stack.overlap() > 0);
    showThingCount(marks, "num", stack.overlap());
    marks.setChildVisible("nodeflag", isFragment);
    marks.setSpriteFrame("yuan", frameOf(Thing::kFragment));
}

void BagParts::showSkill(ZQCCBNode& row, const skill::skillinfo& info, const std::string& elementSprite)
{
    // This picture stays visible if the skill's own icon is missing.
    showThingPicture(row, "head_img", Pictures::skillIcon("D_SKILL_NAME028"));
    showThingPicture(row, "head_img", Pictures::skillIcon(info.icon()));
    showRowName(row, info.name(), "publish/font/jineng_name.fnt");
    // An element id that Elements doesn't know is shown as kElementPlain.
    showElement(row, elementSprite, Elements::find(info.ele()) ? info.ele() : kElementPlain);
}

void BagParts::showLevel(ZQCCBNode& row, int level)
{
    row.setChildVisible("suipianNode", level > 0);
    row.setLableTTF("itemlv", levelText(level));
}

void BagParts::showFact(ZQCCBNode& row, const std::string& label, const std::string& text)
{
    constexpr float kUsualSize = 20;
    row.with<Label>(label, [&](Label& fact) {
        // The label may still have the smaller size of an earlier, longer text. Without this
        // reset, a short text would stay small when the row is reused.
        fact.setFontSize(kUsualSize);
        fact.setString(text);
        shrinkToFit(fact);
    });
}

int64_t BagParts::secondsLeft(const item::iteminfo& info)
{
    // The conversion to a signed type comes before the subtraction, so a time that has passed
    // gives a negative result, such as 100 - 160 = -60.
    return int64_t(info.timeoutvalue()) - CGame::Instance()->GetTime();
}
