#include "ModelManager/ListManager.h"

#include "ModelManager/things/InventoryManager.h"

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
    if (isTab(tab))
        m_tab = tab;
}

void ListManager::setExcept(bool except, int general)
{
    m_leaveOut = except;
    if (except)
        m_leftOut = general;
}

void ListManager::setFilter(bool filter, int criterion)
{
    m_filter = filter;
    m_criterion = criterion;
    m_filtered.fill(-1);
}

void ListManager::callForTab(int tab)
{
    if (!isTab(tab))
        return;
    m_tab = tab;
    switch (getCurrentType()) {
    case kListGenerals:
        if (m_filter) {
            m_leaveOut = false;
            m_count = answers().filterGenerals(m_criterion, m_filtered);
        } else {
            m_count = answers().sortGenerals(m_leaveOut ? m_leftOut : -1);
        }
        break;
    case kListEquipment:
        InventoryManager::Instance()->setBagListData({ .mode = BagListData::kFromSelection });
        InventoryManager::Instance()->sortEquip();
        m_count = InventoryManager::Instance()->getEquipCount();
        break;
    case kListLeagueShop: m_count = answers().openLeagueShop(0); break;
    case kListLeagueShopSecond:
        answers().openLeagueShop(1);
        m_count = 0; // until the list arrives
        break;
    case kListNothing: break;
    }
}

int ListManager::getGeneralIdForCommonList(int row) const
{
    return m_sort == kByLevel || m_sort == kByQuality ? answers().generalInRow(m_sort, m_leaveOut, row) : -1;
}

void ListManager::selectCell(int row)
{
    m_chosen(getCurrentType(), row);
}
