#pragma once

#include <string>
#include <string_view>

inline constexpr int kNameInputLength = 18; // the most characters that can be typed

// Returns the next name that the server has proposed. If none is left, returns an empty string and requests more.
std::string proposeName(int sex);

// Whether the name is allowed. If not, a tip says why.
bool isFitName(std::string_view name);
