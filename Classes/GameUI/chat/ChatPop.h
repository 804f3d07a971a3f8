#pragma once

#include "Framework/Screen.h"
#include "ModelManager/people/ChatManager.h"

// A menu for a player whose name was tapped in the chat or in a mail. It offers to view their profile, chat with them,
// or send a friend request. Before it opens, the caller must set the player as the ChatManager's partner.
class ChatPop : public Screen, public ChatPopListener {
public:
    bool init() override;
    void onExit() override;
    void setPopPos(engine::Point nextTo) override; // puts the menu beside this point, but keeps it on the screen

private:
    void onChat();
    void onAdd();
};
