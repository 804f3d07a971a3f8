#pragma once

#include <string>

// What the arena's panel and its popups have in common.

std::string arenaRankText(); // the player's rank, or that they have none
void addArenaPopups(); // and the arena's tab on the ranking board
