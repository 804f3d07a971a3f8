#pragma once

#include "Framework/Screen.h"

#include <deque>

// Celebrates the player's new level. The digits of the level drop in one by one, then the features that are now
// unlocked appear. If there are none, the screen suggests other features. The buttons work once everything is visible.
class LevelUpgradeView : public Screen {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void keyBackClicked() override;

private:
    using Hidden = std::deque<engine::Ref<ZQCCBNode>>; // nodes that are still hidden, in the order in which they appear

    void addDigits();
    void showCaps();
    void addFeatures();
    ZQCCBNode* addHidden(Hidden& row, const char* holder, const char* file, int count, int step);

    void updateAnim2(float);
    void updateAnimMain(float);
    void updateAnimNumber(float);
    void updateAnimFunc(float);
    bool revealNext(Hidden& row); // returns false if all nodes of the row are visible already
    void shake();

    void onClickBtnOK();
    void onClickBtnItem(int feature);

    Hidden m_digits, m_features;
    size_t m_bursts = 0;
    bool m_done = false; // everything is visible
};
