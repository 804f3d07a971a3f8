#pragma once

#include "Framework/Screen.h"
#include "ModelManager/trade/ShopManager.h"

// Shows a picture of what the player has just achieved, and lets the host application share it. The ShopManager knows
// the achievement. If the player shares a formation, the picture is the screenshot that is taken to blur the
// background. So always open this screen with a blurred background.
class SharePhotoScene : public Screen {
public:
    bool init() override;
    void onEnter() override;
    void goBack() override; // if the player came from a ranking popup, opens that popup again

private:
    std::string cardFile() const;
    void showScreenshot();
    void showRank();
    void showPlayer();
    void showDrawnGeneral();
    void showScore();

    void onVutraBtn();

    SHARE_TYPE m_type = kShareFormation;
};
