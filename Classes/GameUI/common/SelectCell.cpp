/*
 * Fills a list row with one of the player's things. Each public setter looks up both the player's
 * own data and the design data, lets showIf hide the row if either is lacking, and then writes the
 * labels its kind of scene file has. showIcon also stores the design id in m_id, which the button
 * hands to the callback. Rows can be filled again, so the setters also reset what an earlier thing
 * may have left.
 */
#include "GameUI/common/SelectCell.h"

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/text/bitmap_label.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/EquipValue.h"
#include "GameUI/common/GeneralActions.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ZQIconNode.h"
#include "Model/equip.pb.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "Model/generalAdmire.pb.h"
#include "Model/inventory.pb.h"
#include "Model/item.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/InventoryManager.h"

using namespace engine;

bool SelectCell::init(const std::string& file)
{
    m_icon = ZQIconNode::createForRow();
    if (!loadScene(file) || !m_icon)
        return false;
    fillPlaceholder(*scene(), "iconNode", m_icon);
    // Reads m_id and m_picked at the tap, so the callback may be set after init and a refilled row
    // reports its new thing.
    auto onSelectButton = [this] { m_picked(m_id); };
    placeButton("buttonNode", kRowButton, kTextChoose, onSelectButton, ButtonLook::Gold)
        .setBtnSwallEvent(kRowButton.button, false);
    return true;
}

void SelectCell::setGeneraldate(int generalId)
{
    auto* info = GeneralManager::Instance()->getGeneralInfoByID(generalId);
    auto* own = GeneralManager::Instance()->getGeneralDataByID(generalId);
    // Both are needed: the design data for name and rating, the player's own for level and power.
    if (!showIf(info && own))
        return;
    showIcon(kIconGeneral, generalId, 0, own->level());
    showIdentity(*info);
    showOrHide(*scene(), "workLabel", GeneralActions::dutyText(generalId));
    showOrHide(*scene(), "additionLabel", GeneralActions::practiceText(own->practice_level()));
    scene()->setLableTTF("numTitleLabel", kTextCombatPower);
    scene()->setLableTTF("numLabel", own->combat_power());
}

void SelectCell::setSouldate(int generalId)
{
    auto* info = GeneralManager::Instance()->getGeneralInfoByID(generalId);
    const int souls = GeneralActions::soulsOwned(generalId);
    // A general without souls gives a blank row, even if the general is owned.
    if (!showIf(info && souls > 0))
        return;
    showIcon(kIconSoul, generalId);
    showIdentity(*info);
    const bool owned = GeneralManager::Instance()->getGeneralDataByID(generalId);
    scene()->setLableTTF("numTitleLabel", owned ? kTextSoulsOwned : kTextSoulsCollected);
    // With 35 souls, an owned general shows "35"; one that still needs 80 to be summoned shows
    // "35/80".
    scene()->setLableTTF("numLabel", owned ? format("%d", souls) : format("%d/%d", souls, info->summon_num()));
}

void SelectCell::setItem(int gridId)
{
    showStack(kIconItem, gridId);
}

void SelectCell::setFragment(int gridId)
{
    showStack(kIconFragment, gridId);
}

void SelectCell::setPresentInfo(int giftId)
{
    auto* info = EmotionManager::Instance()->getGiftInfoByID(giftId);
    auto* own = EmotionManager::Instance()->getPresentInfoByID(giftId);
    if (!showIf(info && own))
        return;
    showIcon(kIconGift, giftId, own->count);
    // The font comes before the text, because showName fits the name to a width that depends on
    // the font.
    node<BitmapLabel>("nameLabel").setFontFile("publish/font/love_name.fnt");
    showName(info->name(), 310);
    showDescription(info->des());
}

void SelectCell::setEquipment(int gridId)
{
    auto* piece = InventoryManager::Instance()->getEquipDynamicDataByGridId(gridId);
    // A missing piece gives a null info as well, so the one check below covers both.
    auto* info = piece ? EquipManager::Instance()->getEquipInfo(int(piece->itemid())) : nullptr;
    if (!showIf(info))
        return;
    auto& row = *scene();
    const int level = int(piece->equipsolidlevel()), grade = int(piece->equipgradelevel());
    // The icon gets the design id and not the grid id, and so does the callback.
    showIcon(kIconEquipment, int(info->id()), 0, level);
    showName(info->name(), 256);
    showRating(row, "rating", int(info->quality2()));
    EquipValue value(*info, level, grade);
    showOrHide(row, "typeLabel", value.attribute());
    showOrHide(row, "typeValue", value.gain());
    // Grade 0 gives an empty text, which hides the label.
    showOrHide(row, "duanLabel", grade ? gradeText(grade) : "");
    showOrHide(row, "ownerLabel", wearerText(*piece));
}

void SelectCell::setSkilldata(int skillIndex)
{
    auto* skills = SkillManager::Instance();
    auto* own = skills->getSkillDataByDynamicIndex(skillIndex);
    // The skill's index finds the player's copy, and that copy's id finds the design data. The
    // index is needed again below, since the description and the user depend on the copy.
    auto* info = own ? skills->getSkillInfoById(own->id()) : nullptr;
    if (!showIf(info))
        return;
    showIcon(kIconSkill, own->id(), 0, own->level());
    showName(info->name(), 270);
    showElement(*scene(), "typeSprite", info->ele());
    showDescription(skills->getSkillShortDesAttPlus(info->shortdesc(), kSkillOfBag, skillIndex));
    showOrHide(*scene(), "ownerLabel", skillUserText(own->battlearray_index()));
}

bool SelectCell::showIf(bool known)
{
    // Also makes a row visible again that an earlier unknown thing had hidden.
    scene()->setVisible(known);
    return known;
}

void SelectCell::showIcon(_eIconTypeIndex kind, int id, int count, int level)
{
    m_id = id;
    m_icon->setLevel(level, true);
    // The level stays hidden while the content is set and appears afterwards if it's above 0.
    // Souls, items, fragments and gifts pass no level, so they show none.
    m_icon->setLevelVisible(false);
    m_icon->setContent(kind, id, count, kind == kIconGift);
    if (level > 0)
        m_icon->setLevelVisible(true);
}

void SelectCell::showIdentity(const general::generalinfo& info)
{
    auto& row = *scene();
    // Generals' files have a plain label for the name, so this doesn't go through showName, which
    // writes to a bitmap label.
    row.setLableTTF("nameLabel", info.name());
    row.fitChildWidth("nameLabel", 160);
    // Must follow the fitting, because the place depends on the name's final width.
    placeBehind(row, "additionLabel", "nameLabel");
    showRating(row, "rating", info.classlevel());
    showElement(row, "typeSprite", info.element());
}

void SelectCell::showStack(_eIconTypeIndex kind, int gridId)
{
    // The stack holds the count, and the static data the id and texts. Items and fragments differ
    // here just in the kind of icon.
    auto* stack = InventoryManager::Instance()->getItemDynamicDataByGridId(gridId);
    auto* info = InventoryManager::Instance()->getItemStaticInfoByGridId(gridId);
    if (!showIf(stack && info))
        return;
    showIcon(kind, int(info->id()), int(stack->overlap()));
    showName(info->name(), 310);
    showDescription(info->shortdesc());
}

void SelectCell::showName(const std::string& name, float width)
{
    scene()->setLableBMFont("nameLabel", name);
    scene()->fitChildWidth("nameLabel", width);
}

void SelectCell::showDescription(const std::string& text)
{
    // The label shows plain text, so rich text tags would appear as letters.
    scene()->setLableTTF("desLabel", ZQStringTool::clearRichTag(text));
}
