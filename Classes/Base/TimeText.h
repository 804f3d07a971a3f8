#pragma once

#include <cstdint>
#include <string>

// How the game tells time: a count that runs as a clock, a span by its largest unit.
std::string clockText(int64_t seconds); // "01:30:05"; after 99 hours come 100
std::string durationText(int64_t seconds); // "2 d", "23 h", "59 min"; a minute that has begun counts
