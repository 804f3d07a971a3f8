/*
 * Shows the mail that the MailManager names as the current one, and handles its buttons. init
 * picks the scene files by sender and gift, fills in the fixed contents once and binds the
 * buttons; refresh then updates just the parts that depend on whether the gift was claimed. No
 * pointer to the mail is stored: the handlers look it up again, because a new mail list from the
 * server can remove it while the panel is open.
 */
#include "GameUI/mail/MailDetailPanel.h"

#include "Base/TextIds.h"
#include "engine/base/clock.h"
#include "Extensions/UntrustedText.h"
#include "Extensions/ZQTalkLabelTTF.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/mail/MailAttachItem.h"
#include "ModelManager/people/ChatManager.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/people/MailManager.h"
#include "ModelManager/people/SocialRequests.h"
#include "ModelManager/Pictures.h"
#include "network/protocol/ServerCommand.h"

#include <ctime>

using namespace engine;

namespace {

constexpr ButtonFile kClaimButton { nullptr, "btnreceive", "label_recv" };

// The mail that the panel shows. Null if there's none, or if it's a battle report.
MailWithAttachments* mailInDetail()
{
    return dynamic_cast<MailWithAttachments*>(MailManager::Instance()->getCurDetailMailInfo(kAllMails));
}

// Also null for a mail from the system, so a non-null result tells that a friend wrote the mail.
FriendMailInfo* friendsMailInDetail()
{
    return dynamic_cast<FriendMailInfo*>(mailInDetail());
}

std::string postmark(int64_t sent)
{
    const auto local = Clock::local(sent);
    char text[64];
    // strftime returns the number of characters written, which becomes the string's length. If the
    // text didn't fit the buffer, it would return 0 and the string would be empty.
    return { text, strftime(text, sizeof text, "%Y-%m-%d %X", &local) };
}

}

bool MailDetailPanel::init()
{
    auto* mail = mailInDetail();
    auto* letter = friendsMailInDetail();
    if (!mail)
        return false;
    // A friend's mail without a gift has a scene of its own that holds everything. Other mails,
    // including a friend's mail with a gift, use a common frame with a sheet placed in "panel".
    const bool gift = mail->hasAttach > 0, isNote = letter && !gift;
    if (!loadScene(Pictures::commonScene(isNote ? "mail_friend_see" : "mail_xitong")))
        return false;
    // Must be set before the calls below, which look for the text, the attachments and most of the
    // buttons in m_sheet.
    m_sheet = isNote ? scene() : &place("panel", Pictures::commonScene(gift ? "mail_xitong_liwu" : "mail_xitong_wu"));
    showFrame(*mail, letter);
    // Only mails from the system are read as markup; a friend's text is shown as typed.
    showText(mail->content, !letter);
    if (gift)
        showAttachments(*mail);

    bind({ { "closebtn", &Screen::close }, { "btnsender", &MailDetailPanel::onSender } });
    m_sheet->bind(this, { { "btndel", &MailDetailPanel::onDelete } });
    // In a friend's mail with a gift, "btnexit" serves as the reply button, and refresh gives it
    // that caption. In mails from the system it closes the panel.
    if (letter)
        m_sheet->bind(this, { { isNote ? "btnreply" : "btnexit", &MailDetailPanel::onReply } });
    else
        m_sheet->bind(this, { { "btnexit", &Screen::close } });
    if (gift)
        m_sheet->bind(this, { { kClaimButton.button, &MailDetailPanel::onReceive } });
    listen({ ZQCMD_CSC_MAIL_GET_ATTACH }, &Screen::refresh);
    listen({ ZQCMD_CSC_MAIL_LIST }, [this] { mailInDetail() ? refresh() : close(); });
    return true;
}

void MailDetailPanel::onExit()
{
    Screen::onExit();
    MailManager::Instance()->setDetailMailID(0);
}

void MailDetailPanel::refresh()
{
    auto* mail = mailInDetail();
    // A sheet without "received" has nothing that changes after init.
    if (!mail || !m_sheet->hasMember("received"))
        return;
    // An attachState below 1 means claimed. A friend's mail then swaps the claim button for delete
    // and reply. A system mail keeps the one button, which turns from claiming to deleting.
    const bool received = mail->attachState < 1, mayAnswer = received && friendsMailInDetail();
    m_sheet->setChildVisible("received", received);
    m_sheet->setChildVisible("nodedel", mayAnswer);
    m_sheet->setChildVisible("nodeclose", mayAnswer);
    m_sheet->setChildVisible("nodereceive", !mayAnswer);
    m_sheet->setLableBMFont("label_exit", kTextReply);
    setCaption(*m_sheet, kClaimButton, received ? kTextDelete : kTextClaim);
    setLook(*m_sheet, kClaimButton, received ? ButtonLook::Red : ButtonLook::Gold);
}

