#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"

struct RankingChoice;

// The ranking board. It ranks players by strength and by progress in the campaign, among friends or on the whole
// server. Two more tabs show the arena and the leagues (RankingHooks.h).
class RankingScene : public Screen {
public:
    bool init() override;
    void refresh() override;
    void onForGround() override { refresh(); } // the player may have removed a friend

private:
    enum Tab { kCombatTab, kCampaignTab, kArenaTab, kLeagueTab };
    enum Scope { kAmongFriends, kOnServer };

    bool isOwnTab() const { return m_tabs.selected() < kArenaTab; }
    RankingChoice choice() const;
    void onTab(int tab);
    void onScope();
    void askForList();
    bool isAnswered() const;

    void showRankInfo();
    void showArena();
    void showLeague();

    TabStrip m_tabs, m_scopes;
};
