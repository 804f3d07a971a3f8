#pragma once

#include "engine/base/geometry.h"

namespace engine {

void noteTouch(Point place); // called when a finger lands or lifts, before any handler runs

// Alive while a button's handlers run for a release that is no tap: the finger lifted outside the button, or the system
// took the touch away.
class NoTapScope {
public:
    explicit NoTapScope(bool isSo);
    ~NoTapScope();

private:
    bool m_before;
};

// To be called before an action that mustn't happen by mistake. False during such a release, which is no tap. Otherwise
// it uses up the tap, cancels all other touches, and calls `debounceTaps`.
bool consumeTap();

// For a moment, touches near the last one press nothing, so that the second half of a double tap has no effect, however
// quick the response to the first is. Also called when something opens, closes or changes: the player hasn't read yet
// what they would tap.
void debounceTaps();

}
