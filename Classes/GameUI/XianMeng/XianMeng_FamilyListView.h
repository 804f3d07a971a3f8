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

// The ranking of all leagues, with the rank of the player's own league. Players without a league don't see this popup.
class XianMeng_RankListDialog : public Screen {
public:
    bool init() override;
    void refresh() override;
};
