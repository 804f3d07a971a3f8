/*
 * Collects chat messages by channel and prepares them for the chat screen in two steps. addChat()
 * drops repeats, learns names, counts unread messages and queues the text. Later,
 * parseCacheOriMsgByCnt() turns the oldest queued messages into lines, which the screen reads for
 * the current channel. The class also keeps the other player of the private chat: a player's menu
 * changes it for a while, and onPrivateChat() makes the change last.
 */
#include "ModelManager/people/ChatManager.h"

#include "engine/ui/menu.h"
#include "Extensions/UntrustedText.h"
#include "Extensions/ZQText.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/ChatMessages.h"

#include <charconv>

using namespace CProto;

namespace {

constexpr size_t kMostWaiting = 50; // how many messages of a channel can wait
constexpr size_t kMostRemembered = 200; // how many messages of a channel are remembered, so that none is added twice

// Some servers send a text's terminating zero as part of the text.
std::string_view untilZero(std::string_view text)
{
    // If there's no zero, find() returns npos and substr() keeps the whole text.
    return text.substr(0, text.find('\0'));
}

bool isOwnGuid(uint64_t guid)
{
    return guid == UserManager::Instance()->getGuid();
}

}

ChatManager* ChatManager::Instance()
{
    // Never destroyed. Otherwise it would release the chat's lines at the end of the program, when the engine is gone.
    static auto* manager = new ChatManager;
    return manager;
}

ChatManager::ChatManager()
    : m_current(eChatWorld)
{
}

void ChatManager::parseChat(const ZQCMD_CSC_CHATSC& message)
{
    addChat(message.message);
}

void ChatManager::parseChatList(const ZQCMD_CSC_CHAT_LISTSC& list)
{
    for (auto& message : list.messages)
        addChat(message);
}

void ChatManager::addChat(const stChatMsg& message)
{
    int type = message.chattype;
    auto* channel = atIndex(m_channels, type);
    if (!channel)
        return;
    // Messages with the number 0 skip this check, so two equal ones are both kept.
    if (message.seq != 0) {
        // On a slow line, several replies can contain the same message.
        Received received { message.seq, message.sender.guid, message.receiver.guid,
            std::string(untilZero(message.content)) };
        // Compares all fields, so the number 7 from two different senders counts as two messages.
        if (std::ranges::count(channel->received, received) > 0)
            return;
        channel->received.push_back(std::move(received));
        if (channel->received.size() > kMostRemembered)
            channel->received.pop_front();
    }
    // Messages may arrive out of order. After number 12, a late number 9 leaves the maximum at 12.
    channel->maxSeq = std::max(channel->maxSeq, message.seq);
    if (type == eChatWorld || type == eChatPrivate || type == eChatLeague)
        for (auto* user : { &message.sender, &message.receiver })
            addChatName(user->guid, untilZero(user->name));
    countUnread(message);

    // A full queue loses its oldest message, which then never becomes a line.
    if (channel->waiting.size() == kMostWaiting)
        channel->waiting.pop_front();
    channel->waiting.push_back({ .content = std::string(untilZero(message.content)),
        .chattype = type,
        .senderGuid = message.sender.guid,
        .receiverGuid = message.receiver.guid,
        .receiverVip = message.receiver.viplevel,
        .senderVip = message.sender.viplevel });
}

void ChatManager::countUnread(const stChatMsg& message)
{
    switch (message.chattype) {
    case eChatWorld: ++m_unread.world; return; // the count for this channel isn't shown, so no badge needs an update
    case eChatSystem: ++m_unread.system; break;
    case eChatLeague: ++m_unread.league; break;
    case eChatPrivate:
        // The player's own messages aren't unread, and they mustn't make the player the target of
        // onLastPrivateChat().
        if (!isOwnGuid(message.sender.guid)) {
            ++m_unread.personal;
            m_lastPrivateSender = message.sender.guid;
        }
        break;
    default: return;
    }
    NoticeManager::Instance()->updateBarNotice();
    withView<ChatListener>(kChatView, [](auto& view) { view.updateTagNum(); });
}

uint32_t ChatManager::getChatMaxSeq(int type) const
{
    auto* channel = atIndex(m_channels, type);
    return channel ? channel->maxSeq : 0;
}

int ChatManager::getCachedChatCnt(int type) const
{
    auto* channel = atIndex(m_channels, type);
    return channel ? int(channel->waiting.size()) : 0;
}

bool ChatManager::parseCacheOriMsgByCnt(int type, int count)
{
    // An unknown channel has 0 waiting messages, so the function returns before it uses `type` as
    // an index.
    count = std::min(count, getCachedChatCnt(type));
    if (count < 1)
        return false;
    auto& channel = m_channels[size_t(type)];
    auto mostLines = size_t(GlobalManager::Instance()->getChatCacheMax());
    for (; count > 0; --count) {
        channel.lines.emplace_back(channel.waiting.front().parse2ZQText());
        channel.waiting.pop_front();
        // Drops the oldest line for each one above the limit. With a limit of 100 and 100 lines,
        // three new messages push out the first three.
        if (channel.lines.size() > mostLines)
            channel.lines.pop_front();
    }
    return true;
}

