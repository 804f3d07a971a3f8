#pragma once

#include "Framework/Screen.h"

// Tells how many players are ahead while the game server is full. Its dialog also leads out of the queue.
class LoginWaittingScene : public Screen {
public:
    ~LoginWaittingScene() override;
    bool init() override;
    void onEnter() override;
    void onExit() override;
};
