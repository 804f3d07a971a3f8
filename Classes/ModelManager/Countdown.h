#pragma once

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <limits>
#include <utility>

// Remaining times and progress, safe for any numbers that a server may send.

// A wait whose length the server sends, such as the one for the next free draw. It goes on while the phone sleeps, and
// setting the phone's clock doesn't change it. For an end that the server sends as a calendar time, see `secondsUntil`.
//
// It ends a second late: the server sends whole seconds, and its last one may have just begun. If the wait were over
// here but not on the server, the same request could cost the player something.
class Countdown {
public:
    Countdown() = default; // one that's over
    explicit Countdown(int64_t seconds); // 0 or less: one that's over
    int left() const; // seconds; 0 only when it's over
    bool isOver() const { return left() == 0; }

private:
    int64_t m_end = 0; // in milliseconds
};

// Seconds from `now` (CGame::GetTime) until a time that the server has sent; 0 once it has come. Limited to what an int
// holds.
constexpr int secondsUntil(std::integral auto time, int64_t now)
{
    if (std::cmp_less_equal(time, now))
        return 0;
    return int(std::min<uint64_t>(uint64_t(time) - uint64_t(now), std::numeric_limits<int>::max()));
}

// Truncated, but not limited to 0 to 100. 0 if `whole` is 0.
constexpr int percentOf(int64_t part, int64_t whole)
{
    constexpr int64_t kLargestPart = std::numeric_limits<int64_t>::max() / 100;
    if (whole == 0)
        return 0;
    int64_t percent = std::clamp(part, -kLargestPart, kLargestPart) * 100 / whole;
    return int(std::clamp<int64_t>(percent, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}
