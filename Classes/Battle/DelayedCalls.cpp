/*
 * Wraps each function in its own scheduler timer, which fires once after the delay. Cancelling and
 * the check for pending calls both work on the list of these timers.
 */
#include "Battle/DelayedCalls.h"

#include "engine/action/scheduler.h"

#include <algorithm>

using namespace engine;

static bool isAhead(const Callback<void(float)>& timer)
{
    return Scheduler::get().isScheduled(timer);
}

void DelayedCalls::after(float seconds, std::function<void()> action)
{
    // Only timers still to come stay; otherwise the list would grow with each call.
    std::erase_if(m_timers, std::not_fn(isAhead));
    m_timers.emplace_back([action = std::move(action)](float) { action(); });
    Scheduler::get().schedule(m_timers.back(), 0, 0, seconds);
}

void DelayedCalls::cancel()
{
    for (const auto& timer : std::exchange(m_timers, {}))
        Scheduler::get().unschedule(timer);
}

bool DelayedCalls::pending() const
{
    return std::ranges::any_of(m_timers, isAhead);
}
