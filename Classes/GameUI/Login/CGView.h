#pragma once

#include "Framework/Screen.h"

// The screen behind the opening video, which the host application plays. Until the video begins, it shows a hint.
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
    int m_framesLeft = -1; // frames until the video starts
};
