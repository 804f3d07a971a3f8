/*
 * Fills the screen once, in init(), from a copy of the viewed column. It listens for no replies,
 * so it keeps showing that column even if the formation is replaced meanwhile. Taps on equipment
 * or on the skill open general descriptions by id, as the other player's own items aren't at hand.
 */
#include "GameUI/Friend/FriendYuanhuView.h"

#include "GameUI/BattleArray/Portrait.h"
#include "GameUI/common/SlotFrame.h"
#include "GameUI/Friend/ViewedColumn.h"
#include "Model/general.pb.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/EquipManager.h"

using namespace engine;

bool FriendYuanhuView::init()
{
    // Empty if no formation is held or the index is out of range. The screen then fails to open
    // before anything is loaded.
    const auto column = viewedColumn(BattleArrayManager::Instance()->getCurrentChangeManColumIndex());
    if (!column || !loadScene("publish/Common/UI/bz_yuanhu_friend.ccbi"))
        return false;
    // A negative id means that the column has no assist. The level is then passed as 0 and left
    // out of the bonuses.
    const bool isTaken = column->assist_id >= 0;
    showPortraitOf(*scene(), kAssistPortrait, column->assist_id, 0);
    showLevelOnly(*scene(), kAssistPortrait, isTaken ? column->assist_level : 0);
    // Starts with zeros, so attributes without a bonus show 0. The copy doesn't check bounds:
    // assist_bonuses must not hold more than kBaseAttributes values.
    std::array<int64_t, kBaseAttributes> bonuses {};
    std::ranges::copy(column->assist_bonuses, bonuses.begin());
    showAssistBonuses(*scene(), isTaken ? std::optional<int>(column->assist_level) : std::nullopt,
        GeneralManager::Instance()->getAssistAdditionRate(0), bonuses);
    updateYuanhuEquip(*column);
    updateYuanhuSkill(column->assist_id);

    bind({ { "closebtn", &Screen::close }, { "backBtn", &Screen::close } });
    explainAssist(*this);
    return true;
}

void FriendYuanhuView::updateYuanhuEquip(const CProto::stBattleArrayGeneralBasic& column)
{
    constexpr int kLocked = -2;
    for (int slot = 0; slot < kEquipSlots; ++slot) {
        const auto piece = column.assist_equips[slot];
        // Node names count from 1, so slot 0 is "yuanhu_equip1".
        SlotFrame::in(*scene(), format("yuanhu_equip%d", slot + 1))
            .showEquipment(slot, piece.equip_id, piece.solid_level)
            .setLocked(piece.equip_id == kLocked);
        // Negative ids stand for slots without equipment, which have no details to open.
        if (piece.equip_id >= 0)
            bind(format("yuanhu_equip%dbtn", slot + 1),
                [id = piece.equip_id] { EquipManager::Instance()->showEquipOriginDetailView(id); });
    }
}

// The server doesn't send the level of the skill, so level 1 is assumed.
void FriendYuanhuView::updateYuanhuSkill(int generalId)
{
    auto* info = GeneralManager::Instance()->getGeneralInfoByID(generalId);
    const int skill = info ? int(info->assistskill()) : -1;
    SlotFrame::in(*scene(), "yuanhu_skill").showSkill(skill, 1);
    if (info)
        bind("yuanhu_yuanhubtn", [skill] { SkillManager::Instance()->showSkillOriginDataView(skill); });
}
