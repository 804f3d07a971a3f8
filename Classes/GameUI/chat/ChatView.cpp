#include "GameUI/chat/ChatView.h"

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/text/font.h"
#include "Extensions/ButtonFile.h"
#include "Extensions/UntrustedText.h"
#include "Extensions/ZQText.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ZQScene.h"
#include "Framework/ZQSceneManager.h"
#include "GameUI/common/GreyOut.h"
#include "ModelManager/people/SocialRequests.h"
#include "network/protocol/ChatMessages.h"
#include "network/protocol/ServerCommand.h"

#include <climits>

using namespace engine;
using namespace CProto;

namespace {

constexpr int kLongestSaying = 40; // in characters
static_assert(4 * kLongestSaying <= UINT8_MAX); // the length in bytes is sent as a single byte

// The channels of the chat. The tabs and the channel numbers of the protocol have the same order.
constexpr struct ChatTab {
    const char* holder;
    STR_CONST caption;
    uint32_t (ChatManager::*unread)() const;
    void (ChatManager::*setUnread)(uint32_t);
} kChatTabs[] = {
    { "tagworld", kTextWorld, nullptr, &ChatManager::setWorldChatNum },
    { "tagprivate", kTextPrivate, &ChatManager::getPrivateChatNum, &ChatManager::setPrivateChatNum },
    { "tagsystem", kTextSystem, &ChatManager::getSysChatNum, &ChatManager::setSysChatNum },
    { "tagxm", kTextLeague, &ChatManager::getXMChatNum, &ChatManager::setXMChatNum },
};

ChatManager& chats()
{
    return *ChatManager::Instance();
}

// In a private chat, the input begins with "/name:", which the player doesn't have to type. Returns that text.
std::string addressInInput()
{
    return chats().getCurChatType() == eChatPrivate && chats().getPlyGuid() != 0 ? chats().getPrivateChatDes() : "";
}

bool beginsAsMarkup(const std::string& text)
{
    return text.starts_with("<S>");
}

// A row that shows a message. The manager keeps a single node for each message. So a row first removes that node from
// the row that showed the message before.
class ChatCell : public TableCell {
public:
    void setText(ZQText* line)
    {
        if (line && line->getParent() == this)
            return; // the message is already here; adding it again would interrupt a touch on the player's name
        removeAllChildren();
        if (!line)
            return;
        line->removeFromParent();
        line->setPosition(0, line->GetContentSize().height);
        addChild(line);
    }
};

}

bool ChatView::init()
{
    if (!loadScene("publish/Common/UI/liaotian_bg.ccbi"))
        return false;
    std::vector<TabStrip::Tab> tabs;
    for (auto& tab : kChatTabs)
        tabs.push_back({ tab.holder, tab.caption });
    m_tabs.setUp(*this, tabs, &ChatView::onSelectTag, kCountingTab);

    showList<ChatCell>("chatlist",
        { .sizeOf =
                [](int row) {
                    constexpr float kGap = 10;
                    auto* line = chats().getCurChat(row);
                    return line ? Size { line->GetContentSize().width, line->GetContentSize().height + kGap } : Size {};
                },
            .count = [] { return chats().getCurChatNum(); },
            .fill = [](ChatCell& cell, int row) { cell.setText(chats().getCurChat(row)); },
            .ifEmpty = &node("silence") });
    input().setDelegate(this);
    input().setMaxLength(kLongestSaying);
    bind("enter", &ChatView::onClickSend, kTouchDown);
    listen({ ZQCMD_CSC_CHAT, ZQCMD_CSC_CHAT_LIST }, [this] {
        if (isOnTop())
            startGradualParseChat();
    });
    return true;
}

void ChatView::onEnter()
{
    Screen::onEnter();
    chats().parseCacheOriMsg();
    m_tabs.open(0);
    requestOnOpen(*this, [] { DataPacketFactory::SendChatList(chats().getCurChatType()); });
    // ChatManager::onPrivateChat opens the private tab, but only if this screen is open by then. After a battle, the
    // screen opens later.
    if (chats().getPlyGuid() != 0)
        onPrivateChat();
}

void ChatView::onExit()
{
    Screen::onExit();
    chats().endPrivateChat();
}

void ChatView::onForGround()
{
    chats().setShowPop(false);
    if (!input().getText().starts_with(addressInInput())) // the closed popup has changed the chat partner
        resetInput();
    startGradualParseChat(); // messages may have arrived under the popup
}

bool ChatView::isOnTop() const
{
    return CGame::Instance()->TopView() == this;
}

void ChatView::onPrivateChat()
{
    m_tabs.open(eChatPrivate - eChatWorld);
}

