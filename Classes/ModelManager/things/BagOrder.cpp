// The part of InventoryManager that sorts the bag's lists and chooses the best equipment.

#include "Model/battleArray.pb.h"
#include "Model/equip.pb.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "Model/item.pb.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Power.h"
#include "ModelManager/things/BagGrids.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/ItemManager.h"

#include <algorithm>
#include <array>

using equip::equipinfo;
using inventory::inventoryitem;
using item::iteminfo;

namespace {

// An entry's sort key. The numbers are compared one after the other, and the entry with the smaller key comes first.
using Rank = std::array<int64_t, 7>;

int64_t descending(int64_t number)
{
    return -number;
}

Rank inEquipList(const inventoryitem& piece, const equipinfo& kind)
{
    return { isWorn(piece), kind.quality(), kind.quality2(), descending(kind.id()), descending(kind.type()),
        piece.equipgradelevel(), piece.equipsolidlevel() };
}

Rank inSaleList(const inventoryitem& piece, const equipinfo& kind)
{
    return { kind.quality(), kind.quality2(), descending(kind.id()), piece.equipsolidlevel() };
}

Rank byWorth(const inventoryitem& piece, const equipinfo& kind)
{
    return { kind.quality(), kind.quality2(), piece.equipsolidlevel() };
}

Rank amongItems(const inventoryitem& stack, const iteminfo& kind)
{
    return { descending(int(kind.sortid())), descending(kind.id()), descending(stack.overlap()) };
}

Rank amongFragments(const inventoryitem& stack, const iteminfo& kind)
{
    return { stack.overlap() >= kind.usescriptparam4(), kind.quality(), stack.overlap() };
}

// Returns the grid ids of the entries that pass the filter, sorted by rank. Unknown items and equipment are left out.
std::vector<int> sortedGrids(const BagGrids::Entries& entries, auto kindOf, auto passes, auto rankOf)
{
    std::vector<std::pair<Rank, int>> ranked;
    ranked.reserve(entries.size());
    for (auto* entry : entries)
        if (auto* kind = kindOf(*entry); kind && passes(*entry, *kind))
            ranked.emplace_back(rankOf(*entry, *kind), entry->gridid());
    std::sort(ranked.begin(), ranked.end());
    std::vector<int> grids(ranked.size());
    std::ranges::transform(ranked, grids.begin(), [](auto& row) { return row.second; });
    return grids;
}

const equipinfo* kindOfPiece(const inventoryitem& piece)
{
    return EquipManager::Instance()->getEquipInfo(piece.itemid());
}

const iteminfo* kindOfStack(const inventoryitem& stack)
{
    return ItemManager::Instance()->getItemInfo(stack.itemid());
}

BagRows equipRows(const BagGrids& pieces, auto passes, auto rankOf)
{
    return { .equipment = true, .grids = sortedGrids(pieces.all(), kindOfPiece, passes, rankOf) };
}

// Sorts items and fragments. Fragments have their own order among themselves, which can contradict the order of items.
// So everything is sorted as items first. Then the fragments are rearranged within the positions that they got.
BagRows itemRows(const BagGrids& stacks, auto passes)
{
    auto grids = sortedGrids(stacks.all(), kindOfStack, passes, amongItems);
    std::vector<int*> places;
    BagGrids::Entries fragments;
    for (int& grid : grids) {
        if (auto* stack = stacks.find(grid); kindOfStack(*stack)->listtype() == kFragments) {
            places.push_back(&grid);
            fragments.push_back(stack);
        }
    }
    auto place = places.begin();
    for (int grid : sortedGrids(fragments, kindOfStack, passes, amongFragments))
        **place++ = grid;
    return { .equipment = false, .grids = std::move(grids) };
}

bool isOrAny(int wanted, uint32_t value)
{
    return wanted == -1 || uint32_t(wanted) == value;
}

// Returns how much combat power the equipment gives to the general who wears it. The bonuses of fates that need only
// this piece are included. The sum is calculated in eighths, so that no fraction is lost.
int64_t powerOf(const inventoryitem* piece, int general)
{
    auto* kind = piece ? kindOfPiece(*piece) : nullptr;
    if (!kind)
        return 0;
    std::array<int64_t, kBaseAttributes> eighths {};
    auto add = [&](int attribute, int64_t value) {
        if (auto* gain = atIndex(eighths, attribute))
            *gain += 8 * value;
    };
    add(int(kind->attrid()),
        EquipManager::Instance()->getAttrValue(*kind, int(piece->equipsolidlevel()), int(piece->equipgradelevel())));
    for (auto& extra : piece->equipsignattrs())
        add(extra.attrid(), extra.attrvalue());
    auto* generals = GeneralManager::Instance();
    if (auto* info = generals->getGeneralInfoByID(general))
        for (int position : info->fixfateid())
            if (auto* fate = generals->getFateInfoByID(position);
                fate && fate->fate_equip_size() == 1 && fate->fate_equip(0) == int(kind->id()))
                add(int(fate->attr_id()), fate->attr_value());
    return weightedPower(eighths);
}

// Whether the worn piece is already the best one for the general's fates, or is named in the text of an added fate. The
// text is searched because the server doesn't send the id of the equipment that an added fate needs.
bool isFated(const inventoryitem* worn, int general, int type)
{
    auto* generals = GeneralManager::Instance();
    auto* kind = worn ? kindOfPiece(*worn) : nullptr;
    if (!kind)
        return false;
    if (generals->isEquipAlreadyBestFateEquip(general, int(worn->gridid()), type))
        return true;
    auto* own = generals->getGeneralDataByID(general);
    return own && !kind->name().empty() && std::ranges::any_of(own->fate_addition(), [kind](auto& fate) {
        return fate.isopen() && fate.desc().find(kind->name()) != std::string::npos;
    });
}

// Returns the grid id of unused equipment that fits the general's fates and is at least as strong as the worn piece, or
// -1 if there's none.
int fatedPieceToWear(const BagGrids& pieces, const inventoryitem* worn, int general, int type, int fighter)
{
    const int fated = GeneralManager::Instance()->getBestFateEquipGridIdIsNotOn(general, type);
    return powerOf(pieces.find(fated), fighter) >= powerOf(worn, fighter) ? fated : -1;
}

int generalIn(const battleArray::battleArrayGridData* column, bool assist)
{
    return !column ? -1 : assist ? column->assistindex() : column->generalindex();
}

}

