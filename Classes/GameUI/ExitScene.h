#pragma once

#include "Framework/Screen.h"

// Asks whether to quit the game. It opens when the player presses the back key and there is no screen to go back to.
class ExitScene : public Screen {
public:
    static ExitScene* create() { return engine::make<ExitScene>(); }
    bool init() override;
    void keyBackClicked() override;

private:
    void onCancelButton();
};
