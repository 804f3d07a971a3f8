/*
 * Answers questions about the activity table, which `readLocalData` fills and `ReleaseData`
 * empties. Activities are first filtered by type, so their index counts only matching rows. The
 * signs are indexed by their position in the table, and the exchange's offers by a number stored
 * in each row. The returned pointers lead into the table itself.
 */
#include "ModelManager/adventures/VuzudIVArevovu.h"

#include "Model/activity.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"

#include <algorithm>

using namespace activity;

namespace {

int placeAmong(const auto& rows, auto id, auto idOf)
{
    // The first row with this id counts, so the caller's object may be a copy of the row.
    auto row = std::ranges::find(rows, id, idOf);
    return row == rows.end() ? -1 : int(row - rows.begin());
}

}

bool isActivityOpen(const activity::activityinfo* entry)
{
    // Both levels are compared as signed 64-bit numbers, which hold any 32-bit value unchanged.
    return entry && Character::Instance()->getLevel() >= int64_t(entry->minlevel());
}

VuzudIVArevovu* VuzudIVArevovu::Instance()
{
    static VuzudIVArevovu manager;
    return &manager;
}

VuzudIVArevovu::VuzudIVArevovu()
    : m_table(std::make_unique<activitylist>())
{
}

VuzudIVArevovu::~VuzudIVArevovu() = default;

std::vector<const activityinfo*> VuzudIVArevovu::activitiesOf(ACTIVITYTYPE type) const
{
    std::vector<const activityinfo*> rows;
    for (auto& row : m_table->activities()) {
        int own = row.activitytype();
        // This works one way only: a search for type 1 finds 5 and 6 too, but a search for 5 finds
        // only 5.
        if (own == type || (type == kAdventureActivity && (own == 5 || own == 6)))
            rows.push_back(&row);
    }
    return rows;
}

const activityinfo* VuzudIVArevovu::getActivityByIndex(int index, ACTIVITYTYPE type) const
{
    auto rows = activitiesOf(type);
    auto* row = atIndex(rows, index);
    // `atIndex` points into the local list, so the row's own pointer is taken out before the list
    // is gone.
    return row ? *row : nullptr;
}

const activityinfo* VuzudIVArevovu::getActivityById(int id) const
{
    return firstWith(m_table->activities(), &activityinfo::id, id);
}

int VuzudIVArevovu::getActivityIndex(const activityinfo& info, ACTIVITYTYPE type) const
{
    return placeAmong(activitiesOf(type), info.id(), &activityinfo::id);
}

int VuzudIVArevovu::getHDXCount() const
{
    return m_table->hdxinfos_size();
}

const hdx_info* VuzudIVArevovu::getHDXByIndex(int index) const
{
    return atIndex(m_table->hdxinfos(), index);
}

const hdx_info* VuzudIVArevovu::getHDXById(int id) const
{
    return firstWith(m_table->hdxinfos(), &hdx_info::hdx_id, id);
}

int VuzudIVArevovu::getHDXIndex(const hdx_info& info) const
{
    return placeAmong(m_table->hdxinfos(), info.hdx_id(), &hdx_info::hdx_id);
}

int VuzudIVArevovu::getExchangeItemCount() const
{
    return m_table->exchangeinfos_size();
}

const exchange_item_info* VuzudIVArevovu::getExchangeItemInfoByIndex(int index) const
{
    // `index` is matched with a field, so gaps or another order in the table do no harm.
    return firstWith(m_table->exchangeinfos(), &exchange_item_info::exchange_index, index);
}

int VuzudIVArevovu::getExchangeItemCountByIndex(int index) const
{
    auto* offer = getExchangeItemInfoByIndex(index);
    if (!offer)
        return 0;
    auto& materials = offer->exchangeitems();
    auto isEnd = [](auto& material) { return material.material_type() == 0 || material.exchange_type() == 0; };
    // The list ends at the first material with a 0 in either type. If the third of four has one,
    // the count is 2, whatever the fourth holds.
    return int(std::find_if(materials.begin(), materials.end(), isEnd) - materials.begin());
}

int VuzudIVArevovu::readLocalData()
{
    return ModelParseUtil::loadTable(*m_table);
}

void VuzudIVArevovu::ReleaseData()
{
    m_table->Clear();
}
