#pragma once

#include "Framework/Screen.h"

// Announces the result of a draw. A lantern rises. It flares up once if the best card is epic and twice if it's
// legendary. Then the result opens above this screen.
class DrawCardWowView : public Screen {
public:
    bool init() override;
    void onForGround() override;
    void keyBackClicked() override { } // does nothing, because the player has paid to see this

private:
    void playSoundAt(float seconds, const char* sound);
    void startCallback();

    bool m_over = false;
};
