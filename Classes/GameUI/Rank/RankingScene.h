#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"

struct RankingChoice;

// The ranking board: the strongest and those who have come furthest, among friends or on the whole server, and in two
// more tabs the lists of the arena and of the leagues (RankingHooks.h).
class RankingScene : public Screen {
public:
    bool init() override;
    void refresh() override;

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
