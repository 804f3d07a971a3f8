// Requests about other players, friends, mails and the chat.

#include "ModelManager/people/SocialRequests.h"

#include "Base/ZQStringTool.h"
#include "engine/base/log.h"
#include "ModelManager/people/ChatManager.h"
#include "ModelManager/UserManager.h"
#include "network/commands/Request.h"
#include "network/protocol/ChatMessages.h"
#include "network/protocol/MailMessages.h"
#include "network/protocol/PlayerSummaryMessages.h"
#include "network/protocol/RecallMessages.h"

using namespace CProto;

#include "network/commands/defined.def"

#include "ModelManager/people/SocialRequests.def"

void DataPacketFactory::SendFriendOperation(eFriendOperation operation, uint64_t player)
{
    engine::log("CreateFriendOperation[opType=%d]", int(operation));
    // Removing and ignoring a player count as lasting operations, and `pay` is told so by its last
    // argument. For the other operations it gets false.
    const bool isForGood = operation == eFriendOperation::remove || operation == eFriendOperation::ignore;
    pay<ZQCMD_CSC_FRIEND_OPCS>(
        [&](auto& body) {
            body.opType = operation;
            body.guid = player;
        },
        isForGood);
}

void DataPacketFactory::SendMailSend(int type, uint64_t receiver, const std::string& title, const std::string& content)
{
    request<ZQCMD_CSC_MAIL_SENDCS>([&](auto& body) {
        // The type is narrowed to 16 bits, so it must lie between 0 and 65535. For example, 65537
        // would be sent as 1.
        body.mailtype = uint16_t(type);
        body.receiver = receiver;
        body.title = title;
        body.content = content;
    });
}

// One request serves two cases. With `allRead`, the type selects the mails, `mail` is ignored and
// no id is filled in. Otherwise the list holds exactly the one id in `mail`.
void DataPacketFactory::SendMailDelete(bool allRead, uint64_t mail, int type)
{
    pay<ZQCMD_CSC_MAIL_DELETECS>([&](auto& body) {
        body.mailtype = eMailType(type);
        body.all_read = allRead;
        if (!allRead)
            body.mailids = { mail };
    });
}

// The receiver isn't a parameter but comes from ChatManager, whatever the channel is. The player
// to talk to must therefore be set there before this is called.
void DataPacketFactory::SendChat(const std::string& text, int channel, uint32_t lastSeq)
{
    auto fill = [&](auto& body) {
        auto& message = body.message;
        message.chattype = uint16_t(channel);
        message.seq = lastSeq;
        // The limit of 255 counts bytes, not characters: 100 Chinese characters of three bytes
        // each in UTF-8 make 300 bytes, so such a text is cut.
        message.content = ZQStringTool::cutToBytes(text, UINT8_MAX); // the text's length is sent as a single byte
        message.sender.guid = UserManager::Instance()->getGuid();
        message.receiver.guid = ChatManager::Instance()->getPlyGuid();
    };
    request<ZQCMD_CSC_CHATCS>(fill, Reply::None);
}

// Sends the highest sequence number that ChatManager knows for the channel. The list has a single
// entry, so each channel needs a call of its own.
void DataPacketFactory::SendChatList(int channel)
{
    stChatSeq known { uint16_t(channel), ChatManager::Instance()->getChatMaxSeq(channel) };
    request<ZQCMD_CSC_CHAT_LISTCS>([&](auto& body) { body.positions = { known }; }, Reply::None);
}
