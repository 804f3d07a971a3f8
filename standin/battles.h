#pragma once

#include "standin/fight.h"

#include <string>

// Prepared battles for demonstrations, tests and benchmarks. The test command "battle NAME" shows one to every player
// in the game, without costs or rewards. `viewer` is the guid of the player who watches.
namespace standin {

std::vector<std::string> preparedBattleNames();

// `name` is one of preparedBattleNames(), a random seed ("17"), "skill 213" or "turns 40". Throws std::runtime_error
// for any other name.
Battle preparedBattle(World& world, const std::string& name, uint64_t viewer);

// A random battle between sides of similar strength, against a stage's enemies or another player.
Battle seededBattle(World& world, uint32_t seed, uint64_t viewer);
Battle skillBattle(World& world, int skill, uint64_t viewer); // each side uses the skill once
// Ten fighters who all survive. `turns` can be at most 5000, because a record has no room for more.
Battle longBattle(World& world, int turns, uint64_t viewer);

}
