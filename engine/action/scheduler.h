#pragma once

#include "engine/base/callback.h"

#include <memory>

namespace engine {

inline constexpr int kForever = -1;

// Timers. One target and function never have two. A timer calls at most once a frame, with the whole time since its
// last call; what is started in a frame begins to count at the end of that frame's updates.
//
// Scheduling a repeating timer again replaces its interval; scheduling a pending one-shot again keeps the first
// request; a request of the other kind replaces the pending one.
class Scheduler {
public:
    static Scheduler& get();

    // Interval 0 = every frame; `repeat` = calls after the first, 0 = once. With a delay the first call comes after the
    // delay, else after one full interval. A node as target also runs off stage, until its clean-up or destruction.
    void schedule(const Callback<void(float)>& callback, float interval, int repeat = kForever, float delay = 0,
        bool paused = false);
    void unschedule(const Callback<void(float)>& callback);
    bool isScheduled(const Callback<void(float)>& callback) const;
    void unscheduleAll(Object* target);

    // Node timers: they freeze with their node.
    void pauseTarget(Object* target);
    void resumeTarget(Object* target);

    // For timers, actions, timelines and particles, from the next frame on. 0 and less are refused.
    void setTimeScale(float scale);
    float getTimeScale() const;

    // The director, once a frame: scaled time.
    void update(float dt);

private:
    Scheduler();
    ~Scheduler();
    struct State;
    std::unique_ptr<State> m_state;
};

}
