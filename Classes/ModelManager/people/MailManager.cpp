/*
 * Keeps the player's mails in one box for each mail type, with a count of unread mails per box.
 * Lists from the server either replace everything or add to it, and both pass through receive().
 * Mails that the player has seen are remembered by type and id, so a later list doesn't announce
 * them again. Deletions and attachment states change here when the server's reply arrives, not
 * when the request is sent.
 */
#include "ModelManager/people/MailManager.h"

#include "Base/TextIds.h"
#include "Extensions/ZQText.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/people/SocialRequests.h"

using namespace CProto;

MailManager* MailManager::Instance()
{
    // Never destroyed. Otherwise it would release its cached texts at the end of the program, when the engine is gone.
    static auto* manager = new MailManager;
    return manager;
}

MailManager::MailManager() = default;

int MailManager::getMailCount(int type) const
{
    // An unknown type counts as an empty box.
    auto* box = atIndex(m_boxes, type);
    return box ? int(box->mails.size()) : 0;
}

MailBaseInfo* MailManager::getCurMailTypeBaseInfoByIdx(int index) const
{
    auto* box = atIndex(m_boxes, m_type);
    auto* mail = box ? atIndex(box->mails, index) : nullptr;
    return mail ? mail->get() : nullptr;
}

MailBaseInfo* MailManager::findIn(int type, uint64_t id) const
{
    auto* box = atIndex(m_boxes, type);
    auto* mail = box ? firstWith(box->mails, &MailBaseInfo::id, id) : nullptr;
    return mail ? mail->get() : nullptr;
}

MailBaseInfo* MailManager::find(int lists, uint64_t id) const
{
    // `lists` has one bit per mail type: the type 2, for example, is searched if the bit 1 << 2 =
    // 4 is set. If an id is in several lists, the first in this order wins.
    for (int type : { eMailSystem, eMailFriend, eMailBattleRec })
        if (auto* mail = lists & 1 << type ? findIn(type, id) : nullptr)
            return mail;
    return nullptr;
}

std::string MailManager::getSenderNameByGuid(uint64_t guid) const
{
    return valueAt(m_senders, guid);
}

int MailManager::getUnreadMailCount(int type) const
{
    auto* box = atIndex(m_boxes, type);
    return box ? box->unread : 0;
}

void MailManager::readMail(MailBaseInfo* mail)
{
    if (!mail)
        return;
    // The count drops on each call, whatever `read` was before, so call this once for a mail that
    // is still unread.
    mail->read = 1;
    countAsRead(*mail);
}

void MailManager::countAsRead(const MailBaseInfo& mail)
{
    // The count may already be 0, because clearNewMail() resets it when the list is shown, before
    // the mails are read. The check keeps it from becoming negative.
    if (auto* box = atIndex(m_boxes, mail.type); box && box->unread > 0)
        --box->unread;
}

void MailManager::clearNewMail(int type)
{
    if (auto* box = atIndex(m_boxes, type)) {
        box->unread = 0;
        for (auto& mail : box->mails)
            if (mail->isNew)
                m_seen.emplace(type, mail->id);
    }
    // Other boxes may still have new mails, so the flag can't simply be set to false.
    m_hasNew = getNewMailCntTot() != 0;
}

template <class Info>
void MailManager::receive(eMailType type, const auto& mails)
{
    auto& box = m_boxes[type];
    for (auto& sent : mails) {
        // A known mail is updated in place, so pointers to it stay valid. Sorting doesn't affect
        // them either, because the box holds unique pointers.
        auto* mail = findIn(type, sent.base.mailid);
        if (!mail)
            mail = box.mails.emplace_back(std::make_unique<Info>()).get();
        // `Info` has to be the class that belongs to `type`. The cast isn't checked, and setInfo()
        // isn't virtual.
        static_cast<Info*>(mail)->setInfo(sent);
        if (mail->isNew && !m_seen.contains({ type, mail->id })) {
            m_hasNew = true;
            ++box.unread;
        }
    }
    // Puts the newest mails first. Mails with the same time keep their order.
    std::ranges::stable_sort(box.mails, std::greater {}, &MailBaseInfo::sendTime);
}

