#pragma once

#include "engine/base/callback.h"

namespace engine {

class Node;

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

    // Until resumed. What was scheduled through a node also waits while that is off stage.
    void pauseTarget(Object* target);
    void resumeTarget(Object* target);

    // For timers, actions, timelines and particles, from the next frame on. 0 and less are refused.
    void setTimeScale(float scale);
    float getTimeScale() const;

    // The director, once a frame. `sinceUpdates` is the time since the updates of the last frame ended.
    void beginFrame(double time, double sinceUpdates);
    void update();

    // Game time for whatever counts it: frames have numbers, and each adds its time to what was started before it. What
    // was started in the frame itself gets none, and what was started in the last one only the time since its updates,
    // so slow loading eats neither a timer's first interval nor an animation's opening.
    int frame() const;
    float timeFor(int startedInFrame) const;

private:
    friend class Node;
    Scheduler();
    // With a stage node the timer belongs to it and runs only while it's on stage.
    void schedule(
        Node* stage, const Callback<void(float)>& callback, float interval, int repeat, float delay, bool paused);
    void unschedule(const Object* owner, const Callback<void(float)>& callback);

    struct State;
    State* m_state; // never destroyed: nodes end their timers at process exit, too
};

}
