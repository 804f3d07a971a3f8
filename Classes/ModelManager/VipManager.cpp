/*
 * Answers questions about the table that readLocalData loads: what each VIP level costs, what it
 * grants, and how far the player in Character has come. The highest level comes from the privilege
 * rows, but the prices come from rows of their own, so a level can exist without a price. While
 * the table is empty, the lookups find nothing.
 */
#include "ModelManager/VipManager.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "Model/vip.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/Countdown.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"

#include <climits>

VipManager* VipManager::Instance()
{
    static VipManager manager;
    return &manager;
}

VipManager::VipManager()
    : m_table(std::make_unique<vip::vip_add_list>())
{
}

VipManager::~VipManager() = default;

// Takes the length of the first privilege's value list as the number of levels, so that row must
// have a value for each level.
int VipManager::getVipMaxLevel() const
{
    auto* first = getvipAddInfoByIndex(0);
    return first ? first->vip_size() : 1;
}

const vip::vip_level_charge* VipManager::getvipChargeInfoByLevel(int level) const
{
    return firstWhere(m_table->vip_level_charge_list(), [level](auto& row) { return row.level() == level; });
}

// Adds up the steps from level 1 to this level: with steps of 10, 50 and 100, level 3 gives 160.
// If a level has two rows, only the one that getvipChargeInfoByLevel finds counts. The sum has 64
// bits and is clamped at the end, so that large prices can't wrap.
int VipManager::getvipChargeValueByLevel(int level) const
{
    int64_t total = 0;
    for (auto& step : m_table->vip_level_charge_list())
        if (step.level() >= 1 && step.level() <= level && &step == getvipChargeInfoByLevel(step.level()))
            total += step.rmb();
    return int(std::clamp<int64_t>(total, INT_MIN, INT_MAX));
}

std::optional<int> VipManager::getVipChargePercent() const
{
    auto* player = Character::Instance();
    if (player->getVipLevel() >= getVipMaxLevel())
        return 100;
    int needed = getvipChargeValueByLevel(player->getVipLevel() + 1);
    return needed != 0 ? std::optional(percentOf(player->getChargeRMB(), needed)) : std::nullopt;
}

std::string VipManager::getVipChargeTips() const
{
    auto* player = Character::Instance();
    if (player->getVipLevel() >= getVipMaxLevel())
        return StringManager::GetString(kTextNoHigherVip);
    int next = player->getVipLevel() + 1;
    // Widening first keeps the subtraction from overflowing an int.
    int64_t missing = int64_t(getvipChargeValueByLevel(next)) - player->getChargeRMB();
    return StringManager::Format(kTextMoreToNextVip, missing, next);
}

const vip::vip_add_info* VipManager::getvipAddInfoByID(int id) const
{
    return firstWhere(m_table->vip_addition_list(), [id](auto& row) { return row.vip_add_id() == id; });
}

const vip::vip_add_info* VipManager::getvipAddInfoByIndex(int index) const
{
    return atIndex(m_table->vip_addition_list(), index);
}

int VipManager::getVipDesAttCount() const
{
    return m_table->vip_addition_list_size();
}

// Level 1 is at index 0, so level 0 has no entry and gives 0, as an unknown id does.
int VipManager::privilege(int id, int level) const
{
    auto* row = getvipAddInfoByID(id);
    auto* value = row && level >= 1 ? atIndex(row->vip(), level - 1) : nullptr;
    return value ? value->content() : 0;
}

void VipManager::showVipDetailView()
{
    // If the popup is open already, this reopens it in front, with current data.
    CGame::Instance()->ClosePopup(kVipView);
    CGame::Instance()->ShowPopup(kVipView);
}

void VipManager::showNoMembership()
{
    ZQTipManager::Instance()->ShowCenterTip(kTextNotOpenYet, 3);
}

int VipManager::readLocalData()
{
    return ModelParseUtil::loadTable(*m_table);
}
