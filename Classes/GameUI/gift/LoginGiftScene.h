#pragma once

#include "GameUI/gift/RewardListScreen.h"

// The rewards for logging in on several days, in a window. The selection on the rewards screen below doesn't change.
class LoginGiftScene : public RewardListScreen {
public:
    bool init() override;
    void refresh() override;
    void onExit() override;
};
