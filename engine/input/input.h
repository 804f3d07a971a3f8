#pragma once

#include "engine/base/geometry.h"

#include <string_view>

namespace engine {

class Node;

// What a person does, for the host and for tests. All of it enters through the same door as a finger on the glass, so
// what is hidden, covered or disabled can't be tapped. It takes effect in the next frame, in this order. Moves of a
// finger within one frame count as one: a flick is as fast on a glass that reports often.
namespace Input {
void press(Point world, int finger = 0);
void move(Point world, int finger = 0);
void release(Point world, int finger = 0);
void cancel(int finger = 0); // the system takes the touch away
void tap(Point world); // press and release
void tap(Node* node); // in its middle
void type(std::string_view utf8);
void erase(); // the backspace key
void edit(int turn, std::string_view utf8); // all that the phone's own field holds, see keys.h
void back();
void tilt(double x, double y, double z); // in g

void deliver(); // the director, once a frame
}

}
