#pragma once

#include "Framework/Screen.h"

// The server's notice that the player is no longer in a league. Closing it always leads to the home screen, since the
// screen below may be one of the league's.
class XMSystemTipView : public Screen {
public:
    bool init() override;
    void refresh() override;
    void keyBackClicked() override;
};
