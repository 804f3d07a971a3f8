// The part of BattleArrayManager that gives advice: the best arrangement, better equipment, and the joint attack.

#include "Base/TextIds.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/Elements.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/Power.h"
#include "ModelManager/things/InventoryManager.h"

#include <algorithm>

namespace {

// For each row of the formation, the function that chooses the best generals. A general who suits several rows goes to
// the row that comes first in this table.
constexpr struct {
    int row;
    int (GeneralManager::*best)(std::span<const int> excluded) const;
} kRowPicks[] = {
    { 0, &GeneralManager::getDefenceBestGeneralId },
    { 2, &GeneralManager::getLingBestGeneralId },
    { 1, &GeneralManager::getZhandouliBestGeneralId },
};

// The joint attacks. The index is the most frequent element among the formation's generals, or 0 if there's a tie.
constexpr struct {
    const char* icon;
    int name;
} kJointAttacks[] = { { "bz_lx_jiushen", kTextLastRound }, { "bz_lx_wushen", kTextBlankPage },
    { "bz_lx_leishen", kTextOldDrummer }, { "bz_lx_fengshen", kTextKiteMother },
    { "bz_lx_shanshen", kTextHillThatWalks }, { "bz_lx_xueyao", kTextSilentTide },
    { "bz_lx_huoshen", kTextFirstLantern } };

BattleArrayManager::Generals bestArrangement(const BattleArrayManager& formation)
{
    auto positions = BattleMapManager::Instance()->getMapGridInfoById(formation.getNewBattleMapId());
    auto arrangement = formation.getBattleGeneralIndex(true);
    auto assists = formation.getAssistGeneralIndex(false);
    std::vector<int> excluded(assists.begin(), assists.end());
    for (auto [row, best] : kRowPicks) {
        for (int position : positions) {
            if (position < 0 || position / kFormationColumns != row)
                continue;
            int chosen = std::invoke(best, GeneralManager::Instance(), excluded);
            int& place = arrangement[size_t(position % kFormationColumns)];
            if (auto old = std::ranges::find(arrangement, chosen); old != arrangement.end())
                *old = place;
            place = chosen;
            excluded.push_back(chosen);
        }
    }
    return arrangement;
}

// Returns the columns whose generals have any combat power, the strongest first.
std::vector<int> columnsByPower(const BattleArrayManager& formation)
{
    auto* generals = GeneralManager::Instance();
    std::array<int, kFormationColumns> power {};
    std::vector<int> columns;
    for (int column = 0; column < kFormationColumns; ++column) {
        int id = formation.getBattleGeneralId(column);
        if (auto* own = generals->getGeneralInfoByID(id) ? generals->getGeneralDataByID(id) : nullptr)
            power[size_t(column)] = weightedPower(own->attr_basic());
        if (power[size_t(column)] > 0)
            columns.push_back(column);
    }
    std::ranges::stable_sort(columns, std::greater(), [&](int column) { return power[size_t(column)]; });
    return columns;
}

}

void BattleArrayManager::autoArrayGenerals()
{
    auto arrangement = bestArrangement(*this);
    // Generals who are already in the formation move to their new columns, together with their equipment, skill and
    // assistant. The number of passes is limited, because a general listed in two columns would be swapped forever.
    for (int pass = 0; pass < kFormationColumns; ++pass)
        for (int column = 0; column < kFormationColumns; ++column)
            if (int id = getNewBattleGeneralId(column); id != -1)
                exChangeBattleGeneralData(column, GeneralManager::isIDinList(arrangement, id), false);
    // Each new general takes over the equipment, the skill and the assistant of the column.
    for (int column = 0; int id : arrangement)
        updateBattleGeneralManIndex(kFightingGeneral, id, column++);
}

// Looks for a general who could use other equipment. Equipment that completes one of the general's fates has priority
// over equipment that's only stronger.
bool BattleArrayManager::bBattleArrayEquipGuid()
{
    auto* bag = InventoryManager::Instance();
    auto hasBetter = [&](int column) {
        for (int slot = 0; slot < kEquipSlots; ++slot)
            if (bag->getBestEquipGridId(slot + 1, false, column, getBattleGeneralEquipId(slot, column)) >= 0)
                return true;
        return false;
    };
    auto columns = columnsByPower(*this);
    auto* found = firstWhere(columns, [&](int column) { return bag->hasYuanEquipToFit(false, column); });
    if (!found)
        found = firstWhere(columns, hasBetter);
    m_equipGuidColumIndex = found ? *found : -1;
    return found != nullptr;
}

int BattleArrayManager::getLianxiejiType(bool confirmed) const
{
    std::array<int, std::size(kJointAttacks)> counts {};
    for (int id : getBattleGeneralIndex(!confirmed))
        if (auto* info = GeneralManager::Instance()->getGeneralInfoByID(id); info && Elements::find(info->element()))
            ++counts[size_t(info->element())];
    auto most = std::ranges::max_element(counts);
    return std::ranges::count(counts, *most) == 1 ? int(most - counts.begin()) : 0;
}

std::string BattleArrayManager::getLianxiejiIconFullPath(int type)
{
    auto* attack = atIndex(kJointAttacks, type);
    return attack ? Pictures::commonScene(attack->icon) : "";
}

int BattleArrayManager::getLianxiejiNameStrId(int type)
{
    auto* attack = atIndex(kJointAttacks, type);
    return attack ? attack->name : -1;
}
