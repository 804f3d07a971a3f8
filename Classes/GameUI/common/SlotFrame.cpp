/*
 * Draws a slot for a piece of equipment, a skill or a general. Each show method decides between
 * showEmpty, which puts a placeholder frame in the border, and showFilled, which puts the picture
 * there. Both end in showSigns, which resets the level, element, lock and new mark, so a slot can
 * be refilled without traces of its earlier content. Call setNew or setLocked after the show
 * method, or their effect is lost.
 */
#include "GameUI/common/SlotFrame.h"

#include "engine/file/files.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Placeholders.h"
#include "Model/inventory.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/InventoryManager.h"

SlotFrame& SlotFrame::in(SceneFileNode& file, const std::string& holder)
{
    return fileInPlaceholder<SlotFrame>(file, holder, "publish/Common/UI/pinzhikuang_0.ccbi");
}

SlotFrame& SlotFrame::showEquipment(int slot, int equipId, int level)
{
    // A negative id and an id without a picture both lead to the empty frame for this slot.
    auto picture = equipId < 0 ? "" : EquipManager::Instance()->getSmallIconFullPath(equipId);
    if (picture.empty())
        return showEmpty(EquipManager::getEquipKuangFullPath(slot));
    // Equipment at level 0 shows no level, unlike skills and generals, whose level is shown even
    // at 0.
    return showFilled(picture, level, level > 0);
}

SlotFrame& SlotFrame::showWorn(int slot, int gridId)
{
    auto* piece = gridId < 0 ? nullptr : InventoryManager::Instance()->getEquipDynamicDataByGridId(gridId);
    // An empty slot or an unknown grid id goes on as equipment -1, which ends in the empty frame.
    return piece ? showEquipment(slot, int(piece->itemid()), int(piece->equipsolidlevel()))
                 : showEquipment(slot, -1, 0);
}

SlotFrame& SlotFrame::showSkill(int skillId, int level)
{
    auto* skills = SkillManager::Instance();
    if (skillId < 0)
        return showEmpty(SkillManager::getSkillKuangFullPath());
    auto picture = skills->getIconFullPath(skillId);
    if (picture.empty() || !engine::Files::exists(picture))
        picture = Pictures::skillIcon("D_SKILL_NAME028");
    showFilled(picture, level, true);
    // Has to follow showFilled, which hides the element. Without design data it stays hidden.
    if (auto* info = skills->getSkillInfoById(skillId)) {
        setSpriteFrame("element", markFrame(SkillManager::getElementPath(info->ele())));
        setChildVisible("element", true);
    }
    return *this;
}

SlotFrame& SlotFrame::showGeneral(int generalId, int level)
{
    auto* generals = GeneralManager::Instance();
    if (generalId < 0 || !generals->getGeneralInfoByID(generalId))
        return showEmpty(GeneralManager::getTxDefaultkuangFullPath());
    return showFilled(generals->getFaceFullPath(generalId), level, true);
}

void SlotFrame::setNew(bool isNew)
{
    if (isNew)
        fileInPlaceholder(*this, "new_mark", "publish/Common/UI/yindao_kuang3.ccbi");
    else
        fillPlaceholder<Node>(*this, "new_mark", nullptr);
}

SlotFrame& SlotFrame::showEmpty(const std::string& frame)
{
    // Empty and filled slots use the same sprite, so each replaces the other's image.
    setSpriteFrame("border", markFrame(frame));
    showSigns(0, false);
    return *this;
}

SlotFrame& SlotFrame::showFilled(const std::string& picture, int level, bool withLevel)
{
    setSprite("border", picture);
    showSigns(level, withLevel);
    return *this;
}

void SlotFrame::showSigns(int level, bool withLevel)
{
    // The text is set even if it's hidden next, so no old level remains in the label.
    setLableTTF("itemlevel", levelText(level));
    setChildVisible("itemlevel", withLevel);
    setChildVisible("leveldi", withLevel);
    setChildVisible("element", false);
    setLocked(false);
    setNew(false);
}
