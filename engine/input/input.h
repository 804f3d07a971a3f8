#pragma once

#include "engine/base/geometry.h"

#include <string_view>

namespace engine {

class Node;

// The player's input, sent by the host or by tests. Both take the same path, so even tests can't tap a node that is
// hidden, covered or disabled. Input takes effect in the next frame, in the order of the calls. Moves of a finger
// within one frame are merged, so that the speed of a flick doesn't depend on how often the screen reports touches.
namespace Input {
void press(Point world, int finger = 0);
void move(Point world, int finger = 0);
void release(Point world, int finger = 0);
void cancel(int finger = 0); // the system takes the touch away
void tap(Point world); // press and release
void tap(Node* node); // taps the middle of the node
void type(std::string_view utf8);
void erase(); // the backspace key
void edit(int turn, std::string_view utf8); // the whole text of the phone's own field, see keys.h
void back();
void tilt(double x, double y, double z); // acceleration in g

void deliver(); // called by the director once a frame
}

}
