#pragma once

#include "standin/fight.h"

#include <string>

// Battles to look at, to test with and to measure. The order "battle NAME" pushes one to whoever is in the game; it
// takes nothing from them and gives them nothing. The viewer is named by guid.
namespace standin {

std::vector<std::string> preparedBattleNames();

// By one of those names, or "17" for the seeded battle, "skill 213" or "turns 40". Throws std::runtime_error.
Battle preparedBattle(World& world, const std::string& name, uint64_t viewer);

Battle seededBattle(World& world, uint32_t seed, uint64_t viewer); // on a stage or in the arena, between near equals
Battle skillBattle(World& world, int skill, uint64_t viewer); // each side uses the skill once
Battle longBattle(World& world, int turns, uint64_t viewer); // ten who all last to the end; 5000 turns fit a record

}
