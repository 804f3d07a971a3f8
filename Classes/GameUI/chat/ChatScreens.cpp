// Registers the chat, and the menu that opens when a player's name is tapped.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/chat/ChatPop.h"
#include "GameUI/chat/ChatView.h"

void addChatScreens()
{
    ViewRegistry::add<ChatView>(kChatView);
    ViewRegistry::add<ChatPop>(kPlayerMenuView);
}
