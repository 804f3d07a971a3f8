#pragma once

#include "engine/base/callback.h"
#include "engine/base/geometry.h"

#include <vector>

namespace engine {

// One finger, from landing to lifting. Points are in world space.
class Touch : public Object {
public:
    static Touch* create(int id, Point location) { return make<Touch>(id, location); }
    bool init(int id, Point location)
    {
        m_id = id;
        m_start = m_previous = m_location = location;
        return true;
    }
    int getID() const { return m_id; }
    Point getLocation() const { return m_location; }
    Point getPreviousLocation() const { return m_previous; }
    Point getStartLocation() const { return m_start; }
    void moveTo(Point location)
    {
        m_previous = m_location;
        m_location = location;
    }

private:
    int m_id = 0;
    Point m_start, m_previous, m_location;
};

class TouchReceiver {
public:
    virtual ~TouchReceiver(); // leaves the dispatcher
    virtual Node* touchNode() = 0; // its place in the tree decides the order; a hidden one isn't asked

    virtual bool ccTouchBegan(Touch* touch) = 0; // true claims the touch
    // A receiver inside this one has swallowed the touch. True claims it all the same, as lists do.
    virtual bool touchBeganInside(Touch* touch) { return false; }
    virtual void ccTouchMoved(Touch* touch) = 0;
    virtual void ccTouchEnded(Touch* touch) = 0;
    virtual void ccTouchCancelled(Touch* touch) = 0; // the system takes the touch away

    // The finger has lifted. All claimants are notified before the first one's ccTouchEnded: highlights go off here.
    virtual void touchLifted(Touch* touch) { }
    // Another claimant, a list, begins to scroll with the touch. A press ends here, without an event.
    virtual void touchTaken(Touch* touch) { }
};

// Offers each touch to its receivers: lower priority first, and at equal priority the node drawn in front first. A
// claimant that swallows the touch hides it from all later receivers except the lists that contain the claimant.
// Receivers aren't asked if they or an ancestor are hidden, or if a scroll view contains them but not the touch.
class TouchDispatcher {
public:
    static TouchDispatcher& get();

    void add(TouchReceiver* receiver, int priority, bool swallows); // repeated calls change the values
    void remove(TouchReceiver* receiver);
    void setPriority(TouchReceiver* receiver, int priority);

    // Watchers are notified of a new touch before any receiver is asked: the edit box in use ends its editing then.
    void watch(const Callback<void(Touch*)>& watcher);
    void unwatch(const Callback<void(Touch*)>& watcher);
    void leaveToLists(); // called by a watcher: the new touch may scroll, but presses nothing

    // From the host, through `Input`. Points are in world space; ids tell fingers apart.
    void began(int id, Point location);
    void moved(int id, Point location);
    void ended(int id, Point location);
    void cancelled(int id);
    void cancelAll();

    void take(Touch* touch, TouchReceiver* taker); // notifies its other claimants and those of all fingers on the taker
    // For a receiver that replaces a claimant under the finger. False: the touch has ended.
    bool claim(Touch* touch, TouchReceiver* receiver);

    // For tests and tools: the nodes that would be asked for a touch at this place, in order, and those that have
    // claimed a finger.
    std::vector<Node*> askedAt(Point location) const;
    std::vector<Node*> claimantsOf(int id) const;

private:
    TouchDispatcher();
    struct State;
    State* m_state; // never destroyed: nodes leave the stage at process exit, too
};

// Whether a point in world space lies on the node's content. A node that is scaled to 0 is never hit.
bool isOn(const Node* node, Size size, Point world);

}
