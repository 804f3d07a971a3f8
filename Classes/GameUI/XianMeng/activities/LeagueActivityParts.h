#pragma once

#include <cstdint>
#include <string>

class ZQCCBNode;

// What the screens for the league's activities have in common.
namespace LeagueActivityParts {

inline constexpr const char* kSheet = "publish/xianmeng/jibai_all01.plist"; // for the prayer hall and the wishing tree

double percentOf(int64_t part, int64_t whole); // 0 to 100; 0 if `whole` is 0
// Moves the bar from its present value, in one second.
void rollBar(ZQCCBNode& file, const std::string& bar, double percent);

void showFunds(ZQCCBNode& file); // the prosperity of the league and the player's contribution to it
void showPurse(ZQCCBNode& file); // the player's silver and gold

void explain(const std::string& file); // opens a popup with an explanation; `file` is its scene file
void backToLeague();

}
