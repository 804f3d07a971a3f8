#pragma once

#include "Framework/Screen.h"
#include "ModelManager/people/ChatManager.h"

// Actions for a player whose name was tapped in the chat or in a mail: view their profile, chat with them, or send a
// friend request. The caller must first make that player the ChatManager's partner.
class ChatPop : public Screen, public ChatPopListener {
public:
    bool init() override;
    void onExit() override;
    void setPopPos(engine::Point nextTo) override; // it stays on the screen

private:
    void onChat();
    void onAdd();
};
