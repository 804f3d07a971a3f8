/*
 * Draws one column of the viewed formation and opens details on taps. initData() copies the
 * column's record into m_shown, and the drawing and the button handlers read that copy, so the
 * cell can be reused for another page without binding its buttons again. A negative general_id
 * marks an empty column: its equipment, level and power are drawn as empty, and its general can't
 * be opened.
 */
#include "GameUI/Friend/FriendBattleArray_BigShowCell.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/BattleArray/Portrait.h"
#include "GameUI/common/SlotFrame.h"
#include "GameUI/Friend/ViewedColumn.h"
#include "Model/general.pb.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/EquipManager.h"

using namespace engine;

static void openOthersSkill(int skill, int level)
{
    // The id is negative if there is no skill, and a tap then does nothing.
    if (skill >= 0)
        SkillManager::Instance()->showOthersSkillDataView(skill, level);
}

bool FriendBattleArray_BigShowCell::init()
{
    using Card = FriendBattleArray_BigShowCell;
    if (!loadScene("publish/Common/UI/bz_szkp_friend.ccbi"))
        return false;
    bind({ { "generalTouchBtn", &Card::onClickUpGeneral }, { "yuanhurenbtn", &Card::onClickUpYuanhuRen },
        { "skill1btn", [this] { openOthersSkill(ownSkill(), m_shown.skill_level); } },
        { "skill2btn", [this] { openOthersSkill(secondSkill(), m_shown.second_skill_level); } } });
    for (int slot = 0; slot < kEquipSlots; ++slot)
        bind(format("equip%dbtn", slot + 1), [this, slot] { handleClickEquip(slot); });
    return true;
}

int FriendBattleArray_BigShowCell::ownSkill() const
{
    // The general's own skill follows from the general's data, and the record is needed only for
    // its level. The second skill has its id in the record.
    auto* info = GeneralManager::Instance()->getGeneralInfoByID(m_shown.general_id);
    return info ? int(info->defaultskill()) : -1;
}

void FriendBattleArray_BigShowCell::initData(int column)
{
    // Without a record the cell keeps what it showed before, including m_column.
    auto record = viewedColumn(column);
    if (!record)
        return;
    m_column = column;
    m_shown = std::move(*record);
    updateGeneralAtt();
    for (int slot = 0; auto& piece : m_shown.equips) {
        // An empty column shows empty slots, whatever equipment ids its record contains.
        SlotFrame::in(*scene(), format("equip%d", slot + 1))
            .showEquipment(slot, isTaken() ? piece.equip_id : -1, piece.solid_level);
        ++slot;
    }
    SlotFrame::in(*scene(), "skill1").showSkill(ownSkill(), m_shown.skill_level);
    SlotFrame::in(*scene(), "skill2").showSkill(secondSkill(), m_shown.second_skill_level);
    updateGeneralYuanhu();
}

void FriendBattleArray_BigShowCell::updateGeneralAtt()
{
    showPortraitOf(*scene(), kCardPortrait, m_shown.general_id, m_shown.cultivation);
    showLevelOnly(*scene(), kCardPortrait, isTaken() ? m_shown.level : 0);
    scene()->setLableTTF("generalZhanli", isTaken() ? m_shown.power : 0);
}

void FriendBattleArray_BigShowCell::updateGeneralYuanhu()
{
    constexpr float kNameWidth = 156;
    // An assist without general data is treated like none: the slot gets id -1, a lock and the
    // locked text.
    auto* info = isTaken() ? GeneralManager::Instance()->getGeneralInfoByID(m_shown.assist_id) : nullptr;
    SlotFrame::in(*scene(), "yuanhuImg")
        .showGeneral(info ? m_shown.assist_id : -1, m_shown.assist_level)
        .setLocked(!info);
    scene()->setLableTTF("yuanhuname", info ? info->name() : StringManager::GetString(kTextLocked));
    scene()->fitChildWidth("yuanhuname", kNameWidth);
}

void FriendBattleArray_BigShowCell::onClickUpGeneral()
{
    if (!isTaken())
        return;
    TGeneralDetailShowData values { kDetailOthers, int(m_shown.power), m_shown.level, m_shown.cultivation };
    std::copy_n(m_shown.attributes.begin(), values.attributes.size(), values.attributes.begin());
    values.skillLevel = m_shown.skill_level;
    // The id is not among the values filled in above, so it is set separately before the view
    // opens.
    GeneralManager::Instance()->setGeneralDetailData(m_shown.general_id);
    GeneralManager::Instance()->showOthersGeneralDetailView(values);
}

void FriendBattleArray_BigShowCell::onClickUpYuanhuRen()
{
    if (m_shown.assist_id < 0)
        return;
    // ShowPopup() gets only the view id, so the column is left in the manager first. It is the
    // column of the record, not the page number.
    BattleArrayManager::Instance()->setCurrentChangeManColumIndex(m_column);
    CGame::Instance()->ShowPopup(kFriendAssistView);
}

void FriendBattleArray_BigShowCell::handleClickEquip(int slot)
{
    if (auto* piece = atIndex(m_shown.equips, slot); isTaken() && piece && piece->equip_id >= 0)
        EquipManager::Instance()->showOthersEquipDetailView(piece->equip_id, piece->solid_level, piece->grade_level);
}
