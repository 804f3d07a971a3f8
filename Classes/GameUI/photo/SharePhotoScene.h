#pragma once

#include "Framework/Screen.h"
#include "ModelManager/trade/ShopManager.h"

// A card about something that the player has just achieved, which the ShopManager names. Its member "shotnode" becomes
// the picture that the host shares. Open it with a blurred background: a formation's card is that screenshot.
class SharePhotoScene : public Screen {
public:
    bool init() override;
    void onEnter() override;
    void keyBackClicked() override; // as the back button

private:
    std::string cardFile() const;
    void showScreenshot();
    void showRank();
    void showPlayer();
    void showDrawnGeneral();
    void showScore();

    void onVutraBtn();
    void onCloseBtn();
    void reopenRanking() const; // the one that closed for this card, if any

    SHARE_TYPE m_type = kShareFormation;
};
