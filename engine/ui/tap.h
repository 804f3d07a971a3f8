#pragma once

#include "engine/base/geometry.h"

namespace engine {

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
// the button wasn't tapped, see `NoTapScope`. Otherwise it cancels all other touches, calls `debounceTaps` and returns
// true.
bool consumeTap();

// Ignores taps near the last touch for a moment, so that the second half of a double tap has no effect. Also called
// when something opens, closes or changes, since the player hasn't read yet what they would tap.
void debounceTaps();

}
