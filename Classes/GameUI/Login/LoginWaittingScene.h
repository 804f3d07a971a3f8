#pragma once

#include "Framework/Screen.h"

// Shows how many players are ahead while the game server is full. Its dialog also lets the player leave the queue.
class LoginWaittingScene : public Screen {
public:
    ~LoginWaittingScene() override;
    bool init() override;
    void onEnter() override;
    void onExit() override;
};
