#pragma once

#include "engine/base/callback.h"
#include "engine/base/geometry.h"

#include <vector>

namespace engine {

// One finger from its landing to its leaving. World space.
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
    virtual Node* touchNode() = 0; // where it stands: decides the order, and what is hidden is not asked

    virtual bool ccTouchBegan(Touch* touch) = 0; // true claims the touch
    // A receiver inside this one has swallowed the touch. True claims it all the same, as lists do.
    virtual bool touchBeganInside(Touch* touch) { return false; }
    virtual void ccTouchMoved(Touch* touch) = 0;
    virtual void ccTouchEnded(Touch* touch) = 0;
    virtual void ccTouchCancelled(Touch* touch) = 0; // the system takes the touch away

    // The finger has left the glass. All claimants hear it before the first one's ccTouchEnded: highlights go off here.
    virtual void touchLifted(Touch* touch) { }
    // Another claimant, a list, begins to scroll with the touch: a press ends without an event.
    virtual void touchTaken(Touch* touch) { }
};

// Lower priority first; at equal priority the node drawn in front is asked first. A swallowing claimant hides the touch
// from all later receivers but the lists that it stands in. Not asked: who is hidden or below a hidden ancestor, and
// who is inside a scroll view when the touch lies outside that view.
class TouchDispatcher {
public:
    static TouchDispatcher& get();

    void add(TouchReceiver* receiver, int priority, bool swallows); // repeated calls change the values
    void remove(TouchReceiver* receiver);
    void setPriority(TouchReceiver* receiver, int priority);

    // Watchers hear of a new touch before anybody is asked for it: the edit box in use ends its editing then.
    void watch(const Callback<void(Touch*)>& watcher);
    void unwatch(const Callback<void(Touch*)>& watcher);
    void leaveToLists(); // by a watcher: the new touch may scroll, but presses nothing

    // From the host through the director. Points in world space; ids tell fingers apart.
    void began(int id, Point location);
    void moved(int id, Point location);
    void ended(int id, Point location);
    void cancelled(int id);
    void cancelAll();

    void take(Touch* touch, TouchReceiver* taker); // tells its other claimants, and those of all fingers on the taker
    // For who takes the place of a claimant under the finger. False: the touch has ended.
    bool claim(Touch* touch, TouchReceiver* receiver);

    // For tests and tools: who would be asked for a touch at this place, in order, and who has claimed a finger.
    std::vector<Node*> askedAt(Point location) const;
    std::vector<Node*> claimantsOf(int id) const;

private:
    TouchDispatcher();
    struct State;
    State* m_state; // never destroyed: nodes leave the stage at process exit, too
};

// Whether a point of the world lies on the node's content. One that is scaled to nothing is never hit.
bool isOn(const Node* node, Size size, Point world);

}
