#pragma once

#include "Framework/Screen.h"

// Asks whether to leave the game. The scene shows it when the back key has nowhere else to go.
class ExitScene : public Screen {
public:
    static ExitScene* create() { return engine::make<ExitScene>(); }
    bool init() override;
    void keyBackClicked() override;

private:
    void onCancelButton();
};
