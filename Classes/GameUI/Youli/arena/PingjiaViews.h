#pragma once

#include <string>

// What the arena's panel and its popups have in common.

std::string arenaRankText(int rank); // 0 means unranked
void addArenaPopups(); // also adds the arena's tab to the ranking board