void ChatView::onSelectTag(int tab)
{
    const int channel = eChatWorld + tab;
    chats().onChangeChatType(channel);
    showNewestLines();
    if (checkPartner())
        resetInput();
    startGradualParseChat();
    schedule(&ChatView::updateRequestWorldChat, channel == eChatLeague ? 5 : 10);
    updateTagNum();
}

void ChatView::updateTagNum()
{
    for (int index = 0; auto& tab : kChatTabs) {
        if (index == m_tabs.selected())
            (chats().*tab.setUnread)(0);
        m_tabs.showCount(index++, tab.unread ? int((chats().*tab.unread)()) : 0, INT_MAX);
    }
}

void ChatView::updateRequestWorldChat(float)
{
    if (isOnTop())
        DataPacketFactory::SendChatList(chats().getCurChatType());
}

void ChatView::startGradualParseChat()
{
    constexpr int kBatches = 8;
    auto batchOfRest = [] { return (chats().getCurCachedChatCnt() + kBatches - 1) / kBatches; };
    unschedule(&ChatView::onGradualParseChat);
    m_batch = batchOfRest();
    onGradualParseChat();
    m_batch = batchOfRest();
    if (m_batch > 0)
        schedule(&ChatView::onGradualParseChat, 1);
}

void ChatView::onGradualParseChat(float)
{
    if (chats().parseCurCacheOriMsgByCnt(m_batch))
        showNewestLines();
    if (chats().getCurCachedChatCnt() == 0)
        unschedule(&ChatView::onGradualParseChat);
}

void ChatView::showNewestLines()
{
    node<ZQTableView>("chatlist").InsertButton(false);
}

void ChatView::resetInput()
{
    const int channel = chats().getCurChatType();
    const auto address = addressInInput();
    const bool open = channel != eChatSystem && (channel != eChatPrivate || !address.empty());
    input().setText(address);
    input().setEnabled(open);
    input().setPlaceholder(StringManager::GetString(open ? kTextWriteHere
            : channel == eChatSystem                     ? kTextChannelReadOnly
                                                         : kTextNoChatPartner));
    constexpr ButtonFile kSend { nullptr, "enter" };
    // The grey button still takes taps, to say why the player can't write.
    open ? setLook(*scene(), kSend, ButtonLook::Gold) : greyOut(*scene(), kSend);
}

bool ChatView::checkPartner()
{
    if (chats().getCurChatType() != eChatPrivate || !addressInInput().empty())
        return true;
    resetInput();
    ZQTipManager::Instance()->ShowCenterTip(kTextNoChatPartner, 0.5f);
    return false;
}

void ChatView::editBoxEditingDidBegin(EditBox*)
{
    m_tooLong = false;
    // The keyboard needs a moment to cover the button bar. Until then the bar is disabled, so that a quick tap doesn't
    // leave the chat.
    ZQSceneManager::Shared()->CurrScene()->enableButtonBar(false);
    scheduleOnce(&ChatView::releaseButtonBar, 0.6f);
    checkPartner();
}

void ChatView::editBoxTextChanged(EditBox*, const std::string& text)
{
    auto trimmed = text;
    ZQStringTool::trim(trimmed);
    m_tooLong |= utf8::count(trimmed) > kLongestSaying;
}

void ChatView::editBoxReturn(EditBox*)
{
    auto text = input().getText();
    ZQStringTool::trim(text);
    const auto address = addressInInput();
    if (beginsAsMarkup(text)) {
        resetInput();
        return tip(kTextNoMarkup);
    }
    if (!checkPartner() || !text.starts_with(address))
        return resetInput();
    input().setText(address + ZQStringTool::clearEmoji(ZQStringTool::clearRichTag(text.substr(address.size()))));
    if (std::exchange(m_tooLong, false))
        ZQTipManager::Instance()->ShowCenterTip(kTextSayingTooLong, 1);
}

void ChatView::editBoxEditingDidEnd(EditBox*)
{
    releaseButtonBar();
}

void ChatView::releaseButtonBar(float)
{
    if (auto* stage = ZQSceneManager::Shared()->CurrScene())
        stage->enableButtonBar(true);
}

void ChatView::onClickSend()
{
    const auto typed = input().getText(), address = addressInInput();
    const int channel = chats().getCurChatType();
    if (!checkPartner())
        return;
    resetInput();
    if (channel == eChatSystem)
        return tip(kTextChannelReadOnly);

    const auto words = typed.starts_with(address) ? typed.substr(address.size()) : "";
    const auto text = wholeCharacters(words, kLongestSaying);
    if (text.empty())
        return tip(kTextNothingSaid);
    if (beginsAsMarkup(text))
        return tip(kTextNoMarkup);
    if (utf8::count(words) > kLongestSaying)
        tip(kTextSayingTooLong);
    DataPacketFactory::SendChat(text, channel, chats().getChatMaxSeq(channel));
}
