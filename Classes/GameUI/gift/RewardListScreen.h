#pragma once

#include "Framework/Screen.h"
#include "ModelManager/trade/GiftManager.h"

// A screen with one menu's rewards in its list "thetable", and the menu's two texts in "des1" and "des2" above. While
// it's in front, it's notified of the results of claims.
class RewardListScreen : public Screen, public GiftDelegate {
public:
    void onEnter() override;
    void onExit() override;
    void onForGround() override;

    void onFetchResult(int result) override;

protected:
    // `textsMeet`: where the first text ends when there's a second.
    bool loadRewardScene(const std::string& path, engine::Point textsMeet);
    // The same menu as before keeps its place; another one opens at the first row that isn't claimed.
    void showRewards(GiftManager::Type type);
    virtual void onEventBtn(GiftManager::Type type, int index);

private:
    void showTexts(const GiftManager::Texts& texts);
    void scrollToUnclaimed();

    std::optional<GiftManager::Type> m_shown;
    std::vector<ZQRewardItemInfo> m_rows;
    engine::Point m_textsMeet;
};
