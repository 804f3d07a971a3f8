#pragma once

#include "Framework/Screen.h"

// Shows how many players are waiting ahead of this one while the game server is full. A button lets the player leave
// the queue.
class LoginWaittingScene : public Screen {
public:
    ~LoginWaittingScene() override;
    bool init() override;
    void onEnter() override;

private:
    void showPlace();
    void updatePlace();

    engine::WeakRef<ModalDialog> m_place; // the dialog with the number of players
};
