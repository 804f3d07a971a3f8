#pragma once

#include "engine/node/node.h"

// What the player sees of a lost connection: the choice to reconnect or to leave, and the attempts. While attempts run,
// this is a node of the current scene. Another scene restarts them; the title screen ends them.
class NetworkScene : public engine::Node {
public:
    static NetworkScene* Instance();

    void ShowErrorDialog();
    // Tries three times, behind the waiting layer. If all fail, a player who is still in the game is asked again;
    // others are logged out. After reconnecting, the player waits for the first reply: before it, the server sends what
    // they have missed.
    void ShowReConnect();
    void Close(); // ends the attempts

    void onExit() override;

private:
    void DoNetReconnect();
    void DoReturnLogin();
    void UpdateReconnect(float);
    void connected();
    void failed();

    int m_failures = 0;
};
