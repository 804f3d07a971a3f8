#pragma once

#include <string>
#include <string_view>

inline constexpr int kNameInputLength = 18; // characters that can be typed

// The next of the names that the server proposes. Empty: none is left, and more are asked for.
std::string proposeName(int sex);

// Whether somebody may be called that. If not, a tip says why.
bool isFitName(std::string_view name);
