#pragma once

// What the player sees of a lost connection: the choice to connect again or to leave, and the attempts.
class NetworkScene {
public:
    static NetworkScene* Instance();

    void ShowErrorDialog();
    void ShowReConnect();
};
