/*
 * Keeps timers in a list and calls those that are due, once a frame. `beginFrame` must come before
 * `update`: it advances the frame number and sets the scaled times that timers then add up. A
 * timer remembers the frame in which it was started, and `timeFor` uses that to leave out time
 * from before it existed. Callbacks may schedule and unschedule timers while the list is being
 * walked.
 */
#include "engine/action/scheduler.h"

#include "engine/action/running_list.h"
#include "engine/base/log.h"
#include "engine/node/node.h"

namespace engine {

namespace {
// In seconds. Adding up frame times causes small errors, but 30 frames of 1/30 s must still count as a second.
constexpr double kTimerRounding = 1e-5;

struct Timer : Running {
    Callback<void(float)> callback;
    Node* stage = nullptr;
    float interval = 0;
    float delay = 0; // seconds before the first call, 0 afterwards
    // As requested, for the comparison in `schedule`; `callsLeft` does the counting.
    int repeat = kForever;
    int callsLeft = kForever; // calls left after the next one
    bool paused = false;
    double elapsed = 0;
};
}

struct Scheduler::State {
    RunningList<Timer> timers;
    float scale = 1;
    int frame = 0;
    double time = 0, sinceUpdates = 0;

    Timer* find(const Object* owner, const Callback<void(float)>& callback) const
    {
        return timers.find(owner, [&](auto& timer) { return timer.callback == callback; });
    }
    void remove(Timer& timer)
    {
        // Keeps the callback until the timer is removed. Freeing the callback may destroy its target, whose destructor
        // may call `remove` again.
        auto last = std::move(timer.callback);
        timers.remove(timer);
    }
    // Affects just the timers that exist now. One that's scheduled later starts with its own
    // `paused` value.
    void setPaused(const Object* owner, bool paused)
    {
        timers.walk([&](Timer& timer) {
            if (timer.owner == owner)
                timer.paused = paused;
        });
    }
    void update(Timer& timer);
};

void Scheduler::State::update(Timer& timer)
{
    if (!timer.callback)
        return remove(timer);
    if (timer.paused || (timer.stage && !timer.stage->isRunning()))
        return;
    // If the node entered the stage after the timer was started, counting begins at the entry.
    int started = timer.stage ? std::max(timer.started, timer.stage->enteredInFrame()) : timer.started;
    // Without this, a timer with interval 0 would already be called in the frame in which it was
    // started.
    if (started == frame)
        return;
    timer.elapsed += get().timeFor(started);
    float due = timer.delay > 0 ? timer.delay : timer.interval;
    if (timer.elapsed + kTimerRounding < due)
        return;

    // Time beyond the interval isn't carried over: with an interval of 0.1 s and a frame of 0.35 s
    // there's one call, with 0.35. If the tolerance let the timer through early, the callback
    // still gets the full interval.
    float waited = std::max(float(timer.elapsed), due);
    timer.elapsed = 0;
    timer.delay = 0;
    // A copy, since `remove` takes the timer's own callback away. With `repeat` 2, `callsLeft`
    // goes 2, 1, 0, which makes three calls.
    auto callback = timer.callback;
    if (timer.callsLeft == 0)
        remove(timer); // must come before the last call, which may schedule the timer again
    else if (timer.callsLeft > 0)
        --timer.callsLeft;
    callback(waited);
}

Scheduler::Scheduler()
    : m_state(new State)
{
}

Scheduler& Scheduler::get()
{
    static auto* scheduler = new Scheduler;
    return *scheduler;
}

void Scheduler::schedule(const Callback<void(float)>& callback, float interval, int repeat, float delay, bool paused)
{
    schedule(nullptr, callback, interval, repeat, delay, paused);
}

void Scheduler::schedule(
    Node* stage, const Callback<void(float)>& callback, float interval, int repeat, float delay, bool paused)
{
    if (!callback)
        return;
    const Object* owner = stage ? stage : callback.object();
    repeat = std::max(repeat, kForever);
    if (auto* pending = m_state->find(owner, callback)) {
        // Compares the original count, so scheduling again with the same `repeat` neither renews
        // used calls nor resets the elapsed time.
        if (pending->repeat == repeat) {
            if (repeat != 0)
                pending->interval = interval;
            return;
        }
        m_state->remove(*pending);
    }
    Timer timer;
    timer.owner = owner;
    timer.started = m_state->frame;
    timer.callback = callback;
    timer.stage = stage;
    timer.interval = interval;
    timer.delay = delay;
    timer.repeat = timer.callsLeft = repeat;
    timer.paused = paused;
    m_state->timers.add(std::move(timer));
}

void Scheduler::unschedule(const Callback<void(float)>& callback)
{
    unschedule(callback.object(), callback);
}

void Scheduler::unschedule(const Object* owner, const Callback<void(float)>& callback)
{
    if (auto* timer = m_state->find(owner, callback))
        m_state->remove(*timer);
}

bool Scheduler::isScheduled(const Callback<void(float)>& callback) const
{
    return m_state->find(callback.object(), callback);
}

void Scheduler::unscheduleAll(Object* target)
{
    // Looks up the first timer anew each time, because removing one can destroy objects whose
    // destructors remove others.
    while (auto* timer = m_state->timers.first(target))
        m_state->remove(*timer);
}

void Scheduler::pauseTarget(Object* target)
{
    m_state->setPaused(target, true);
}

void Scheduler::resumeTarget(Object* target)
{
    m_state->setPaused(target, false);
}

void Scheduler::setTimeScale(float scale)
{
    if (scale > 0)
        m_state->scale = scale;
    else
        logError("Invalid time scale %g: it must be above 0", scale);
}

float Scheduler::getTimeScale() const
{
    return m_state->scale;
}

void Scheduler::beginFrame(double time, double sinceUpdates)
{
    ++m_state->frame;
    m_state->time = time * m_state->scale;
    m_state->sinceUpdates = sinceUpdates * m_state->scale;
}

void Scheduler::update()
{
    m_state->timers.walk([this](Timer& timer) { m_state->update(timer); });
}

int Scheduler::frame() const
{
    return m_state->frame;
}

float Scheduler::timeFor(int startedInFrame) const
{
    // A timer started in frame 5 gets 0 in frame 5, the time since that frame's updates in frame
    // 6, and whole frames from 7 on.
    int age = m_state->frame - startedInFrame;
    return age == 0 ? 0 : float(age == 1 ? m_state->sinceUpdates : m_state->time);
}

}
