#pragma once

#include "engine/base/geometry.h"
#include "ModelManager/FeatureHooks.h"

namespace engine {
class TableView;
}

// The arena and the leagues draw their own rows on the ranking board. Each assigns its functions here when the game
// starts, in the function that features.def names. Without them its tab is empty.
//
//     rankingHooks().showLeagues = [](TableView& table, bool mayApply) { showList<LeagueCell>(&table, { ... }); };
struct RankingHooks {
    Hook<void(engine::TableView& table, const std::string& rowFile, engine::Size rowSize)> showArena;
    Hook<void()> askArena; // the board updates with the reply, message 1002
    Hook<int()> arenaPlace; // the player's; 0: none

    Hook<void(engine::TableView& table, bool mayApply)> showLeagues;
    Hook<void()> askLeagues; // the reply is message 813
};

RankingHooks& rankingHooks();
