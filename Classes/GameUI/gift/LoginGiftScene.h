#pragma once

#include "GameUI/gift/RewardListScreen.h"

// The rewards for a series of logins, in a window. It doesn't change the menu that is chosen in the screen below.
class LoginGiftScene : public RewardListScreen {
public:
    bool init() override;
    void refresh() override;
    void onExit() override;
};
