#pragma once
#include "codec.h"

// Messages of all chat channels.
namespace CProto {

enum eChatTypeEnum : uint16_t {
    eChatWorld = 1,
    eChatPrivate = 2,
    eChatSystem = 3,
    eChatLeague = 4,
};

struct stChatUser {
    using Length = uint16_t;
    uint64_t guid = 0; // 0: no player
    Text<32> name;
    int8_t viplevel = 0;

    void fields(auto& c) { c(guid, name, viplevel); }
};

struct stChatMsg {
    using Length = uint16_t;
    uint16_t chattype = 0; // an eChatTypeEnum
    uint32_t seq = 0; // the message's number in its channel; in requests, the last number that the client has received
    List<char> content; // rich text when it begins with "<S>"
    stChatUser sender;
    stChatUser receiver; // only for private messages

    void fields(auto& c) { c(chattype, seq, content, sender, receiver); }
};

// The number of the last message that the client has received in one channel.
struct stChatSeq {
    using Length = uint16_t;
    uint16_t chattype = 0;
    uint32_t seq = 0;

    void fields(auto& c) { c(chattype, seq); }
};

struct ChatMessage {
    stChatMsg message;

    void fields(auto& c) { c(message); }
};

struct ZQCMD_CSC_CHATCS : Body<904, ZQCMD_CSC_CHATCS>, ChatMessage { };
struct ZQCMD_CSC_CHATSC : Body<904, ZQCMD_CSC_CHATSC>, ChatMessage { };

struct ZQCMD_CSC_CHAT_LISTCS : Body<911, ZQCMD_CSC_CHAT_LISTCS> {
    Array<stChatSeq, 10> positions;

    void fields(auto& c) { c(positions); }
};

struct ZQCMD_CSC_CHAT_LISTSC : Body<911, ZQCMD_CSC_CHAT_LISTSC> {
    List<stChatMsg> messages;

    void fields(auto& c) { c(messages); }
};

}
