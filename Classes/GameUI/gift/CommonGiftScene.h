#pragma once

#include "GameUI/gift/RewardListScreen.h"

// The rewards: a row of the menus that the server offers, and below it the list of the chosen one.
class CommonGiftScene : public RewardListScreen {
public:
    using RewardListScreen::init;
    bool init(GiftManager::Type menu); // if this menu isn't offered, opens the first one that is
    void refresh() override;
    void onEnter() override;
    void onExit() override;

private:
    void onMenu(int index);
    void onEventBtn(GiftManager::Type type, int index) override;
    void tellGuideOfRewards(); // always as kRewardsView, whichever view id has opened this
    void tellRunningGuide();
};
