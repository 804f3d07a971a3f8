/*
 * Decides what happens when the player leaves a battle, by looking up the battle's type in one
 * table of functions. addBattleExits fills the table, and battleExit hands out an entry, so that
 * callers can run it or add a `tell` to it. Since filling replaces the whole table, it must come
 * before any feature sets its `tell`, or that function is lost. Most entries reopen a view, while
 * others leave the next screen to a manager or request the fight again.
 */
#include "Battle/BattleExits.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/AdventureIds.h"
#include "ModelManager/adventures/LueduoManager.h"
#include "ModelManager/adventures/YouliManager.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/people/FriendManager.h"

#include <map>

using CProto::eBattleType;

namespace {

std::map<eBattleType, BattleExit> battleExits;

// Returns a function that opens a main view and, if given, a popup over it.
std::function<void()> backTo(ViewId view, unsigned popup = 0)
{
    // The values are captured by copy, because the function is stored in the table and runs long
    // after this call has returned.
    return [=] {
        CGame::Instance()->ClosePopupsAndChangeView(kGameScene, view);
        if (popup)
            CGame::Instance()->ShowPopup(popup);
    };
}

void closeResult() // for features whose manager opens the next screen
{
    CGame::Instance()->ClosePopup(kBattleResultView);
}

void leaveDate()
{
    EmotionManager::Instance()->onDateCompleted();
    backTo(kWorldMapView)();
}

void leaveRobbery()
{
    // The view must change first, since that closes all popups. A popup shown earlier would vanish
    // with them.
    backTo(kAdventureView)();
    if (!LueduoManager::Instance()->getGainFrag())
        CGame::Instance()->ShowPopup(kRobberyVictimsView);
}

void stay() { } // for the league trial, whose screen opens when the server replies

void leaveWorldBoss()
{
    backTo(kAdventureView, kBossChallengeView)();
    // The award popup is shown over the boss popup, but only if the result has arrived and
    // contains items.
    if (auto* result = ResultManager::Instance(); result->getHasReceived() && result->getRewardItemsNum() != 0)
        CGame::Instance()->ShowPopup(kBattleAwardItemView);
}

void leaveWandering()
{
    YouliManager::Instance()->select(kWanderingAdventure); // the fight may have begun in the hub of the activities
    backTo(kAdventureView, kWanderingStageView)();
}

void challengeAgain()
{
    PveManager::Instance()->requestPveChallengeAgain();
}

void duelAgain()
{
    auto* friends = FriendManager::Instance();
    friends->sendFriendFight(friends->getShareFriendGuid());
}

}

BattleExit& battleExit(eBattleType type)
{
    // The default is inserted only if the type has no entry yet. The reference stays valid when
    // other types are added, but not when addBattleExits replaces the table.
    return battleExits.try_emplace(type, BattleExit { backTo(kCampaignMapView) }).first->second;
}

void addBattleExits()
{
    using enum eBattleType;
    battleExits = {
        { stage, { .leave = backTo(kCampaignMapView), .again = challengeAgain } },
        { tower, { closeResult } },
        { otherTower, { closeResult } },
        { date, { leaveDate } },
        { arena, { closeResult } },
        { robbery, { leaveRobbery } },
        { adventure, { backTo(kAdventureView) } },
        { otherAdventure, { backTo(kAdventureView) } },
        { activity, { backTo(kActivityView) } },
        { treasureBowl, { backTo(kAdventureView) } },
        { leagueTree, { backTo(kLeagueTreeView) } },
        { friendDuel, { .leave = backTo(kFriendsView), .again = duelAgain } },
        { leagueBoss, { stay } },
        { otherLeagueBoss, { stay } },
        { wandering, { leaveWandering } },
        { worldBoss, { leaveWorldBoss } },
    };
}
