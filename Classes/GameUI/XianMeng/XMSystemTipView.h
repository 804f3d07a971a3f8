#pragma once

#include "Framework/Screen.h"

// Says that the player is no longer in a league. Closing it always leads to the home screen, because the screen below
// may belong to the league.
class XMSystemTipView : public Screen {
public:
    bool init() override;
    void refresh() override;
    void goBack() override;
};
