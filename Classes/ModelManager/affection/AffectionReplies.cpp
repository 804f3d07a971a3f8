// Handlers for the server's messages about the generals' affection for the player, and about the world map on which
// generals live. The reply to buying a gift needs no handler, since the gift arrives with the next sync.

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/affection/WorldMapManager.h"
#include "network/commands/Replies.h"
#include "network/protocol/AffectionMessages.h"
#include "network/protocol/AffectionSyncMessages.h"
#include "network/protocol/ScenarioMessages.h"

using namespace CProto;

namespace {

void dropPickedUp(const ZQCMD_CSC_GET_DROPSC& reply)
{
    if (reply.result == 1)
        withView<PlaceView>(kAffectionPlaceView, [&](auto& place) { place.removeDrop(reply.drop); });
}

void friendsDropPickedUp(const ZQCMD_CSC_GET_FRIEND_DROPSC& reply)
{
    if (reply.result != 1)
        return;
    withView<PlaceView>(kAffectionPlaceView, [&](auto& place) {
        place.removeFriendDrop(reply.drop);
        place.showFriendDropFetchTip(reply.friend_guid, reply.message);
    });
}

}

void addAffectionReplies()
{
    onReply(&WorldMapManager::parseSenarioSyn_dynamic);
    onReply(dropPickedUp);
    onReply(friendsDropPickedUp);

    onReply(&EmotionManager::parseZQCMD_EMOTION_SYNC);
    onReply(&EmotionManager::parseZQCMD_GENERAL_PRESENT);
    onReply(&EmotionManager::parseZQCMD_GENERAL_AMIRE_LVEL_UP_GIFT);
    onReply(&EmotionManager::parseZQCMD_CSC_CHAT_STORY_CHECK);
    onReply(&EmotionManager::parseZQCMD_CHAT_STORY);
    onReply(&EmotionManager::parseZQCMD_ASK_DATE);
    onReply(&EmotionManager::parseZQCMD_CSC_DATE_ENTER);
    onReply(&EmotionManager::parseZQCMD_CSC_GENERAL_GAME_BEGIN);
    onReply(&EmotionManager::parseZQCMD_CSC_GENERAL_GAME_END);
}
