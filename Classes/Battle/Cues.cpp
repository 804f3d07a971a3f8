/*
 * Turns each delayed call into a scheduler timer that fires once, and keeps the timers in a list
 * so that they can be cancelled or checked.
 */
#include "Battle/Cues.h"

#include "engine/action/scheduler.h"

#include <algorithm>

using namespace engine;

static bool isAhead(const Callback<void(float)>& timer)
{
    return Scheduler::get().isScheduled(timer);
}

void Cues::after(float seconds, std::function<void()> deed)
{
    // Drops the timers that have fired, so that the list doesn't grow with each call.
    std::erase_if(m_timers, std::not_fn(isAhead));
    m_timers.emplace_back([deed = std::move(deed)](float) { deed(); });
    Scheduler::get().schedule(m_timers.back(), 0, 0, seconds);
}

void Cues::cancel()
{
    for (const auto& timer : std::exchange(m_timers, {}))
        Scheduler::get().unschedule(timer);
}

bool Cues::pending() const
{
    return std::ranges::any_of(m_timers, isAhead);
}
