#pragma once

#include "Framework/Screen.h"

// Stands behind the opening video, which the host plays, and shows a hint until it begins.
class CGView : public Screen {
public:
    ~CGView() override;
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float) override;
    void appPaused() override;
    void appResumed() override;
    bool ccTouchBegan(engine::Touch*) override { return true; }

private:
    int m_framesLeft = -1; // until the video starts
};
