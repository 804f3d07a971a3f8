#pragma once

#include "engine/base/geometry.h"
#include "ModelManager/FeatureHooks.h"

namespace engine {
class TableView;
}

// The arena and the leagues provide their own rows for the ranking board. Both features set their hooks when the game
// starts. Without its hooks, a feature's tab is empty.
//
//     rankingHooks().showLeagues = [](TableView& table) { showList<LeagueCell>(&table, { ... }); };
struct RankingHooks {
    Hook<void(engine::TableView& table, const std::string& rowFile, engine::Size rowSize)> showArena;
    Hook<void()> askArena; // requests the list; the board updates when message 1002 arrives
    Hook<int()> arenaPlace; // the player's rank, or 0 if there's none

    Hook<void(engine::TableView& table)> showLeagues;
    Hook<void()> askLeagues; // requests the list; the reply is message 813
};

RankingHooks& rankingHooks();
