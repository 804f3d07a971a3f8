#pragma once

#include "engine/base/geometry.h"

namespace engine {

class Node;

void noteTouch(Point place); // remembers the position for `debounceTaps`; called when a finger lands or lifts

// Exists while a button's handlers run. `isNoTap` is true if the finger's release isn't a tap, because it lifted
// outside the button or the system cancelled the touch.
class NoTapScope {
public:
    explicit NoTapScope(bool isNoTap);
    ~NoTapScope();

private:
    bool m_before;
};

// Call this before an action that mustn't happen by mistake. Returns false if a button's handler is running although
// the button wasn't tapped, see `NoTapScope`. Otherwise it cancels all other touches, calls `debounceTaps` for the
// whole scene and returns true.
bool consumeTap();

// For a moment, touches near the last touch can't press `part` or the nodes inside it, so that the second half of a
// double tap has no effect. They can still scroll. Call this for a node that has just appeared, or that does something
// else now: the player hasn't read yet what they would tap.
void debounceTaps(Node& part);

bool isDebounced(const Node& node, Point place); // whether the node now ignores taps at this place

}
