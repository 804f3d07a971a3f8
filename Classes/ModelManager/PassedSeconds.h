#pragma once

#include "engine/base/clock.h"

#include <utility>

// Tells a screen with a countdown how many seconds have passed since its last call. Counting ticks would leave out the
// time that the game spends in the background.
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
