// Registers the screens about friends and other players.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/Friend/FriendBattleArrayView.h"
#include "GameUI/Friend/FriendDetailScene.h"
#include "GameUI/Friend/FriendListScene.h"
#include "GameUI/Friend/FriendYuanhuView.h"

// Tells ViewRegistry which class belongs to each view id, so that other code can open these
// screens by id without knowing their classes.
void addFriendScreens()
{
    ViewRegistry::add<FriendListScene>(kFriendsView);
    ViewRegistry::add<FriendDetailScene>(kFriendDetailView);
    ViewRegistry::add<FriendBattleArrayView>(kFriendFormationView);
    ViewRegistry::add<FriendYuanhuView>(kFriendAssistView);
}
