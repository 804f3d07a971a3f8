#pragma once

#include "engine/base/geometry.h"
#include "engine/base/object.h"
#include "ModelManager/people/ChatMsg.h"

#include <array>
#include <deque>
#include <map>

namespace CProto {
struct stChatMsg;
struct ZQCMD_CSC_CHAT_LISTSC;
struct ZQCMD_CSC_CHATSC;
}

// The chat screen.
class ChatListener : public engine::Delegate {
public:
    virtual void updateTagNum() = 0; // the counts of unread messages have changed
    virtual void onPrivateChat() = 0; // the screen should show the tab of the private chat
};

// The popup about the player whose name was tapped.
class ChatPopListener : public engine::Delegate {
public:
    virtual void setPopPos(engine::Point nextTo) = 0; // in the world's coordinates
};

// The chat's messages from login to logout. Laying out a message takes time, so it first waits in its channel. The chat
// screen has it turned into a line when it needs it.
//
// Channels are numbered by CProto::eChatTypeEnum. Messages with other numbers from 0 to 9 are kept, too; those with
// higher ones are dropped.
class ChatManager {
public: // nothing in the game uses getWorldChatNum, getPrivateChatName or getLastPrivateGuid
    static ChatManager* Instance();

    void parseChat(const CProto::ZQCMD_CSC_CHATSC& message);
    void parseChatList(const CProto::ZQCMD_CSC_CHAT_LISTSC& list);
    void addChat(const CProto::stChatMsg& message);
    uint32_t getChatMaxSeq(int channel) const; // the number of the channel's newest message

    // The channel on the screen, and its lines
    int getCurChatType() const { return m_current; }
    void onChangeChatType(int channel) { m_current = channel; }
    int getCurChatNum() const;
    ZQText* getCurChat(int index) const; // 0 is the oldest

    // Waiting messages. The parse functions turn the oldest ones into lines; false: there were none.
    int getCachedChatCnt(int channel) const;
    int getCurCachedChatCnt() const { return getCachedChatCnt(m_current); }
    bool parseCacheOriMsgByCnt(int channel, int count);
    bool parseCurCacheOriMsgByCnt(int count) { return parseCacheOriMsgByCnt(m_current, count); }
    void parseCacheOriMsg(); // turns all waiting messages of the channels from 1 on into lines

    // Unread messages. The chat screen sets the count of the tab that it shows to 0.
    uint32_t getWorldChatNum() const { return m_unread.world; }
    uint32_t getPrivateChatNum() const { return m_unread.personal; }
    uint32_t getSysChatNum() const { return m_unread.system; }
    uint32_t getXMChatNum() const { return m_unread.league; }
    void setWorldChatNum(uint32_t count) { m_unread.world = count; }
    void setPrivateChatNum(uint32_t count) { m_unread.personal = count; }
    void setSysChatNum(uint32_t count) { m_unread.system = count; }
    void setXMChatNum(uint32_t count) { m_unread.league = count; }

    // Names of players from the chat and from other screens
    void addChatName(uint64_t guid, std::string_view name);
    std::string getNameByID(uint64_t guid) const; // empty: unknown

    // The partner of the private chat; 0: nobody.
    uint64_t getPlyGuid() const { return m_partner; }
    void setPlyGuid(uint64_t guid);
    std::string getPrivateChatName() const { return m_partner ? getNameByID(m_partner) : ""; }
    // "/name:", with which the input begins. It's kept when the partner is cleared; empty: their name is unknown.
    std::string getPrivateChatDes() const { return m_chatTag; }
    uint64_t getLastPrivateGuid() const { return m_lastPrivateSender; }

    // Ways into the chat screen
    void onPrivateChat();
    void onPrivateChat(uint64_t guid, std::string_view name);
    void onLastPrivateChat(); // opens the private chat with the player who has written last
    void onDirectChatView(); // does the same if private messages are unread, else only opens the chat screen

    // A link in a rich text was tapped. True: it was handled. A name opens the popup about that player. Until that
    // popup has closed, or the chat screen behind it has called setShowPop(false), links do nothing.
    bool ParseChatLink(engine::Object* tapped, const std::string& link);
    void setShowPop(bool shown) { m_popupShown = shown; }

    void ReleaseData();

private:
    struct Channel {
        std::deque<ChatMsg> waiting;
        std::deque<engine::Ref<ZQText>> lines;
        uint32_t maxSeq = 0;
    };

    ChatManager();
    void countUnread(const CProto::stChatMsg& message);

    std::array<Channel, 10> m_channels;
    int m_current;
    struct {
        uint32_t world = 0, personal = 0, system = 0, league = 0;
    } m_unread;
    std::map<uint64_t, std::string> m_names;
    uint64_t m_partner = 0, m_lastPrivateSender = 0;
    std::string m_chatTag;
    bool m_popupShown = false;
};
