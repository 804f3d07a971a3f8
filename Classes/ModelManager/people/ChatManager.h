#pragma once

#include "engine/base/geometry.h"
#include "engine/base/object.h"
#include "ModelManager/people/ChatMsg.h"

#include <array>
#include <deque>
#include <map>
#include <string>

namespace CProto {
struct stChatMsg;
struct ZQCMD_CSC_CHAT_LISTSC;
struct ZQCMD_CSC_CHATSC;
}

// Implemented by the chat screen.
class ChatListener : public engine::Delegate {
public:
    virtual void updateTagNum() = 0; // called when the number of unread messages has changed
    virtual void onPrivateChat() = 0; // called when the screen should show the tab of the private chat
};

// Implemented by the popup that opens when the player taps another player's name.
class ChatPopListener : public engine::Delegate {
public:
    virtual void setPopPos(engine::Point nextTo) = 0; // `nextTo` is in world coordinates
};

// The chat messages since the login. Laying out text is slow, so new messages are queued in their channel. They are
// turned into lines only when the chat screen needs them.
//
// A channel is a CProto::eChatTypeEnum. Messages of unknown channels are kept if the channel's number is below 10, and
// otherwise dropped.
class ChatManager {
public:
    static ChatManager* Instance();

    void parseChat(const CProto::ZQCMD_CSC_CHATSC& message);
    void parseChatList(const CProto::ZQCMD_CSC_CHAT_LISTSC& list);
    void addChat(const CProto::stChatMsg& message);
    uint32_t getChatMaxSeq(int channel) const; // the sequence number of the channel's newest message

    // The channel that's on the screen, and its lines.
    int getCurChatType() const { return m_current; }
    void onChangeChatType(int channel) { m_current = channel; }
    int getCurChatNum() const;
    ZQText* getCurChat(int index) const; // 0 is the oldest

    // Waiting messages. The parse functions turn the oldest messages into lines, and return false if none were waiting.
    int getCachedChatCnt(int channel) const;
    int getCurCachedChatCnt() const { return getCachedChatCnt(m_current); }
    bool parseCacheOriMsgByCnt(int channel, int count);
    bool parseCurCacheOriMsgByCnt(int count) { return parseCacheOriMsgByCnt(m_current, count); }
    void parseCacheOriMsg(); // turns the waiting messages of all channels into lines

    // The numbers of unread messages. The chat screen sets the number of the open tab to 0.
    uint32_t getWorldChatNum() const { return m_unread.world; }
    uint32_t getPrivateChatNum() const { return m_unread.personal; }
    uint32_t getSysChatNum() const { return m_unread.system; }
    uint32_t getXMChatNum() const { return m_unread.league; }
    void setWorldChatNum(uint32_t count) { m_unread.world = count; }
    void setPrivateChatNum(uint32_t count) { m_unread.personal = count; }
    void setSysChatNum(uint32_t count) { m_unread.system = count; }
    void setXMChatNum(uint32_t count) { m_unread.league = count; }

    // The names of players, collected from the chat and other screens.
    void addChatName(uint64_t guid, std::string_view name);
    std::string getNameByID(uint64_t guid) const; // empty if the player is unknown

    // The other player in the private chat. 0 if there's none.
    uint64_t getPlyGuid() const { return m_partner; }
    void setPlyGuid(uint64_t guid);
    // The menu about a player makes them the other player in the private chat. When it closes, the previous one
    // returns, unless the menu has opened the chat.
    void beginMenu(uint64_t guid);
    void endMenu() { setPlyGuid(m_partnerBefore); }
    void endPrivateChat() { m_partner = m_partnerBefore = 0; } // a menu that closes later doesn't bring the chat back
    std::string getPrivateChatName() const { return m_partner ? getNameByID(m_partner) : ""; }
    // The text "/NAME:", where NAME is the other player's name. The screen puts it in front of what the player types.
    // It's kept when the private chat is closed. Empty if the name is unknown.
    std::string getPrivateChatDes() const { return m_chatTag; }
    uint64_t getLastPrivateGuid() const { return m_lastPrivateSender; }

    // Called when the player is no longer in a league. The next league has its own messages and sequence numbers.
    void forgetLeague();

    // Opening the chat screen.
    void onPrivateChat();
    void onPrivateChat(uint64_t guid, std::string_view name);
    void onLastPrivateChat(); // opens the private chat with the sender of the latest private message
    // Opens the chat screen. If there are unread private messages, the screen shows the private chat.
    void onDirectChatView();

    // Called when a link in a chat line was tapped. Returns true if the link was handled. A player's name opens the
    // popup about that player. After that, links do nothing until the popup closes, or until the chat screen calls
    // setShowPop(false).
    bool ParseChatLink(engine::Object* tapped, const std::string& link);
    void setShowPop(bool shown) { m_popupShown = shown; }

    void ReleaseData();

private:
    // Identifies a message. The sequence number isn't enough, because the server may restart it, or count the messages
    // of each private chat separately.
    struct Received {
        uint32_t seq;
        uint64_t sender, receiver;
        std::string content;
        bool operator==(const Received&) const = default;
    };
    struct Channel {
        std::deque<ChatMsg> waiting;
        std::deque<engine::Ref<ZQText>> lines;
        uint32_t maxSeq = 0;
        std::deque<Received> received; // the latest messages
    };

    ChatManager();
    void countUnread(const CProto::stChatMsg& message);

    std::array<Channel, 10> m_channels;
    int m_current;
    struct {
        uint32_t world = 0, personal = 0, system = 0, league = 0;
    } m_unread;
    std::map<uint64_t, std::string> m_names;
    uint64_t m_partner = 0, m_partnerBefore = 0, m_lastPrivateSender = 0;
    std::string m_chatTag;
    bool m_popupShown = false;
};
