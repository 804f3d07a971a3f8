#pragma once

#include "engine/base/geometry.h"
#include "engine/base/object.h"

namespace engine {

// One finger from its landing to its leaving. World space.
class Touch : public Object {
public:
    Touch(int id, Point location)
        : m_id(id)
        , m_start(location)
        , m_previous(location)
        , m_location(location)
    {
    }
    int getID() const { return m_id; }
    Point getLocation() const { return m_location; }
    Point getPreviousLocation() const { return m_previous; }
    Point getStartLocation() const { return m_start; }
    Point getDelta() const { return m_location - m_previous; }
    void moveTo(Point location)
    {
        m_previous = m_location;
        m_location = location;
    }

private:
    int m_id;
    Point m_start, m_previous, m_location;
};

class TouchReceiver {
public:
    virtual ~TouchReceiver() = default;
    virtual Node* touchNode() = 0; // where it stands: decides the order, and what is hidden is not asked

    virtual bool ccTouchBegan(Touch* touch) = 0; // true claims the touch
    virtual void ccTouchMoved(Touch* touch) = 0;
    virtual void ccTouchEnded(Touch* touch) = 0;
    virtual void ccTouchCancelled(Touch* touch) = 0; // the system takes the touch away
};

// Lower priority first; at equal priority the node drawn in front is asked first. A swallowing claimant hides the touch
// from all later receivers. Not asked: who is hidden or below a hidden ancestor, and who is inside a scroll view when
// the touch lies outside that view.
class TouchDispatcher {
public:
    static TouchDispatcher& get();

    void add(TouchReceiver* receiver, int priority, bool swallows); // repeated calls change the values
    void remove(TouchReceiver* receiver);
    void setPriority(TouchReceiver* receiver, int priority);

    // From the host through the director. Points in world space; ids tell fingers apart.
    void began(int id, Point location);
    void moved(int id, Point location);
    void ended(int id, Point location);
    void cancelled(int id);
    void cancelAll();

private:
    TouchDispatcher();
    struct State;
    State* m_state; // never destroyed: nodes leave the stage at process exit, too
};

}
