#pragma once

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <limits>
#include <utility>

// How long something still takes and how far it has come, for any numbers that a server may send.

// A wait of which the server tells the length, such as that for the next free draw. It goes on while the phone sleeps,
// and no change of its clock touches it. For a moment that the server tells by the calendar, see `secondsUntil`.
//
// What is over here, but not for the server, may cost the player something by the same request. So this ends a second
// later: the server's seconds are whole ones, and its last one may have just begun.
class Countdown {
public:
    Countdown() = default; // is over
    explicit Countdown(int64_t seconds); // a negative one is over, too
    int left() const; // seconds; 0 only when it's over
    bool isOver() const { return left() == 0; }

private:
    int64_t m_end = 0; // in milliseconds
};

// Seconds from `now` (CGame::GetTime) until a time of the server's; 0 once that has come. Never more than an int holds.
constexpr int secondsUntil(std::integral auto time, int64_t now)
{
    if (std::cmp_less_equal(time, now))
        return 0;
    return int(std::min<uint64_t>(uint64_t(time) - uint64_t(now), std::numeric_limits<int>::max()));
}

// Truncated, and not held between 0 and 100. 0 when there's no whole.
constexpr int percentOf(int64_t part, int64_t whole)
{
    constexpr int64_t kLargestPart = std::numeric_limits<int64_t>::max() / 100;
    if (whole == 0)
        return 0;
    int64_t percent = std::clamp(part, -kLargestPart, kLargestPart) * 100 / whole;
    return int(std::clamp<int64_t>(percent, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}
