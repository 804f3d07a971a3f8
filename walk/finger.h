#pragma once

#include "engine/base/geometry.h"
#include "engine/node/node.h"

#include <string>

namespace walk {

class Thing;
class Walk;

// Why a finger at that place wouldn't reach the node, as far as can be told without trying; empty: it should.
std::string obstacleTo(engine::Node& node, engine::Point place);
std::string ownObstacleTo(engine::Node& node, engine::Point place); // quicker: without what may cover it

// The one finger of a walk. Each of its deeds takes frames, and goes through the same door as one on the glass.
class Finger {
public:
    explicit Finger(Walk& walk)
        : m_walk(walk)
    {
    }

    void press(const Thing& thing); // as soon as it can be reached
    void press(engine::Point place);
    void moveTo(engine::Point place, int frames);
    void dragTo(engine::Point place); // comes to rest there, so that nothing is flicked
    void release(); // on what was pressed, though that may have moved meanwhile

    bool isDown() const { return m_down; }
    engine::Point place() const { return m_place; }

private:
    std::string tryToPress(const Thing& thing);
    std::string tryToPress(engine::Node& node, engine::Point place);

    Walk& m_walk;
    engine::Point m_place;
    engine::WeakRef<engine::Node> m_pressed;
    engine::Point m_grip; // in its space
    bool m_down = false;
};

}
