#pragma once

#include "Framework/TabStrip.h"
#include "GameUI/gift/RewardListScreen.h"

// The rewards screen. It shows a row of menus, which the server offers, and below it the list of the selected menu.
class CommonGiftScene : public RewardListScreen, public TabbedScreen {
public:
    using RewardListScreen::init;
    // Opens `menu`. If the server doesn't offer that menu, opens the first menu that the server offers.
    bool init(GiftManager::Type menu);
    void refresh() override;
    void onEnter() override;
    void onExit() override;
    void openTab(int menu) override; // does nothing if the server doesn't offer the menu

private:
    void onMenu(int index);
    void onEventBtn(GiftManager::Type type, int index) override;
    // Tells the guide that kRewardsView is open. This screen also has other view ids, which the guide doesn't know.
    void tellGuideOfRewards();
    void tellRunningGuide();
};
