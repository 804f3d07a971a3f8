// Handlers for replies about other players, friends, mails and the chat.

#include "Base/TextIds.h"
#include "Extensions/ZQTextLink.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/people/ChatManager.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/people/MailManager.h"
#include "network/commands/Replies.h"
#include "network/DataPacketCache.h"
#include "network/protocol/ChatMessages.h"
#include "network/protocol/RecallMessages.h"

using namespace CProto;

namespace {

// The player, league and membership are stored before the popup opens, so that it finds the new
// data when it appears. Any result other than 1 leaves the previously viewed player stored and
// shows a tip instead of the popup.
void showOtherPlayer(const ZQCMD_CSC_BASICUSER_INFOSC& reply)
{
    if (reply.result == 1) {
        FriendManager::Instance()->setPlayerDetailData(reply.player, reply.league);
        FriendManager::Instance()->setPlayerDetailHuiyuanInfo(int8_t(reply.membership));
        CGame::Instance()->ShowPopup(kFriendDetailView);
    } else {
        ZQTipManager::Instance()->ShowCenterTip(kTextPlayerNotFound, 3);
    }
    // The menu closes in both cases, whether or not the player was found.
    CGame::Instance()->ClosePopup(kPlayerMenuView);
}

void showOthersFormation(const ZQCMD_CSC_BASICARRAY_INFOSC& reply)
{
    // A failed reply is dropped without a tip, and the formation that was stored before stays in
    // place.
    if (reply.result != 1)
        return;
    FriendManager::Instance()->setPlayerBuzhenData(reply.formation);
    CGame::Instance()->ShowPopup(kFriendFormationView);
}

void presentsCame(const ZQCMD_CSC_FRIEND_PRESENTLISTSC& list)
{
    FriendManager::Instance()->parseFriendPresentList(list);
    // This has to follow the parsing, so that the notices are updated from the new list and not
    // from the one before it.
    NoticeManager::Instance()->updateBarNotice();
}

// A pointer to a member that FriendManager inherits has the type of the base class, here
// FriendRecall. The handler therefore can't be matched to FriendManager by its pointer alone, and
// this helper names the object to call it on. `take` is captured by value, because the handler
// runs long after this function has returned.
template <class Message>
void onRecallReply(void (FriendRecall::*take)(const Message&))
{
    onMessage<Message>([take](const Message& message) { (FriendManager::Instance()->*take)(message); });
}

}

// Each handler is registered without naming a message: the type of its parameter decides which
// reply it gets. Changing that parameter's type therefore also changes the reply that the handler
// is registered for.
void addSocialReplies()
{
    onReply(showOtherPlayer);
    onReply(showOthersFormation);

    onReply(&FriendManager::parseFriendList);
    onResynced([] { FriendManager::Instance()->dropMissing(); });
    onReply(&FriendManager::parseFriendNotice);
    onReply(&FriendManager::parseFriendEventList);
    onReply(&FriendManager::parseFriendNewList);
    onReply(presentsCame);
    onReply(&FriendManager::parseFriendOperation);
    // The lost answers may have nothing to do with friends. The awaited fight is dropped only if
    // the answer to a friend operation is among those still awaited.
    onAnswersLost([] {
        if (DataPacketCache::Instance()->isAwaited(ZQCMD_CSC_FRIEND_OP))
            FriendManager::Instance()->dropAwaitedFight();
    });
    onReply(&FriendManager::parseFriendGetPresent);

    onRecallReply(&FriendManager::parseInviteLeftFriend);
    onRecallReply(&FriendManager::parseGetLeftFriendList);
    onRecallReply(&FriendManager::parseGetLeftFriendBonus);
    onRecallReply(&FriendManager::parseInviteLeftFriendEntrance);

    onReply(&MailManager::parseMailList);
    onReply(&MailManager::parseMailDetail);
    onReply(&MailManager::parseMailSendRes);
    onReply(&MailManager::parseMailDelRes);
    onReply(&MailManager::parseMailAttach);

    onReply(&ChatManager::parseChat);
    onReply(&ChatManager::parseChatList);
    ZQTextLink::setChatLinks(
        [](auto* tapped, auto& link) { return ChatManager::Instance()->ParseChatLink(tapped, link); });
}
