#pragma once

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <limits>
#include <utility>

// Helpers for remaining times and progress. They accept any number that a server may send, and never overflow.

// A wait whose length the server sends, such as the one for the next free draw. It goes on while the phone sleeps, and
// setting the phone's clock doesn't change it. For an end that the server sends as a calendar time, see `secondsUntil`.
// The countdown ends a second late on purpose. The server sends whole seconds, so the wait on the server can last up to
// a second longer. If the client's wait ended first, a request that should be free could cost the player something.
class Countdown {
public:
    Countdown() = default; // creates a countdown that's already over
    explicit Countdown(int64_t seconds); // 0 or less creates a countdown that's already over
    int left() const; // the remaining seconds; 0 only when it's over
    bool isOver() const { return left() == 0; }

private:
    int64_t m_end = 0; // a time of the steady clock, in milliseconds
};

// Returns the seconds from `now` (CGame::GetTime) until `time`, which the server has sent. Returns 0 if `time` has
// passed.
constexpr int secondsUntil(std::integral auto time, int64_t now)
{
    if (std::cmp_less_equal(time, now))
        return 0;
    return int(std::min<uint64_t>(uint64_t(time) - uint64_t(now), std::numeric_limits<int>::max()));
}

// Returns `part` as a percentage of `whole`, rounded towards 0. It can be below 0 or above 100. If `whole` is 0, the
// result is 0.
constexpr int percentOf(int64_t part, int64_t whole)
{
    constexpr int64_t kLargestPart = std::numeric_limits<int64_t>::max() / 100;
    if (whole == 0)
        return 0;
    int64_t percent = std::clamp(part, -kLargestPart, kLargestPart) * 100 / whole;
    return int(std::clamp<int64_t>(percent, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}
