#pragma once

#include "Framework/Screen.h"

// The server's word that the player is in no league any more. Every way out of it leads to the home screen, since what
// lies below may be one of the league's screens.
class XMSystemTipView : public Screen {
public:
    bool init() override;
    void refresh() override;
    void keyBackClicked() override;
};
