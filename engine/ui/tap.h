#pragma once

namespace engine {

class Node;
class Touch;

// Logs what was tapped, as a walk's step: "tap mail_table[2].action_btn". What has no name is told by its place.
void logTap(Node& tapped, const Touch* touch);

}
