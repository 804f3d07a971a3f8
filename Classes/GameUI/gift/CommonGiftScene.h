#pragma once

#include "GameUI/gift/RewardListScreen.h"

// The rewards screen. It shows a row of menus, which the server offers, and below it the list of the selected menu.
class CommonGiftScene : public RewardListScreen {
public:
    using RewardListScreen::init;
    bool init(GiftManager::Type menu); // if the server doesn't offer `menu`, opens the first one that it offers
    void refresh() override;
    void onEnter() override;
    void onExit() override;

private:
    void onMenu(int index);
    void onEventBtn(GiftManager::Type type, int index) override;
    // Tells the guide that kRewardsView is open. This screen also has other view ids, which the guide doesn't know.
    void tellGuideOfRewards();
    void tellRunningGuide();
};
