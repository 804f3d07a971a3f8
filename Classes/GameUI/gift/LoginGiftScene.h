#pragma once

#include "GameUI/gift/RewardListScreen.h"

// The rewards for a series of logins, in a window. It leaves the menu that is chosen beneath it alone.
class LoginGiftScene : public RewardListScreen {
public:
    bool init() override;
    void refresh() override;
    void onExit() override;
};
