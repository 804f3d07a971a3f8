#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"

// Here a player without a league looks for one to join: in the list of all leagues, by name, or in the ranking. The
// player can also create a new league.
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
    int m_tab = kListTab; // the tab whose list is visible
};

// The ranking of the leagues for players who are in one. It also shows the rank of their own league.
class XianMeng_RankListDialog : public Screen {
public:
    bool init() override;
    void refresh() override;
};
