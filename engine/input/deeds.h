#pragma once

#include "engine/base/geometry.h"

#include <string>

namespace engine {

class Node;
class Touch;

// The log tells what the player does, as the steps of a walk. Behind a login they play it again:
//
//     wait 1.26; tap mail_table[1].action_btn
//     wait 0.4; drag 320,610 to 320,240
//     wait 3.1; type "xxxxx"
//
// A finger is told as it lifts, and before anybody acts on that. Nobody's words belong into a log, so each letter is
// crossed out.
namespace Deeds {
void tell(const std::string& step, double began, double ended); // by Clock::steady
void tell(const std::string& step); // of the moment

struct Way { // of a finger
    double landed = 0; // when
    std::string thing = {}; // on which, if that has a name
    float farthest = 0; // from where it landed, in points
    bool isTaken = false; // by a list that is dragged: it taps nothing
    bool presses = false; // a button or a row, wherever it has been
};
void tell(const Touch& touch, const Way& way);

// What a step would call the button or the row that lies there, if `receiver` is that button, or the row's table.
// Empty: nothing with a name of its own that a tap in its middle reaches.
std::string thingAt(Node& receiver, Point place);
}

}
