#pragma once

#include <string>
#include <string_view>

inline constexpr int kNameInputLength = 18; // characters that can be typed

// The next name that the server proposes. Empty if none is left; more are then requested.
std::string proposeName(int sex);

// Whether a player may have this name. If not, a tip says why.
bool isFitName(std::string_view name);
