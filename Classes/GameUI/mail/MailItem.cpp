/*
 * Draws one mail as a row of the mailbox and carries out what its buttons do. lookOf turns the
 * kind and state of the mail into a title, icon and caption, and setMailInfo applies them.
 * onAction marks the mail as read, draws the row again and then opens the mail, claims a friend's
 * gift or leads to the place of the battle.
 */
#include "GameUI/mail/MailItem.h"

#include "Base/TextIds.h"
#include "engine/base/clock.h"
#include "Extensions/UntrustedText.h"
#include "Extensions/ZQTalkLabelTTF.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/GreyOut.h"
#include "GameUI/mail/MailScene.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/people/MailManager.h"
#include "ModelManager/people/SocialRequests.h"

using namespace engine;
using namespace CProto;

namespace {

// The values equal the subType of a battle report. They also index kFeatures and are added to
// kTextDuel, so the order here must match both.
enum RecordedFight { kInArena, kInRobbery, kInActivity };

// How a row shows a mail.
struct MailLook {
    std::string title = {};
    const char* icon = "xitong";
    STR_CONST action = kTextView; // the caption of the mail's button
    bool isRich = false;
};

// hasAttach tells whether a gift came with the mail, and attachState whether it is still
// unclaimed. Hence a claimed gift still counts here.
bool carriesGift(const MailBaseInfo& mail)
{
    auto* letter = dynamic_cast<const MailWithAttachments*>(&mail);
    return letter && letter->hasAttach > 0;
}

MailLook lookOf(const MailBaseInfo& mail)
{
    const bool gift = carriesGift(mail);
    const STR_CONST letterAction = gift ? (mail.attachState > 0 ? kTextClaim : kTextClaimed)
        : mail.read                     ? kTextSeen
                                        : kTextView;
    if (mail.type == eMailSystem)
        return { mail.title, gift ? "liwu" : "xitong", letterAction, true };
    if (auto* letter = dynamic_cast<const FriendMailInfo*>(&mail); letter && mail.type == eMailFriend)
        return { letter->senderName, gift ? "liwu" : "haoyou", letterAction };
    // A subType of 1 gives kTextDuel + 1, so the captions must have consecutive ids in the order
    // of RecordedFight. A subType out of range gets the plain caption for viewing.
    if (auto* record = dynamic_cast<const BattelRecMailInfo*>(&mail); record && mail.type == eMailBattleRec)
        return { mail.title, record->won ? "sheng" : "bai",
            mail.subType >= kInArena && mail.subType <= kInActivity ? STR_CONST(kTextDuel + mail.subType) : kTextView,
            true };
    // Mails of another type, or whose class doesn't match their type, get the defaults of MailLook
    // and an empty title.
    return {};
}

void openLetter(const MailBaseInfo& mail)
{
    if (!mail.hasDetail)
        return DataPacketFactory::SendMailDetail(mail.id); // the mail opens when the reply arrives
    // The id must be set first, because MailDetailPanel::init asks the manager for the mail and
    // fails without one.
    MailManager::Instance()->setDetailMailID(mail.id);
    CGame::Instance()->ShowPopup(kMailDetailView);
}

void goToFight(int kind)
{
    constexpr int kFeatures[] = { kArenaFeature, kRobberyFeature, kDivinationFeature }; // indexed by RecordedFight
    // A kind outside the table has no feature, and the tap leads nowhere.
    if (auto* feature = atIndex(kFeatures, kind))
        ButtonManager::Instance()->onClickBtn(*feature);
}

}

bool MailItem::init()
{
    if (!loadScene("publish/Common/UI/liebiao_mail_list.ccbi"))
        return false;
    bind("btn_watch", &MailItem::onWatch);
    return true;
}

