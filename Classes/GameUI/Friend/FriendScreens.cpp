// The player's friends, and what can be seen of any other player.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/Friend/FriendDetailScene.h"
#include "GameUI/Friend/FriendListScene.h"

void addFriendScreens()
{
    ViewRegistry::add<FriendListScene>(kFriendsView);
    ViewRegistry::add<FriendDetailScene>(kFriendDetailView);
}
