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
    // comes after the delay if there is one, otherwise after one interval. If the target is a node, its timer also runs
    // while the node is off stage, unlike the timers of Node::schedule. The timer ends when the node is cleaned
    // up or destroyed.
    void schedule(const Callback<void(float)>& callback, float interval, int repeat = kForever, float delay = 0,
        bool paused = false);
    void unschedule(const Callback<void(float)>& callback);
    bool isScheduled(const Callback<void(float)>& callback) const;
    void unscheduleAll(Object* target);

    // Pauses all timers of the target until they're resumed. The timers of Node::schedule also wait while the node is
    // off stage.
    void pauseTarget(Object* target);
    void resumeTarget(Object* target);

    // Changes the speed of timers, actions, timelines and particles from the next frame on. Must be above 0.
    void setTimeScale(float scale);
    float getTimeScale() const;

    // Called by the director once a frame. `sinceUpdates` is the time since the updates of the last frame ended.
    void beginFrame(double time, double sinceUpdates);
    void update();

    int frame() const;
    // Returns how many seconds the current frame adds to a timer or an animation that was started in the given frame.
    // Time before the end of that frame's updates doesn't count. Otherwise slow loading would shorten a timer's first
    // interval, or skip the beginning of an animation.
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
