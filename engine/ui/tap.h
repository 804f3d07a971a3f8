#pragma once

#include "engine/base/geometry.h"

namespace engine {

class Node;

// Called when a finger lands or lifts, since the functions below depend on where and when the player taps.
void noteTouch(Point place);

// Whether the last touch was less than a second ago. Otherwise, the player has been waiting for what appears now, and
// may tap it at once.
bool isTappingOn();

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
// the button wasn't tapped, see `NoTapScope`. Otherwise it returns true, cancels all other touches, and debounces
// touches near this one for 0.4 seconds.
bool consumeTap();

// For a moment, touches near the last touch can't press `part` or the nodes inside it, so that the second half of a
// double tap has no effect. If the player goes on tapping at the same place, the moment lasts up to a second. Touches
// can still scroll. Call this for a node that has just been created, or that does something else now: the player hasn't
// read yet what they would tap.
void debounceTaps(Node& part);

// The same for a button that has become visible while the player is tapping on. Only touches at the place of the last
// touch are ignored, since the player may already know what is next to it. The touch dispatcher calls this for all
// buttons.
void debounceShown(Node& button);

// For a second, touches anywhere can't press `part` or the nodes inside it. Call this for buttons that appear by
// themselves, where the player may still be tapping for another reason.
void holdTaps(Node& part);

bool isDebounced(const Node& node, Point place); // whether the node now ignores taps at this place

}
