#pragma once

#include "Framework/Screen.h"
#include "ModelManager/LoginManager.h"

// Fills a bar while its opening plays, then opens the title screen.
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

// The picture for a long wait, and nothing else. It has no view id.
class NetLoadingScene : public Screen {
public:
    bool init() override;
};

// A newer version of the application: how large it is, and how far its download has come.
class UpdateDlgScene : public Screen {
public:
    ~UpdateDlgScene() override;
    bool init() override;
    void update(float) override;

private:
    void onClose();
};
