/*
 * Turns a chat message into one line of markup, and then into a text object for the screen.
 * markup() adds the channel mark, the name with its badge, and at the end the content.
 * parse2ZQText() wraps the result. Names are looked up while the line is built, so a message can
 * arrive before its sender's name is known.
 */
#include "ModelManager/people/ChatMsg.h"

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "Extensions/UntrustedText.h"
#include "Extensions/ZQText.h"
#include "Extensions/ZQTextBuilder.h"
#include "ModelManager/people/ChatManager.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/ChatMessages.h"

using namespace CProto;

namespace {

// Builds the markup of a chat line.
struct ChatLine : ZQTextBuilder {
    static constexpr unsigned kSaid = 0xFFFDE1, kOwnName = 0xFFFFE400, kOtherName = 0xD0FF;

    void word(int text, unsigned color = kSaid) { AppendString(StringManager::GetString(text), color); }

    void vip(int level)
    {
        if (level > 0)
            AppendIcon(std::to_string(level), 4);
    }

    void player(uint64_t guid, int vipLevel)
    {
        auto name = ChatManager::Instance()->getNameByID(guid);
        // Without a name, the badge is left out too, so that it doesn't stand alone in the line.
        if (name.empty())
            return;
        AppendString(name, kOtherName, std::string(kChatLink) + std::to_string(guid));
        vip(vipLevel);
    }

    void me(int vipLevel, unsigned color)
    {
        word(kTextYou, color);
        vip(vipLevel);
    }

    // Writes "You to", with the player's VIP badge between the two words.
    void meTo(int vipLevel)
    {
        // At level 0, one text supplies both words. At level 3, the line gets "You", the badge 3
        // and "to" as separate pieces.
        if (vipLevel <= 0)
            return word(kTextYouTo);
        me(vipLevel, kSaid);
        word(kTextTo);
    }
};

}

std::string ChatMsg::markup() const
{
    bool own = senderGuid == UserManager::Instance()->getGuid();
    ChatLine line;
    switch (chattype) {
    case eChatWorld:
    case eChatLeague:
        line.word(chattype == eChatWorld ? kTextWorldMark : kTextLeagueMark, 0xFFF67B31);
        if (own)
            line.me(senderVip, ChatLine::kOwnName);
        else
            line.player(senderGuid, senderVip);
        break;
    case eChatPrivate:
        line.word(kTextPrivateMark, 0xFF32E147);
        // The player's own private message names the receiver, and a received one names the
        // sender.
        if (own) {
            line.meTo(senderVip);
            line.player(receiverGuid, receiverVip);
        } else {
            line.player(senderGuid, senderVip);
        }
        break;
    case eChatSystem: line.word(kTextSystemMark, 0xFFFFF9A2); break;
    // An unknown channel gives an empty string. parse2ZQText() still creates a text from it.
    default: return {};
    }
    line.AppendString(": ", 0xFFFFFFFF);
    // A sender guid of 0 counts as the server in every channel. Without this test, a player's
    // message that begins with "<S>" would be handled as markup.
    const bool isServers = chattype == eChatSystem || senderGuid == 0;
    if (isServers && content.starts_with("<S>"))
        line.AppendRichText(content);
    else
        line.AppendString(isServers ? content : onOneLine(content), ChatLine::kSaid);
    return line.GetText();
}

ZQText* ChatMsg::parse2ZQText() const
{
    auto* text = ZQText::Create(markup(), 550, 30, ChatLine::kSaid);
    // Guids that differ only in their upper 32 bits share a tag: 0x100000005 gives 5, just like
    // guid 5.
    text->setTag(int(senderGuid));
    // Links to web pages only work in the system channel, because players can't write there.
    text->setSystemText(chattype == eChatSystem);
    return text;
}
