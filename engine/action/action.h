#pragma once

#include "engine/base/callback.h"
#include "engine/base/geometry.h"
#include "engine/node/node.h"

#include <vector>

namespace engine {

// Something that happens to a node over time. An action belongs to one node: running it again runs a copy.
class Action : public Object {
public:
    void setTag(int tag) { m_tag = tag; }
    int getTag() const { return m_tag; }
    Node* getTarget() const { return m_target; }
    bool isTaken() const { return m_target || m_isPart; } // true if this action runs or is part of another one
    Action* asPart(); // for use within another action: returns this action, or a copy if `isTaken`

    virtual void startWithTarget(Node* target) { m_target = target; } // overrides also store the start values
    virtual void stop() { m_target = nullptr; }
    virtual bool isDone() const = 0;
    // Advances by `dt` seconds. Returns how many of them were left when the action ended.
    virtual float step(float dt) = 0;
    virtual Action* copyWithZone() const = 0; // autoreleased
    virtual Action* reverse() const; // if the action has no opposite, returns a copy and logs a warning

protected:
    // Gives the copy the same tag as this action, and returns the copy. For use in `copyWithZone`.
    template <class T>
    T* copied(T* copy) const
    {
        copy->setTag(m_tag);
        return copy;
    }

private:
    Node* m_target = nullptr; // stays valid, since the action is stopped before its node is destroyed
    int m_tag = -1;
    bool m_isPart = false;
};

// An action with a duration. With duration 0 it acts at once. Derive your own timed actions from this.
class IntervalAction : public Action {
public:
    bool initWithDuration(float duration);
    bool init(float duration) { return initWithDuration(duration); } // for `make<MoveBy>(duration)`
    float getDuration() const { return m_duration; }

    void startWithTarget(Node* target) override; // called again for each repetition
    virtual void update(float t) = 0; // `t` runs from 0 to 1; the last call has exactly 1
    bool isDone() const override;
    float step(float dt) override;

protected:
    float m_duration = 0;
    float m_elapsed = 0;
    bool m_done = false;
};

// The running actions of all nodes. To run or stop an action, call the functions of `Node` instead.
namespace Actions {
Action* run(Action* action, Node* target); // returns the running action, which may be a copy
void stop(Action* action);
void stopByTag(int tag, Node* target);
void stopAll(Node* target);
Action* byTag(int tag, const Node* target);
int count(const Node* target);

// Called by the director once a frame: `update` after the timers, and `startNew` right before drawing. `startNew` runs
// the first step of the actions that were started after `update`.
void update();
void startNew();
}

}
