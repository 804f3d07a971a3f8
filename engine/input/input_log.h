#pragma once

#include "engine/base/geometry.h"

#include <string>

namespace engine {

class Node;
class Touch;

// Logs the player's actions as the steps of a walk. Run after a `login`, the steps repeat them:
//
//     wait 1.26; tap mail_table[1].action_btn
//     wait 0.4; drag 320,610 to 320,240
//     wait 3.1; type "xxxxx"
//
// A touch is logged when the finger lifts, before any handler runs. What players write doesn't belong in a log, so each
// letter is replaced by an x.
namespace InputLog {
void tell(const std::string& step, double began, double ended); // by Clock::steady
void tell(const std::string& step); // for a step that takes no time

struct Way { // the path of a finger
    double landed = 0; // when
    std::string thing = {}; // what it landed on, if that has a name
    float farthest = 0; // from where it landed, in points
    bool isTaken = false; // a dragged list has taken the touch, so it taps nothing
    bool presses = false; // lifting the finger presses a button or a row, wherever it has been
};
void tell(const Touch& touch, const Way& way);

// The name by which a step would address the button or the row at this place, if `receiver` is that button, or the
// row's table. Empty unless it has a unique name and a tap in its middle reaches it.
std::string thingAt(Node& receiver, Point place);
}

}
