#pragma once

#include "engine/base/callback.h"
#include "ModelManager/generals/GeneralChoices.h"

#include <array>
#include <vector>

enum LIST_CONTENT_TYPE {
    kListNothing = 0,
    kListGenerals = 1,
    kListEquipment = 3,
    kListLeagueShop = 9,
    kListLeagueShopSecond = 10,
};

// The contents of the popup in which a player picks a general, a piece of equipment or an offer of the league's shop.
// The screen that opens the popup sets the contents. The popup gets its rows from here, and calls selectCell with the
// player's choice.
class ListManager {
public:
    static ListManager* Instance();

    void setListContent(LIST_CONTENT_TYPE tab0, LIST_CONTENT_TYPE tab1, LIST_CONTENT_TYPE tab2);
    const std::array<LIST_CONTENT_TYPE, 3>& getTypes() const { return m_types; }
    LIST_CONTENT_TYPE getType(int tab) const { return isTab(tab) ? m_types[size_t(tab)] : kListNothing; }
    LIST_CONTENT_TYPE getCurrentType() const { return getType(m_tab); }
    int getCurTagIdx() const { return m_tab; }
    void setCurTagIdx(int tab);

    void setSortType(SORTTYPE type) { m_sort = type; }
    void setExcept(bool except, int general); // if `except` is true, the list leaves out `general`
    // Call setFilter(true, size) to leave several generals out of the list. Then write their ids into the first `size`
    // places of getFilterIndex().
    void setFilter(bool filter, int size);
    std::array<int, 300>& getFilterIndex() { return m_filtered; }

    void callForTab(int tab); // selects the tab and sorts its rows
    int getCommonListCount() const { return m_count; } // the number of rows in the current tab
    void setCommonListCount(int count) { m_count = count; }
    int getGeneralIdForCommonList(int row) const; // -1 if there's no such row

    using Choice = engine::Callback<void(LIST_CONTENT_TYPE type, int row)>;
    void setTargeted(const Choice& chosen) { m_chosen = chosen; }
    void selectCell(int row);

private:
    static bool isTab(int tab) { return tab >= 0 && tab < 3; }
    int sortGenerals(); // returns the number of rows
    int sortedGeneral(SORTTYPE order, int row) const;

    std::array<LIST_CONTENT_TYPE, 3> m_types {};
    int m_tab = 0, m_count = 0;
    SORTTYPE m_sort = kByLevel;
    // The ids of the listed generals, for each SORTTYPE. They're copied, because other screens sort generals, too.
    std::array<std::vector<int>, 2> m_generals;
    bool m_leaveOut = false, m_filter = false;
    int m_leftOut = -1, m_filterSize = 0;
    std::array<int, 300> m_filtered {};
    Choice m_chosen;
};
