#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"

// Where a player without a league looks for one (page by page, by name or in the ranking) or founds a new one.
class XianMeng_FamilyListView : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    enum { kListTab, kRankingTab };

    void onTab(int tab);
    void onListCame();
    void showTab(int tab);

    TabStrip m_tabs;
    int m_tab = kListTab; // whose list is shown
};

// The ranking as a member sees it, with his own league's place.
class XianMeng_RankListDialog : public Screen {
public:
    bool init() override;
    void refresh() override;
};
