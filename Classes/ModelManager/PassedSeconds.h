#pragma once

#include "engine/base/clock.h"

#include <utility>

// For what a screen counts down second by second: how many have passed since the last look. Ticks alone would leave out
// those in the background.
class PassedSeconds {
public:
    int take()
    {
        const auto last = std::exchange(m_lastLook, now());
        return int(m_lastLook - last);
    }

private:
    static int64_t now() { return int64_t(engine::Clock::steady()); }

    int64_t m_lastLook = now();
};
