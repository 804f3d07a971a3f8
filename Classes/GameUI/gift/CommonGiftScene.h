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
    void tellGuideOfRewards(); // names kRewardsView to the guide, even if this screen has another view id
    void tellRunningGuide();
};
