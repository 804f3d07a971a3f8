/*
 * Stores a wait as its end on the steady clock and works out the rest on demand.
 */
#include "ModelManager/Countdown.h"

#include "engine/base/clock.h"

static int64_t steadyMilliseconds()
{
    return int64_t(engine::Clock::steady() * 1000);
}

Countdown::Countdown(int64_t seconds)
{
    // The cap keeps left() within an int.
    if (seconds > 0)
        m_end = steadyMilliseconds() + (std::min<int64_t>(seconds, std::numeric_limits<int>::max()) + 1) * 1000;
}

int Countdown::left() const
{
    // For 10 seconds set at 0 ms the end is 11000: left() gives 10 at first, and still 1 at 10500.
    const int64_t left = m_end - steadyMilliseconds();
    return left > 0 ? std::max(int((left - 1) / 1000), 1) : 0;
}
