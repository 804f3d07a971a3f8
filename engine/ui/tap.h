#pragma once

namespace engine {

// Lives while the handlers of a button run that was let go: beside it, or since the system took the touch away.
class LettingGo {
public:
    explicit LettingGo(bool isSo);
    ~LettingGo();

private:
    bool m_before;
};

// For what costs something. False: nobody has tapped for it, a button was let go. Else the tap is used up: other
// fingers lose what they press, and for half a second a new touch reaches nobody. So neither a second finger nor the
// other half of a double tap pays again, however quick the answer is, and nobody agrees to a question that he hasn't
// seen yet.
bool useUpTap();

}
