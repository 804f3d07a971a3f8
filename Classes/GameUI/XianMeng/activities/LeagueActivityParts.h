#pragma once

#include <cstdint>
#include <string>

class ZQCCBNode;

// What the places of a league have in common.
namespace LeagueActivityParts {

inline constexpr const char* kSheet = "publish/xianmeng/jibai_all01.plist"; // the pictures of prayers and peaches

double percentOf(int64_t part, int64_t whole); // 0 to 100; 0 if `whole` is 0
void rollBar(ZQCCBNode& file, const std::string& bar, double percent); // from where it stands, in a second

void showFunds(ZQCCBNode& file); // the league's prosperity and the player's contribution
void showPurse(ZQCCBNode& file); // the player's silver and gold

void explain(const std::string& file); // in a popup
void backToLeague();

}
