#pragma once

#include "engine/base/geometry.h"
#include "engine/node/node.h"

#include <string>

namespace walk {

class Selector;
class Walk;

// Why a touch at that place wouldn't reach the node, as far as that can be known without trying; empty: it should.
std::string obstacleTo(engine::Node& node, engine::Point place);
std::string ownObstacleTo(engine::Node& node, engine::Point place); // quicker: ignores what may cover it

// The one finger of a walk. Its actions take frames, and go through the same functions as touches on a phone.
class Finger {
public:
    explicit Finger(Walk& walk)
        : m_walk(walk)
    {
    }

    void press(const Selector& thing); // as soon as it can be reached
    void press(engine::Point place);
    void moveTo(engine::Point place, int frames);
    void dragTo(engine::Point place); // comes to rest there, so that nothing is flicked
    void release(); // on the pressed thing, even if that has moved meanwhile

    bool isDown() const { return m_down; }
    engine::Point place() const { return m_place; }

private:
    std::string tryToPress(const Selector& thing);
    std::string tryToPress(engine::Node& node, engine::Point place);

    Walk& m_walk;
    engine::Point m_place;
    engine::WeakRef<engine::Node> m_pressed;
    engine::Point m_grip; // where it was pressed, in its own space
    bool m_down = false;
};

}
