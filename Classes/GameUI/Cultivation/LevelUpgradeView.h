#pragma once

#include "Framework/Screen.h"

#include <deque>

// Celebrates the player's new level: its digits drop in, then the features that it has opened or, without any, some
// that are worth a visit. Its buttons work once all has been shown.
class LevelUpgradeView : public Screen {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void keyBackClicked() override;

private:
    using Hidden = std::deque<engine::Ref<ZQCCBNode>>; // in the order in which they appear

    void addDigits();
    void showCaps();
    void addFeatures();
    ZQCCBNode* addHidden(Hidden& row, const char* holder, const char* file, int count, int step);

    void updateAnim2(float);
    void updateAnimMain(float);
    void updateAnimNumber(float);
    void updateAnimFunc(float);
    bool revealNext(Hidden& row); // false: all are shown
    void shake();

    void onClickBtnOK();
    void onClickBtnItem(int feature);

    Hidden m_digits, m_features;
    size_t m_bursts = 0;
    bool m_done = false; // all has been shown
};
