#pragma once

#include "engine/base/geometry.h"

#include <string>

namespace engine {

class Node;
class Touch;

// Logs the player's actions as steps of a walk, a script that plays the game. A walk that runs these steps after a
// `login` repeats the actions:
//
//     wait 1.26; tap mail_table[1].action_btn
//     wait 0.4; drag 320,610 to 320,240
//     wait 3.1; type "xxxxx"
//
// A touch is logged when the finger lifts, before any handler runs. What players write doesn't belong in a log, so each
// letter is replaced by an x.
namespace InputLog {
void tell(const std::string& step, double began, double ended); // times are from Clock::steady
void tell(const std::string& step); // for a step that takes no time

struct TouchPath { // the path of a finger
    double landed = 0; // time when it landed
    std::string thing = {}; // name of the node on which it landed, if that has one
    float farthest = 0; // greatest distance from where it landed, in points
    bool isTaken = false; // a list that scrolls has taken the touch, so lifting the finger taps nothing
    // Whether lifting the finger presses a button or a row. That counts as a tap, even if the finger has moved far.
    bool presses = false;
};
void tell(const Touch& touch, const TouchPath& way);

// Returns the name that a step can use for the button or row at this position. `receiver` is the button, or the table
// that contains the row. The result is empty if there's no unique name, or if a tap in the middle of the button or row
// wouldn't reach it.
std::string thingAt(Node& receiver, Point place);
}

}
