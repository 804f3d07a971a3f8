/*
 * Fills protocol messages by hand and passes them straight to the managers that keep the data, so
 * a caller needs neither a server nor a wait. The managers are singletons: what a call leaves in
 * them is seen by all code that runs afterwards, until the data is released.
 */
#pragma once

#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/people/ChatManager.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/people/MailManager.h"
#include "network/protocol/ChatMessages.h"
#include "network/protocol/LeagueManagementMessages.h"
#include "network/protocol/RecallMessages.h"

// Each function simulates the smallest message from the server that makes the game light a badge or show an icon. A
// logout clears the data.
namespace news {

constexpr uint64_t kSomebody = 9'000'001;

inline void mail()
{
    CProto::ZQCMD_CSC_MAIL_LISTSC list;
    list.system_mails.setsize(1);
    list.system_mails[0].base = { .mailid = 1, .isnew = 1 };
    MailManager::Instance()->parseMailList(list);
}

inline void privateMessage()
{
    CProto::stChatMsg message;
    message.chattype = CProto::eChatPrivate;
    message.sender.guid = kSomebody;
    ChatManager::Instance()->addChat(message);
}

inline void friendRequest()
{
    CProto::ZQCMD_CSC_FRIEND_NEWSC list;
    list.players.setsize(1);
    list.players[0].guid = kSomebody;
    FriendManager::Instance()->parseFriendNewList(list);
}

inline void recallOpens()
{
    CProto::ZQCMD_CSC_INVITE_LEFT_FRIEND_ENTRANCESC message;
    message.open = 1;
    FriendManager::Instance()->parseInviteLeftFriendEntrance(message);
}

inline void recallBonus()
{
    CProto::ZQCMD_CSC_GET_LEFT_FRIEND_BONUSSC reply;
    reply.result = reply.choice.selectable = 1;
    FriendManager::Instance()->parseGetLeftFriendBonus(reply);
}

inline void inLeague(std::initializer_list<uint8_t> redPoints)
{
    CProto::ZQCMD_CSC_LEAGUE_ATTR_SYNCSC message;
    // Marks which fields the message carries, one bit for each. The bit goes into the second byte,
    // so the field's number has to be from 8 to 15: number 10, for example, would give 1 << 2 = 4.
    message.present = { 0, 1 << (message.redPoints - 8) };
    message.red_points = redPoints;
    XianMengDPManager::Instance()->parseXianmengAttSync(message);
}

}
