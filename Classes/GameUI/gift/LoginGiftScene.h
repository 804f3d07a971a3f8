#pragma once

#include "GameUI/gift/RewardListScreen.h"

// A window with the rewards for logging in on several days. Opening it doesn't change which menu is selected on the
// rewards screen.
class LoginGiftScene : public RewardListScreen {
public:
    bool init() override;
    void refresh() override;
    void onExit() override;
};