void MailItem::setMailInfo(const MailBaseInfo* mail)
{
    constexpr float kTitleWidth = 236;
    if (!mail)
        return;
    // Only the id is kept, since the mail may be deleted while the row exists. The button handlers
    // look it up again.
    m_mailId = mail->id;
    const auto look = lookOf(*mail);
    scene()->setSpriteFrame("icon", format("publish/Common/UI/mail/mail.plist#email_%s.png", look.icon));
    showNewIcon(mail->isNew);
    showUntrustedLine(*scene(), "title", look.title, kTitleWidth);
    scene()->setLableTTF("time", ageText(mail->sendTime, CGame::Instance()->GetTime()));
    // Follows the title, so it must run after the title has its text and width.
    placeBehind(*scene(), "time", "title");
    setContent(mail->content, look.isRich);

    const bool isBattle = mail->type == eMailBattleRec;
    const bool brings = !isBattle && carriesGift(*mail);
    auto& button = placeButton(
        "grpbtn", kRowButton, look.action, &MailItem::onAction, brings ? ButtonLook::Gold : ButtonLook::Jade);
    if (brings && mail->attachState < 1)
        greyOut(button, kRowButton);
    // A battle report with attachState 0 has only the button for watching, which then sits at 0.
    // With both buttons they sit at 32 and -32.
    const bool hasAction = !isBattle || mail->attachState != 0;
    scene()->setChildVisible("grpbtn", hasAction);
    scene()->setChildVisible("grp_watch", isBattle);
    constexpr float kApart = 32; // the distance of two buttons from the middle; a single button is centred
    scene()->setChildPosY("grpbtn", isBattle ? kApart : 0);
    scene()->setChildPosY("grp_watch", hasAction ? -kApart : 0);
}

std::string MailItem::ageText(int64_t sent, int64_t now)
{
    constexpr int kMonth = 30, kYear = 365; // in days
    const auto then = Clock::local(sent), today = Clock::local(now);
    // Counts calendar days, not spans of 24 hours: a mail sent just before midnight is a day old
    // just after it. If it was sent on tm_yday 363 and today is tm_yday 1 of the next year, the
    // result is 365 + 1 - 363 = 3.
    const int days = kYear * (today.tm_year - then.tm_year) + today.tm_yday - then.tm_yday;
    // Also covers a sending time that lies ahead of the current time.
    if (days <= 0)
        return format("(%s)", StringManager::GetString(kTextToday));
    // 30 days are still shown as days, 31 become 1 month and 65 become 2, as the division rounds
    // down. There is no step to years, so 400 days are 13 months.
    return format("(%d%s)", days > kMonth ? days / kMonth : days,
        StringManager::GetString(days > kMonth ? kTextMonths : kTextMailDays));
}

void MailItem::setContent(const std::string& text, bool rich)
{
    constexpr unsigned kPreviewed = 35, kWhite = 0xFFFFFF; // the preview shows the first 35 characters
    auto* mails = MailManager::Instance();
    auto& preview = node<ZQTalkLabelTTF>("content");
    preview.setRich(rich);
    preview.setShowAll(rich);
    if (!rich) {
        preview.setTalkMsg(wholeCharacters(text, kPreviewed + 1), kWhite);
        // Reuses the laid-out markup of this mail, so that filling its row again needn't parse the
        // text. The cache is keyed by the mail's id and emptied in MailScene::onExit.
        preview.showAllMsg(kPreviewed);
    } else if (auto* laidOut = mails->getCacheRich(m_mailId)) {
        preview.setRichText(laidOut);
    } else {
        preview.setTalkMsg(asMarkup(text, kWhite), kWhite);
        // Comes after setTalkMsg, which gives the label the rich text for this mail.
        mails->cacheRich(m_mailId, preview.getRichText());
    }
    preview.setTouchEnable(false);
}

void MailItem::showNewIcon(bool show)
{
    scene()->setChildVisible("new_mark", show);
    if (show)
        place("new_mark", "publish/Common/UI/pve_new.ccbi").runAnimationByName("Default Timeline");
}

void MailItem::onAction()
{
    auto* mail = MailManager::Instance()->getCurMailTypeBaseInfoByMailID(m_mailId);
    if (!mail)
        return;
    MailManager::Instance()->readMail(mail);
    mail->isNew = false;
    // Draws the row again only after the mail's state has changed, so that caption and mark match
    // it.
    setMailInfo(mail);
    withView<MailScene>(kMailView, [](auto& box) { box.updateTagNum(); });

    // A system mail opens even if it holds a gift, which is claimed in the MailDetailPanel. A
    // friend's gift is claimed right here, and once it's claimed the button does nothing more.
    if (mail->type == eMailBattleRec)
        goToFight(mail->subType);
    else if (mail->type == eMailSystem || (mail->type == eMailFriend && !carriesGift(*mail)))
        openLetter(*mail);
    else if (mail->type == eMailFriend && mail->attachState > 0)
        DataPacketFactory::SendMailGetAttach(mail->id);
}

// Requests the recording of the battle, which is the attachment of a battle report.
void MailItem::onWatch()
{
    if (MailManager::Instance()->getCurMailTypeBaseInfoByMailID(m_mailId))
        DataPacketFactory::SendMailGetAttach(m_mailId);
}
