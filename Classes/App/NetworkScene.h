#pragma once

#include "engine/node/node.h"

// Lets the player reconnect or leave after the connection was lost. While it tries to reconnect, it's a node of the
// current scene. A change of the scene restarts the attempts, and the title screen ends them.
class NetworkScene : public engine::Node {
public:
    static NetworkScene* Instance();

    void ShowErrorDialog();
    // Tries to reconnect up to three times, while the waiting layer is shown. If all attempts fail, shows the error
    // dialog again if the player is already in the game, and otherwise logs out. If an attempt succeeds, the player
    // still has to wait until the server has sent everything that the player has missed.
    void ShowReConnect();
    void Close(); // ends the attempts to reconnect

    void onExit() override;

private:
    void DoNetReconnect();
    void DoReturnLogin();
    void UpdateReconnect(float);
    void connected();
    void failed();

    int m_failures = 0;
};
