#pragma once

#include "engine/base/callback.h"

namespace engine {

class Node;

inline constexpr int kForever = -1;

// Timers, at most one for each target and function. A timer calls at most once a frame, with the whole time since its
// last call; a timer that is started in a frame begins to count at the end of that frame's updates.
//
// Scheduling a repeating timer again replaces its interval; scheduling a pending one-shot again keeps the first
// request; a request of the other kind replaces the pending one.
class Scheduler {
public:
    static Scheduler& get();

    // Interval 0 = every frame; `repeat` = calls after the first, 0 = once. With a delay the first call comes after the
    // delay, else after one full interval. The timer of a node also runs while the node is off stage, until its
    // clean-up or destruction.
    void schedule(const Callback<void(float)>& callback, float interval, int repeat = kForever, float delay = 0,
        bool paused = false);
    void unschedule(const Callback<void(float)>& callback);
    bool isScheduled(const Callback<void(float)>& callback) const;
    void unscheduleAll(Object* target);

    // Pauses all timers of the target until they're resumed. Timers that were scheduled through a node also wait while
    // it's off stage.
    void pauseTarget(Object* target);
    void resumeTarget(Object* target);

    // For timers, actions, timelines and particles, from the next frame on. 0 and less are refused.
    void setTimeScale(float scale);
    float getTimeScale() const;

    // Called by the director once a frame. `sinceUpdates` is the time since the updates of the last frame ended.
    void beginFrame(double time, double sinceUpdates);
    void update();

    // The game time that the current frame adds to a timer or an animation, given the frame in which that was started:
    // none in the same frame, and in the next one only the time since the updates. So slow loading shortens neither a
    // timer's first interval nor an animation's opening.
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
