#pragma once

#include "engine/base/geometry.h"

namespace engine {

void noteTouch(Point place); // called when a finger lands or lifts, before any handler runs

// Exists while a button's handlers run. `isNoTap` is true if the finger's release isn't a tap, because it lifted
// outside the button or the system cancelled the touch.
class NoTapScope {
public:
    explicit NoTapScope(bool isNoTap);
    ~NoTapScope();

private:
    bool m_before;
};

// To be called before an action that mustn't happen by mistake. Returns false if the finger's release isn't a tap.
// Otherwise it cancels all other touches, calls `debounceTaps` and returns true.
bool consumeTap();

// Ignores taps near the last touch for a moment, so that the second half of a double tap has no effect. Also called
// when something opens, closes or changes, since the player hasn't read yet what they would tap.
void debounceTaps();

}
