#pragma once

#include "Framework/Screen.h"
#include "ModelManager/trade/ShopManager.h"

// Shows a picture about something that the player has just achieved, which the host application can share. The
// ShopManager says which achievement. The shared picture is the member "shotnode". Open this screen with a blurred
// background, because that takes a screenshot, and the picture of a formation is made from it.
class SharePhotoScene : public Screen {
public:
    bool init() override;
    void onEnter() override;
    void keyBackClicked() override; // does the same as the back button

private:
    std::string cardFile() const;
    void showScreenshot();
    void showRank();
    void showPlayer();
    void showDrawnGeneral();
    void showScore();

    void onVutraBtn();
    void onCloseBtn();
    void reopenRanking() const; // reopens the ranking if it was closed for this screen

    SHARE_TYPE m_type = kShareFormation;
};
