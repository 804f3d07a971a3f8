/*
 * Lets the player write a mail to a friend. The receiver is either preset through the MailManager,
 * as when replying, or chosen in the FriendDropList, which returns it through onUpdateReceiver.
 * Sending needs both a receiver and some text.
 */
#include "GameUI/mail/MailSendPanel.h"

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "Extensions/UntrustedText.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/mail/FriendDropList.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/people/MailManager.h"
#include "ModelManager/people/SocialRequests.h"

using namespace engine;

static constexpr int kLongestLetter = 60; // in characters

bool MailSendPanel::init()
{
    if (!loadScene("publish/Common/UI/mail_friend.ccbi"))
        return false;
    addField();
    bind({ { "btnsend", &MailSendPanel::onSend }, { "dropbtn", &MailSendPanel::onDrop },
        { "btnclose", &MailSendPanel::onClose }, { "closebtn", &MailSendPanel::onClose } });
    // A guid of 0 means that no receiver is preset. Only then can the player open the list of
    // friends; a reply keeps its receiver.
    onUpdateReceiver(MailManager::Instance()->getSendGuid(), 0);
    const bool mayChoose = m_receiver == 0;
    scene()->setBtnEnable("dropbtn", mayChoose);
    scene()->setChildVisible("cursor", mayChoose);
    return true;
}

void MailSendPanel::onExit()
{
    Screen::onExit();
    // Otherwise the next mail would start with the receiver of this one fixed.
    MailManager::Instance()->setSendGuid(0);
}

// The field takes the anchor and position of "nodeInput" and joins the same parent, so it lies
// exactly over that node. If the scene lacks the node, m_field isn't created, hence the null
// checks in other methods.
void MailSendPanel::addField()
{
    scene()->with<Node>("nodeInput", [this](Node& place) {
        m_field = ZQCursorTextField::textFieldWithPlaceHolder(
            StringManager::GetString(kTextWriteHere), "FZZhunYuan-M02S", 30, place.getContentSize());
        m_field->setInputDelegate(this);
        m_field->setMaxBytes(kLongestLetter);
        m_field->setAnchorPoint(place.getAnchorPoint());
        m_field->setPosition(place.getPosition());
        place.getParent()->addChild(m_field);
    });
}

void MailSendPanel::setInputEnable(bool enable)
{
    if (m_field)
        m_field->setTouchEnable(enable);
}

void MailSendPanel::onInputText()
{
    scene()->setLableTTF("cnt", format("%d/%d", m_field->getInputLen(), kLongestLetter));
}

void MailSendPanel::onUpdateReceiver(uint64_t guid, int index)
{
    m_receiver = guid;
    m_lastIndex = index;
    auto name = guid ? FriendManager::Instance()->trimCheckGetFriendNickName(guid)
                     : StringManager::GetString(kTextChooseFriend);
    // A guid without a friend's name may still belong to the sender of a mail. If that gives no
    // name either, the field keeps its previous text.
    if (name.empty())
        name = MailManager::Instance()->getSenderNameByGuid(guid);
    if (!name.empty())
        showUntrustedLine(*scene(), "receiver", name, kReceiverWidth);
}

bool MailSendPanel::checkWritten() const
{
    const bool written = m_field && m_field->getInputLen() > 0;
    if (!written && !m_typing)
        tip(kTextNothingWritten);
    return written;
}

std::string MailSendPanel::writtenText() const
{
    // Strips markup tags that the player typed, so that only the plain text is sent.
    return m_field ? ZQStringTool::clearRichTag(m_field->getText()) : "";
}

void MailSendPanel::onSend()
{
    // The receiver is checked first, so that one tap shows at most one of the two tips.
    if (m_receiver == 0)
        tip(kTextChooseFriend);
    else if (checkWritten())
        DataPacketFactory::SendMailSend(CProto::eMailFriend, m_receiver, "", writtenText());
}

void MailSendPanel::onDrop()
{
    auto* list = as<FriendDropList>(CGame::Instance()->ShowPopup(kFriendDropsView));
    if (!list)
        return;
    // Only done once the list is open, because FriendDropList::onExit is what switches the input
    // on again.
    setInputEnable(false);
    list->setListPos({ 322, 702 });
}

void MailSendPanel::onClose()
{
    if (m_field)
        m_field->closeIME();
    close();
}
