#pragma once

#include "Framework/Screen.h"
#include "ModelManager/LoginManager.h"

// A screen with a progress bar. Once the bar is full and the opening animation has ended, the title screen follows.
class ResLoadingScene : public Screen, public ResDelegate {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float) override;
    void onProgress(int percent) override;

private:
    void onAnimationCompleted(ZQCCBNode*, const std::string&);

    int m_percent = 0;
    bool m_opening = true; // the opening animation is still playing
};

// A picture that fills the screen while the player waits.
class NetLoadingScene : public Screen {
public:
    bool init() override;
};

// Shows the size of a new version of the application, and the progress of its download.
class UpdateDlgScene : public Screen {
public:
    ~UpdateDlgScene() override;
    bool init() override;
    void update(float) override;

private:
    void onClose();
};
