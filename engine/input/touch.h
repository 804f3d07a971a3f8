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
    virtual ~TouchReceiver(); // removes the receiver from the dispatcher
    // The receiver's node. Among receivers with the same priority, the one whose node is in front is offered a touch
    // first. While the node is hidden, the receiver gets no touches.
    virtual Node* touchNode() = 0;

    virtual bool ccTouchBegan(Touch* touch) = 0; // true claims the touch
    // Called instead of `ccTouchBegan` for a touch that mustn't press this receiver. Either a receiver inside this one
    // has swallowed the touch, or it may be the second half of a double tap (ui/tap.h). Returning true claims the
    // touch, so that the player can drag or scroll with it.
    virtual bool dragMayBegin(Touch* touch) { return false; }
    virtual void ccTouchMoved(Touch* touch) = 0;
    virtual void ccTouchEnded(Touch* touch) = 0;
    virtual void ccTouchCancelled(Touch* touch) = 0; // the system takes the touch away

    // The finger has lifted. This is called for all claimants before the first ccTouchEnded, so that no button is
    // highlighted any more when handlers run.
    virtual void touchLifted(Touch* touch) { }
    // Called when a list that has also claimed the touch begins to scroll. A button then ends its press without an
    // event.
    virtual void touchTaken(Touch* touch) { }
};

// Offers each touch to its receivers. Those with a lower priority number are asked first. If the numbers are equal, the
// node in front is asked first. A claimant that swallows the touch hides it from all later receivers except the lists
// that contain the claimant. Receivers get no touches if they or an ancestor are hidden, or if they are in a scroll
// view and the touch is outside it.
class TouchDispatcher {
public:
    static TouchDispatcher& get();

    // If the receiver was added before, this only changes its priority and whether it swallows touches.
    void add(TouchReceiver* receiver, int priority, bool swallows);
    void remove(TouchReceiver* receiver);
    void setPriority(TouchReceiver* receiver, int priority);

    // Watchers are called for a new touch before any receiver. For example, the edit box in use then ends its editing.
    void watch(const Callback<void(Touch*)>& watcher);
    void unwatch(const Callback<void(Touch*)>& watcher);

    // Called by the host, through `Input`. Points are in world space. Each finger has its own id.
    void began(int id, Point location);
    void moved(int id, Point location);
    void ended(int id, Point location);
    void cancelled(int id);
    void cancelAll();
    // Called once a frame, before the touches. Calls `debounceShown` for all buttons that have become visible, since
    // many appear by themselves while the player taps: after a battle, a game or a late reply.
    void debounceNewlyShown();

    // For a list that begins to scroll. Calls `touchTaken` for all other claimants of this touch, and of any further
    // fingers on the list.
    void take(Touch* touch, TouchReceiver* taker);
    // Adds a claimant to a running touch, for a new button that replaces the pressed one. Returns false if the touch
    // has ended.
    bool claim(Touch* touch, TouchReceiver* receiver);

    // For tests and tools. `askedAt` returns the nodes that would be offered a touch at this position, in order.
    // `claimantsOf` returns the nodes that have claimed a finger's touch.
    std::vector<Node*> askedAt(Point location) const;
    std::vector<Node*> claimantsOf(int id) const;

private:
    TouchDispatcher();
    struct State;
    State* m_state; // never destroyed, since nodes may leave the stage at process exit
};

// Whether a point in world space lies on the node's content. A node that is scaled to 0 is never hit.
bool isOn(const Node* node, Size size, Point world);

}
