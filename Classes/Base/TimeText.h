#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// How the game tells time: a count that runs as a clock, a span by its largest unit.
std::string clockText(int64_t seconds); // "01:30:05"; after 99 hours come 100
std::string durationText(int64_t seconds); // "2 d", "23 h", "59 min"; a minute that has begun counts

float readingSeconds(std::string_view text); // that a player needs for it, at the pace of subtitles