const inventoryitem* BagRows::at(int row) const
{
    auto* bag = InventoryManager::Instance();
    auto* grid = atIndex(grids, row);
    if (!grid)
        return nullptr;
    return equipment ? bag->getEquipDynamicDataByGridId(*grid) : bag->getItemDynamicDataByGridId(*grid);
}

void InventoryManager::sortDynamicItemAtQuality(int quality, int listType, bool exclude)
{
    m_sorted = itemRows(*m_items, [&](auto&, auto& kind) {
        return isOrAny(quality, kind.quality())
            && (listType == kAnyListType || (int(kind.listtype()) == listType) != exclude);
    });
}

void InventoryManager::sortEquip(int type, std::span<const int> exceptGrids)
{
    auto passes = [&](auto& piece, auto& kind) {
        return isOrAny(type, kind.type()) && std::ranges::count(exceptGrids, int(piece.gridid())) == 0;
    };
    m_sorted = equipRows(*m_equips, passes, inEquipList);
}

void InventoryManager::sortDynamicEquipAtQuality(int quality, bool excludeWorn)
{
    auto passes = [&](auto& piece, auto& kind) {
        return isOrAny(quality, kind.quality()) && !(excludeWorn && isWorn(piece));
    };
    m_sorted = equipRows(*m_equips, passes, inEquipList);
}

BagRows InventoryManager::sortSoldEquips() const
{
    return equipRows(
        *m_equips, [](auto& piece, auto& kind) { return kind.saleprice() != 0 && !isWorn(piece); }, inSaleList);
}

BagRows InventoryManager::sortSoldItems() const
{
    return itemRows(*m_items, [](auto&, auto& kind) { return kind.saleprice() != 0; });
}

// Leaves out equipment that's now weaker than the worn piece, even if upgrades could make it stronger.
int InventoryManager::getBestEquipGridId(int type, bool assist, int column, int currentGridId) const
{
    const int general = generalIn(BattleArrayManager::Instance()->getNewBattleGeneral(column), assist);
    auto* worn = m_equips->find(currentGridId);
    if (isFated(worn, general, type))
        return -1;
    const int fighter = assist ? -1 : general; // only the fates of fighting generals count
    if (int fated = fatedPieceToWear(*m_equips, worn, general, type, fighter); fated >= 0)
        return fated;

    auto pieces = equipRows(
        *m_equips,
        [&, least = powerOf(worn, fighter)](auto& piece, auto& kind) {
            return isOrAny(type, kind.type()) && (isWorn(piece) || powerOf(&piece, fighter) >= least);
        },
        byWorth);
    for (int row = pieces.size() - 1; row >= 0; --row) {
        auto& piece = *pieces.at(row);
        if (!isWorn(piece))
            return isSameQuality(piece.gridid(), currentGridId) ? -1 : int(piece.gridid());
        if (piece.onoffdata().assistflag() == uint32_t(assist) && int(piece.onoffdata().battleindex()) == column)
            break; // the general already wears the best available piece
    }
    return -1;
}

bool InventoryManager::hasYuanEquipToFit(bool assist, int column) const
{
    auto* record = BattleArrayManager::Instance()->getNewBattleGeneral(column);
    if (!record)
        return false;
    const int general = generalIn(record, assist);
    auto& slots = assist ? record->assistgeneralequip() : record->fightgeneralequip();
    for (int type = kWeapon; type <= kAccessory; ++type) {
        auto* slot = atIndex(slots, type - kWeapon);
        auto* worn = slot ? m_equips->find(slot->index()) : nullptr;
        if (!isFated(worn, general, type)
            && fatedPieceToWear(*m_equips, worn, general, type, assist ? -1 : general) >= 0)
            return true;
    }
    return false;
}

bool InventoryManager::isSameQuality(int gridA, int gridB) const
{
    auto *a = m_equips->find(gridA), *b = m_equips->find(gridB);
    return a && b && kindOfPiece(*a) && kindOfPiece(*b)
        && byWorth(*a, *kindOfPiece(*a)) == byWorth(*b, *kindOfPiece(*b));
}
