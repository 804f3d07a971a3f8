#pragma once

#include "Framework/Screen.h"
#include "ModelManager/people/ChatManager.h"

// What can be done about the player whose name was tapped, in the chat or in a mail: look at him, talk to him, ask him
// to be a friend. Whoever opens it has made him the ChatManager's partner.
class ChatPop : public Screen, public ChatPopListener {
public:
    bool init() override;
    void onExit() override;
    void setPopPos(engine::Point nextTo) override; // it stays on the screen

private:
    void onChat();
    void onAdd();
};
