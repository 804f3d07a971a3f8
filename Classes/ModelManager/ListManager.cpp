/*
 * Prepares the rows of a popup with up to three kinds of content, one for each tab. The contents,
 * the exclusions and the filter ids have to be set before callForTab, which sorts the rows and
 * counts them. For generals it also copies the ids, while equipment and shop offers stay with
 * their own managers and only their number is kept here.
 */
#include "ModelManager/ListManager.h"

#include "ModelManager/FeatureHooks.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/things/InventoryManager.h"

#include <algorithm>

ListManager* ListManager::Instance()
{
    static ListManager manager;
    return &manager;
}

void ListManager::setListContent(LIST_CONTENT_TYPE tab0, LIST_CONTENT_TYPE tab1, LIST_CONTENT_TYPE tab2)
{
    m_types = { tab0, tab1, tab2 };
}

void ListManager::setCurTagIdx(int tab)
{
    // An invalid tab leaves the selection as it is. Unlike callForTab, this doesn't sort or count
    // the rows of the new tab.
    if (isTab(tab))
        m_tab = tab;
}

void ListManager::setExcept(bool except, int general)
{
    m_leaveOut = except;
    if (except)
        m_leftOut = general;
}

void ListManager::setFilter(bool filter, int size)
{
    m_filter = filter;
    // A size of 500 becomes 300, and a negative one becomes 0, so the span in sortGenerals stays
    // inside the array.
    m_filterSize = std::clamp(size, 0, int(m_filtered.size()));
    // Erases the ids of an earlier filter, which is why new ids must be written after this call.
    m_filtered.fill(-1);
}

void ListManager::callForTab(int tab)
{
    if (!isTab(tab))
        return;
    m_tab = tab;
    switch (getCurrentType()) {
    case kListGenerals:
        m_count = sortGenerals();
        // Both orders are copied, so a later setSortType takes effect without another sort.
        for (auto order : { kByLevel, kByQuality }) {
            m_generals[order].clear();
            for (int row = 0; row < m_count; ++row)
                m_generals[order].push_back(sortedGeneral(order, row));
        }
        break;
    case kListEquipment:
        InventoryManager::Instance()->setBagListData({ .mode = BagListData::kFromSelection });
        InventoryManager::Instance()->sortEquip();
        m_count = InventoryManager::Instance()->getEquipCount();
        break;
    case kListLeagueShop: m_count = featureHooks().openLeagueShop(0); break;
    case kListLeagueShopSecond:
        featureHooks().openLeagueShop(1);
        m_count = 0; // the rows are counted when the server's list arrives
        break;
    case kListNothing: break;
    }
}

int ListManager::sortGenerals()
{
    auto* generals = GeneralManager::Instance();
    generals->setGenerallistType(kDetailFromSelection, kDetailOfGeneral);
    if (m_filter) {
        // The filter replaces the single exclusion. With the flag off, sortedGeneral reads the
        // ordinary order instead of the one made by sort_except.
        m_leaveOut = false;
        generals->filterSort(std::span(m_filtered).first(size_t(m_filterSize)));
        return generals->getFilterGeneralCount();
    }
    if (m_leaveOut) {
        generals->sort_except(m_leftOut);
        // With 12 generals this gives 11 rows if the left-out one is among them, and 12 if its id
        // isn't found.
        return generals->getGeneralCount() - (generals->getGeneralDataByID(m_leftOut) ? 1 : 0);
    }
    generals->sort();
    return generals->getGeneralCount();
}

int ListManager::sortedGeneral(SORTTYPE order, int row) const
{
    auto* generals = GeneralManager::Instance();
    if (order == kByLevel)
        return m_leaveOut ? generals->getGeneralIdBySortIndex_level_expect(row)
                          : generals->getGeneralIdBySortIndex_level(row);
    return m_leaveOut ? generals->getGeneralIdBySortIndex_quality_expect(row)
                      : generals->getGeneralIdBySortIndex_quality(row);
}

int ListManager::getGeneralIdForCommonList(int row) const
{
    return numberAt(m_generals[m_sort], row);
}

void ListManager::selectCell(int row)
{
    m_chosen(getCurrentType(), row);
}
