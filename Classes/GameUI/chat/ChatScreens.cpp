// The chat, and the popup at a name in it.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/chat/ChatPop.h"
#include "GameUI/chat/ChatView.h"

void addChatScreens()
{
    ViewRegistry::add<ChatView>(kChatView);
    ViewRegistry::add<ChatPop>(kPlayerMenuView);
}