void MailManager::parseMailList(const ZQCMD_CSC_MAIL_LISTSC& list)
{
    if (list.complete()) {
        // Keeps these values, because the player may be reading or writing a mail. ReleaseData would reset them.
        const auto place = std::tuple(m_type, m_detailId, m_receiver, m_seen);
        // Empties the boxes and their counts, so that receive() starts from zero and mails missing
        // from the complete list disappear.
        ReleaseData();
        std::tie(m_type, m_detailId, m_receiver, m_seen) = place;
        m_needsFullList = false;
    } else {
        m_hasNew = true;
    }
    receive<SysMailInfo>(eMailSystem, list.system_mails);
    receive<FriendMailInfo>(eMailFriend, list.friend_mails);
    receive<BattelRecMailInfo>(eMailBattleRec, list.battle_mails);
    // Has to follow the three receive() calls, which raise the counts that this resets. The other
    // boxes keep theirs.
    if (openView(kMailView))
        clearNewMail(m_type); // the player sees the new mails at once
    // The guid is read as a signed number, so 0 and values with the top bit set aren't stored.
    // try_emplace keeps the first name that came for a guid.
    for (auto& mail : list.friend_mails)
        if (int64_t(mail.senderguid) > 0)
            m_senders.try_emplace(mail.senderguid, mail.sendername);
}

void MailManager::parseMailDetail(const ZQCMD_CSC_MAIL_DETAILSC& reply)
{
    auto& head = reply.detail.base;
    auto* mail = findIn(head.mailtype, head.mailid);
    // The mail may have been deleted while the request was under way. In that case, no popup
    // opens.
    if (!mail)
        return;
    if (mail->read == 0 && head.isread == 1)
        countAsRead(*mail);
    mail->setDetailInfo(reply.detail);
    // parseMailDelRes() compares deleted ids with this one to decide whether the popup has to
    // close.
    m_detailId = mail->id;
    CGame::Instance()->ShowPopup(kMailDetailView);
}

void MailManager::parseMailSendRes(const ZQCMD_CSC_MAIL_SENDSC& reply)
{
    // Here 0 means success. After a failure, the view for writing stays open.
    bool sent = reply.result == 0;
    if (sent)
        CGame::Instance()->ClosePopup(kMailSendView);
    ZQTipManager::Instance()->ShowCenterTip(sent ? kTextMailSent : kTextMailNotSent, 3);
}

void MailManager::parseMailAttach(const ZQCMD_CSC_MAIL_GET_ATTACHSC& reply)
{
    for (auto& head : reply.mails)
        if (auto* mail = getBaseMailByID(head.mailid))
            mail->attachState = int8_t(head.attachstate);
}

void MailManager::checkUnreadSortDelete()
{
    // Captures the type, because m_type may change before the player answers.
    auto deleteRead = [type = m_type] { DataPacketFactory::SendMailDelete(true, 0, type); };
    // With an empty list there's nothing to confirm, so the request goes out without a dialog.
    if (getCurMailTypeCnt() == 0)
        return deleteRead();
    // Reports about battles have no attachments. In the other boxes, one mail with something left
    // to take is enough for the stronger warning, even if that mail is unread.
    bool somethingWaits = m_type != eMailBattleRec
        && firstWhere(m_boxes[size_t(m_type)].mails, [](auto& mail) { return mail->attachState > 0; });
    ZQTipManager::Instance()->ShowDialog(
        { .text = somethingWaits ? kTextReallyDeleteDespiteGifts : kTextReallyDeleteMail,
            .left = { kTextYes, deleteRead },
            .right = { kTextCancel } });
}

void MailManager::parseMailDelRes(const ZQCMD_CSC_MAIL_DELETESC& reply)
{
    for (auto id : reply.mailids)
        deleteMail(id);
    // Closes the detail view if its mail was among the deleted ones, so that it doesn't show a
    // mail that is gone.
    if (std::ranges::count(reply.mailids, m_detailId) > 0)
        CGame::Instance()->ClosePopup(kMailDetailView);
}

void MailManager::deleteMail(uint64_t id)
{
    for (auto& box : m_boxes)
        if (eraseFirstWith(box.mails, &MailBaseInfo::id, id))
            return;
}

void MailManager::cacheRich(uint64_t id, ZQText* text)
{
    // If there's already a text for this id, it stays and the new one isn't stored.
    if (int64_t(id) > 0 && text)
        m_previews.try_emplace(id, text);
}

ZQText* MailManager::getCacheRich(uint64_t id) const
{
    // Null if nothing is cached. The cache may hold the last reference, so don't use the pointer
    // after clearCacheRich().
    return valueAt(m_previews, id).get();
}

void MailManager::clearCacheRich()
{
    m_previews.clear();
}

void MailManager::ReleaseData()
{
    m_boxes = {};
    m_senders.clear();
    m_seen.clear();
    clearCacheRich();
    m_type = eMailSystem;
    m_detailId = m_receiver = 0;
    m_hasNew = false;
    // Stays true until parseMailList() gets a complete list. A partial list doesn't change it.
    m_needsFullList = true;
}
