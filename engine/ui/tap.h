#pragma once

#include "engine/base/geometry.h"

namespace engine {

void noteTouch(Point place); // where a finger lands or lifts, before anybody acts on that

// Lives while the handlers of a button run that was let go: beside it, or since the system took the touch away.
class LettingGo {
public:
    explicit LettingGo(bool isSo);
    ~LettingGo();

private:
    bool m_before;
};

// For what mustn't happen by mistake. False: nobody has tapped for it, a button was let go. Else the tap is used up, as
// is what other fingers press, and its finger rests.
bool useUpTap();

// The other half of a double tap does nothing, however quick the answer to the first one is. Touches elsewhere aren't
// kept from anything. Also for what opens, closes or changes: nobody has read yet what lies under his finger.
void restFinger();

}
