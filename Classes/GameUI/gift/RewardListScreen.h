#pragma once

#include "Framework/Screen.h"
#include "ModelManager/trade/GiftManager.h"

// A screen that lists a menu's rewards in its member "thetable", with the menu's two texts above it in "des1" and
// "des2". While it's on top, it handles the server's replies to claims.
class RewardListScreen : public Screen, public GiftDelegate {
public:
    void onEnter() override;
    void onExit() override;
    void onForGround() override;

    void onFetchResult(int result) override;

protected:
    // If the menu has two texts, they are shown side by side. The first text ends at the point `textsMeet`, and the
    // second one begins there.
    bool loadRewardScene(const std::string& path, engine::Point textsMeet);
    // Keeps the scroll position if the same menu was visible before. Otherwise scrolls to the first unclaimed row.
    void showRewards(GiftManager::Type type);
    virtual void onEventBtn(GiftManager::Type type, int index);

private:
    void showTexts(const GiftManager::Texts& texts);
    void scrollToUnclaimed();

    std::optional<GiftManager::Type> m_shown;
    std::vector<ZQRewardItemInfo> m_rows;
    engine::Point m_textsMeet;
};
