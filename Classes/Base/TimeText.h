#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Times as players read them: a countdown as a clock, a duration by its largest unit.
std::string clockText(int64_t seconds); // "01:30:05"; hours may exceed 99
std::string durationText(int64_t seconds); // "2 d", "23 h", "59 min"; minutes are rounded up

float readingSeconds(std::string_view text); // how long a player needs to read the text, at the pace of subtitles
