#pragma once

#include <string>

// What the arena's panel and its popups have in common.

std::string arenaRankText(int rank); // 0: none
void addArenaPopups(); // and the arena's tab on the ranking board
