#pragma once

#include "standin/fight.h"

#include <string>

// Prepared battles for demonstrations, tests and benchmarks. The order "battle NAME" pushes one to every player in the
// game; it costs them nothing and brings them nothing. `viewer` is a player's guid.
namespace standin {

std::vector<std::string> preparedBattleNames();

// `name` is one of preparedBattleNames(), a seed ("17"), "skill 213" or "turns 40". Throws std::runtime_error for any
// other.
Battle preparedBattle(World& world, const std::string& name, uint64_t viewer);

Battle seededBattle(World& world, uint32_t seed, uint64_t viewer); // on a stage or between players, of similar strength
Battle skillBattle(World& world, int skill, uint64_t viewer); // each side uses the skill once
Battle longBattle(World& world, int turns, uint64_t viewer); // ten fighters who all survive; 5000 turns fit a record

}