void ChatManager::parseCacheOriMsg()
{
    for (int type = 1; type < int(m_channels.size()); ++type)
        parseCacheOriMsgByCnt(type, getCachedChatCnt(type));
}

int ChatManager::getCurChatNum() const
{
    auto* channel = atIndex(m_channels, m_current);
    return channel ? int(channel->lines.size()) : 0;
}

ZQText* ChatManager::getCurChat(int index) const
{
    auto* channel = atIndex(m_channels, m_current);
    auto* line = channel ? atIndex(channel->lines, index) : nullptr;
    // The channel holds the reference to the line, and it gives that up when the line is trimmed.
    return line ? line->get() : nullptr;
}

void ChatManager::addChatName(uint64_t guid, std::string_view sent)
{
    const auto name = onOneLine(sent);
    // Messages may leave out a player's name or shorten it. Such a name doesn't replace the known one.
    constexpr size_t kSent = decltype(stChatUser::name)::capacity;
    auto& known = m_names[guid];
    // Compares only as much as a message can hold. If that were 4 bytes, "Aman" would leave a
    // known "Amanda" alone, but "Bert" would replace it.
    if (!name.empty() && known.substr(0, kSent) != name.substr(0, kSent))
        known = name;
}

std::string ChatManager::getNameByID(uint64_t guid) const
{
    return valueAt(m_names, guid);
}

void ChatManager::setPlyGuid(uint64_t guid)
{
    // The tag is built only when the partner changes to another player. Setting 0 or the same
    // player again keeps it.
    if (guid != 0 && guid != m_partner)
        m_chatTag = m_names.contains(guid) ? '/' + getNameByID(guid) + ':' : "";
    m_partner = guid;
}

void ChatManager::beginMenu(uint64_t guid)
{
    // Must be saved before setPlyGuid() overwrites it, since endMenu() restores it.
    m_partnerBefore = m_partner;
    setPlyGuid(guid);
}

void ChatManager::onPrivateChat()
{
    // Must come before the popups close. Otherwise a closing menu would bring back the previous
    // partner through endMenu().
    m_partnerBefore = m_partner;
    if (!openView(kChatView))
        CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kChatView);
    withView<ChatListener>(kChatView, [](auto& view) { view.onPrivateChat(); });
}

void ChatManager::onPrivateChat(uint64_t guid, std::string_view name)
{
    // The name comes first, because setPlyGuid() looks it up to build the tag.
    addChatName(guid, name);
    setPlyGuid(guid);
    onPrivateChat();
}

void ChatManager::onLastPrivateChat()
{
    setPlyGuid(m_lastPrivateSender);
    onPrivateChat();
}

void ChatManager::onDirectChatView()
{
    if (m_unread.personal != 0)
        onLastPrivateChat();
    else
        CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kChatView);
}

bool ChatManager::ParseChatLink(engine::Object* tapped, const std::string& link)
{
    // The flag can still be set after the popup has closed, so the popup itself is checked too.
    if (m_popupShown && openView(kPlayerMenuView))
        return true;
    if (!link.starts_with(kChatLink))
        return false;
    uint64_t guid = 0;
    // Without digits, or with a number that is too large, `guid` stays 0. The link then counts as
    // handled, but nothing opens.
    std::from_chars(link.data() + kChatLink.size(), link.data() + link.size(), guid);
    if (guid == 0 || isOwnGuid(guid))
        return true;
    // The menu is already open, so beginMenu() isn't called again. It would replace the partner
    // from before the menu with the player whose menu is open.
    if (openView(kPlayerMenuView)) {
        setPlyGuid(guid);
        return true;
    }
    beginMenu(guid);
    CGame::Instance()->ShowPopup(kPlayerMenuView);
    if (auto* name = engine::as<engine::MenuItem>(tapped); name && name->getParent()) {
        // The position is relative to the parent, so it's converted first. An x of 100 and a width
        // of 60 then give 160.
        auto place = name->getParent()->toWorldSpace(name->getPosition());
        place.x += name->getContentSize().width;
        m_popupShown = withView<ChatPopListener>(kPlayerMenuView, [&](auto& popup) { popup.setPopPos(place); });
    }
    return true;
}

void ChatManager::forgetLeague()
{
    // Also resets `maxSeq`. Otherwise 500 from the old league would hide a 3 from the next one.
    m_channels[eChatLeague] = {};
    m_unread.league = 0;
}

// Replaces the contents in place, so pointers from Instance() stay valid. Names, the partner and
// the open channel are reset too.
void ChatManager::ReleaseData()
{
    *this = ChatManager();
}
