/*
 * Keeps a list of bag entries in step with two maps, one from grid to entry and one from item id
 * to the number of pieces. The list owns the entries, and the map holds plain pointers that stay
 * valid while the list grows. Adding and removing must update all three together.
 */
#include "ModelManager/things/BagGrids.h"

#include "ModelManager/Lookup.h"
#include "network/protocol/BagMessages.h"

#include <algorithm>
#include <climits>

namespace {

void copyGrid(inventory::inventoryitem& entry, const CProto::stContainerGridData& grid)
{
    // The entry may be in use already. Without clearing, the attributes added below would pile up
    // with each update.
    entry.Clear();
    entry.set_gridid(grid.gridid);
    entry.set_itemid(grid.itemid);
    entry.set_bindtype(grid.bindtype);
    entry.set_bandstatus(grid.bandstatus);
    entry.set_guid(grid.guid);
    entry.set_overlap(grid.overlap);
    entry.set_timeoutvalue(grid.timeoutvalue);
    entry.set_equipsolidlevel(grid.equipsolidlevel);
    entry.set_equipgradelevel(grid.equipgradelevel);
    entry.set_equipgradespirit(grid.equipgradespirit);
    entry.set_equipskillstatus(grid.equipskillstatus);
    entry.set_solidsilver(grid.solidsilver);
    auto* wearer = entry.mutable_onoffdata();
    wearer->set_ison(grid.onoffdata.ison);
    wearer->set_battleindex(grid.onoffdata.battleindex);
    wearer->set_assistflag(grid.onoffdata.assistflag);
    for (auto& sent : grid.equipsignattrs) {
        auto* attribute = entry.add_equipsignattrs();
        attribute->set_attrid(sent.attrid);
        attribute->set_attrvalue(int(sent.attrvalue));
        attribute->set_cnt(sent.cnt);
    }
}

}

const BagGrids::Entry* BagGrids::at(int position) const
{
    auto* entry = atIndex(m_entries, position);
    return entry ? entry->get() : nullptr;
}

const BagGrids::Entry* BagGrids::find(int gridId) const
{
    auto found = m_byGrid.find(gridId);
    return found == m_byGrid.end() ? nullptr : found->second;
}

int BagGrids::total(int id) const
{
    auto found = m_totals.find(id);
    return found == m_totals.end() ? 0 : int(std::min<int64_t>(found->second, INT_MAX));
}

BagGrids::Entry& BagGrids::put(const CProto::stContainerGridData& grid)
{
    // For a new grid this inserts a null pointer, and the reference lets the code below fill it
    // in.
    auto*& entry = m_byGrid[grid.gridid];
    // The old amount must go before copyGrid overwrites it. If 5 pieces become 2, the total
    // changes by -5 and then +2.
    if (entry)
        m_totals[entry->itemid()] -= entry->overlap();
    else
        entry = m_entries.emplace_back(std::make_unique<Entry>()).get();
    copyGrid(*entry, grid);
    m_totals[entry->itemid()] += entry->overlap();
    return *entry;
}

void BagGrids::remove(int gridId)
{
    auto* entry = find(gridId);
    if (!entry)
        return;
    m_totals[entry->itemid()] -= entry->overlap();
    m_byGrid.erase(gridId);
    // Erasing from the list destroys the entry, so this comes last.
    m_entries.erase(std::ranges::find(m_entries, entry, &std::unique_ptr<Entry>::get));
}
