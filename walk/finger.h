#pragma once

#include "engine/base/geometry.h"
#include "engine/node/node.h"

#include <string>

namespace walk {

class Selector;
class Walk;

// Returns why a touch at that place wouldn't reach the node, or an empty string if nothing seems to prevent it. Only a
// real touch can tell for certain.
std::string obstacleTo(engine::Node& node, engine::Point place);
// A faster version of obstacleTo(), which doesn't check whether another node covers this one.
std::string ownObstacleTo(engine::Node& node, engine::Point place);

// Simulates one finger on the touch screen. Its actions take several frames, and use the same functions as touches on a
// phone.
class Finger {
public:
    explicit Finger(Walk& walk)
        : m_walk(walk)
    {
    }

    void press(const Selector& thing); // waits until a touch can press the thing
    void press(engine::Point place); // presses at once, even if the game still ignores touches after the last tap
    void moveTo(engine::Point place, int frames);
    void dragTo(engine::Point place); // rests at the end, so that a list doesn't keep scrolling
    void release(); // lifts the finger; if the pressed control has moved meanwhile, the finger follows it first

    bool isDown() const { return m_down; }
    engine::Point place() const { return m_place; }

private:
    std::string tryToPress(const Selector& thing);
    std::string tryToPress(engine::Node& node, engine::Point place);

    Walk& m_walk;
    engine::Point m_place;
    engine::WeakRef<engine::Node> m_pressed;
    engine::Point m_grip; // the touched point, in the coordinates of the pressed node
    bool m_down = false;
};

}
