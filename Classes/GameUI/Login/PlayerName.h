#pragma once

#include <string_view>

inline constexpr int kNameInputLength = 18; // characters that can be typed

// Whether somebody may be called that. If not, a tip says why.
bool isFitName(std::string_view name);
