#pragma once

#include "Framework/Screen.h"

// The moment before a draw's result: a lantern rises, and flares up once more for each class beyond rare that the best
// card has. The result then opens above it.
class DrawCardWowView : public Screen {
public:
    bool init() override;
    void onForGround() override;
    void keyBackClicked() override { } // the player has paid to see this

private:
    void playSoundAt(float seconds, const char* sound);
    void startCallback();

    bool m_over = false;
};
