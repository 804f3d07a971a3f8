#pragma once

#include "engine/base/callback.h"

namespace engine {

class Node;

inline constexpr int kForever = -1;

// Runs timers, at most one for each target and function. A timer calls its function at most once a frame, with the
// whole time since the last call. A new timer begins to count at the end of the current frame's updates.
//
// Scheduling a repeating timer again only replaces its interval. Scheduling a pending one-shot timer again changes
// nothing. A repeating timer and a one-shot timer for the same function replace each other.
class Scheduler {
public:
    static Scheduler& get();

    // Interval 0 means every frame. `repeat` is the number of calls after the first, so 0 means once. The first call
    // comes after the delay if there is one, otherwise after one interval. The timer of a node also runs while the node
    // is off stage, until its clean-up or destruction.
    void schedule(const Callback<void(float)>& callback, float interval, int repeat = kForever, float delay = 0,
        bool paused = false);
    void unschedule(const Callback<void(float)>& callback);
    bool isScheduled(const Callback<void(float)>& callback) const;
    void unscheduleAll(Object* target);

    // Pauses all timers of the target until they're resumed. Timers that were scheduled through a node also wait while
    // it's off stage.
    void pauseTarget(Object* target);
    void resumeTarget(Object* target);

    // Changes the speed of timers, actions, timelines and particles from the next frame on. Must be above 0.
    void setTimeScale(float scale);
    float getTimeScale() const;

    // Called by the director once a frame. `sinceUpdates` is the time since the updates of the last frame ended.
    void beginFrame(double time, double sinceUpdates);
    void update();

    // `timeFor` returns by how much the current frame advances a timer or an animation that was started in the given
    // frame. In that same frame it's 0, and in the next one only the time since the updates ended. So slow loading
    // shortens neither a timer's first interval nor an animation's beginning.
    int frame() const;
    float timeFor(int startedInFrame) const;

private:
    friend class Node;
    Scheduler();
    // If `stage` isn't null, the timer belongs to that node and runs only while it's on stage.
    void schedule(
        Node* stage, const Callback<void(float)>& callback, float interval, int repeat, float delay, bool paused);
    void unschedule(const Object* owner, const Callback<void(float)>& callback);

    struct State;
    State* m_state; // never destroyed, since nodes may end their timers at process exit
};

}