void MailDetailPanel::showFrame(const MailWithAttachments& mail, const FriendMailInfo* letter)
{
    constexpr float kTitleWidth = 470, kSenderWidth = 400;
    const bool gift = mail.hasAttach > 0;
    scene()->setLableTTF("time", postmark(mail.sendTime));
    scene()->setChildVisible("grp_sender", letter);
    if (scene()->hasMember("title")) {
        showUntrustedLine(*scene(), "title", mail.title, kTitleWidth);
        scene()->setChildVisible("title", !letter);
        scene()->setChildVisible("gifticon", gift);
    }
    if (!letter)
        return;
    scene()->setLableBMFont("titlename", kTextMailFromFriend);
    const bool isFriend = FriendManager::Instance()->getFriendInfoByGuid(letter->senderGuid);
    // Without a gift, the manager supplies the name for the guid. With a gift, the name stored in
    // the mail is used, but only if the sender is in the friend list; otherwise the field is
    // empty.
    const auto sender = !gift ? MailManager::Instance()->getSenderNameByGuid(letter->senderGuid)
        : isFriend            ? letter->senderName
                              : "";
    showUntrustedLine(*scene(), "sender", sender, kSenderWidth);
}

// A text that doesn't fit the window can be scrolled.
void MailDetailPanel::showText(const std::string& text, bool rich)
{
    constexpr unsigned kLongest = 500, kYellow = 0xFFF600; // kLongest is in characters
    auto* window = m_sheet->member<ScrollView>("content");
    if (!window)
        return;
    const auto room = window->getViewSize();
    auto* words = ZQTalkLabelTTF::create();
    words->setFontSize(24);
    words->setDimensions({ room.width, 0 });
    words->setRich(rich);
    words->setTalkMsg(rich ? asMarkup(text, kYellow) : wholeCharacters(text, kLongest + 1), kYellow);
    words->showAllMsg(kLongest);
    words->setTouchEnable(false);
    if (rich)
        words->getRichText()->setSystemText(true);

    // At least as high as the window, so that a short text starts at its top. In a window 300
    // high, a text of 500 gets the offset -200, which shows its beginning, and a text of 100 gets
    // height 300 and offset 0.
    const float height = std::max(words->getContentSize().height, room.height);
    words->setPosition(room.width / 2, height);
    window->getContainer()->addChild(words);
    window->setContentSize({ room.width, height });
    window->setContentOffset({ 0, room.height - height });
}

void MailDetailPanel::showAttachments(const MailWithAttachments& mail)
{
    constexpr float kRowWidth = 520;
    const auto holders = { "item0", "item1", "item2", "item3", "item4" };
    // There are five holders, so attachments beyond the fifth aren't shown.
    const size_t shown = std::min(mail.attachments.size(), holders.size());
    for (size_t index = 0; auto* holder : holders) {
        m_sheet->setChildVisible(holder, index < shown);
        // The index grows only here. With 2 attachments it stops at 2, and the three remaining
        // holders are hidden.
        if (index < shown)
            fillPlaceholder(*m_sheet, holder, MailAttachItem::create(mail.attachments[index++]));
    }
    // Up to four attachments are 520 / 4 = 130 apart, and five are 520 / 5 = 104 apart.
    centreVisible(*m_sheet, holders, kRowWidth / float(std::max<size_t>(shown, 4)));
}

void MailDetailPanel::onDelete()
{
    if (auto* mail = mailInDetail())
        DataPacketFactory::SendMailDelete(false, mail->id, mail->type);
}

void MailDetailPanel::onReceive()
{
    // The same button deletes the mail once nothing is left to claim, in step with the caption
    // that refresh sets.
    if (auto* mail = mailInDetail(); mail && mail->attachState > 0)
        DataPacketFactory::SendMailGetAttach(mail->id);
    else
        onDelete();
}

void MailDetailPanel::onReply()
{
    auto* letter = friendsMailInDetail();
    if (!letter)
        return;
    // Must come before ShowPopup, because MailSendPanel::init reads this guid. It also comes
    // before close, as onExit resets the current mail and the letter shouldn't be used after that.
    MailManager::Instance()->setSendGuid(letter->senderGuid);
    close();
    CGame::Instance()->ShowPopup(kMailSendView);
}

void MailDetailPanel::onSender()
{
    auto* letter = friendsMailInDetail();
    // Does nothing if the player menu is open already.
    if (!letter || openView(kPlayerMenuView))
        return;
    ChatManager::Instance()->addChatName(letter->senderGuid, letter->senderName);
    ChatManager::Instance()->beginMenu(letter->senderGuid);
    CGame::Instance()->ShowPopup(kPlayerMenuView);
    scene()->with<Node>("btnsender", [](Node& button) {
        // The button's position is relative to its parent, so the parent converts it. The menu
        // must be open by now, or withView would have no popup to move.
        const auto place = button.getParent()->toWorldSpace(button.getPosition());
        withView<ChatPopListener>(kPlayerMenuView, [&](auto& popup) { popup.setPopPos(place); });
    });
}
