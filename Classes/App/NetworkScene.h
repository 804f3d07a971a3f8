#pragma once

#include "engine/node/node.h"

// What the player sees of a lost connection: the choice to connect again or to leave, and the attempts. While these run
// it's a node of the current scene. With another scene they begin anew; the title screen ends them.
class NetworkScene : public engine::Node {
public:
    static NetworkScene* Instance();

    void ShowErrorDialog();
    // Tries three times, behind the waiting layer. Then who is still in the game is asked again, others are logged out.
    // Who is back in the game waits for the first answer, for before it the server tells him what he has missed.
    void ShowReConnect();
    void Close(); // no more attempts

    void onExit() override;

private:
    void DoNetReconnect();
    void DoReturnLogin();
    void UpdateReconnect(float);
    void connected();
    void failed();

    int m_failures = 0;
};
