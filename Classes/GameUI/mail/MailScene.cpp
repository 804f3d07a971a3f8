/*
 * Runs the mailbox: the MailManager holds the mails and the current type, and this screen shows
 * the list for that type with its counts. Choosing a tab ends the visit to the old list, switches
 * the manager's type and loads the new list from its start. Replies from the server reload the
 * list in place.
 */
#include "GameUI/mail/MailScene.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/mail/MailItem.h"
#include "ModelManager/people/MailManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

bool MailScene::init()
{
    if (!loadScene("publish/Common/UI/liebiao_bg_mail.ccbi"))
        return false;
    m_music = "zhujiemian";
    // The strip's tab numbers are passed on as mail types, so the order of the tabs must follow
    // the CProto::eMailType values.
    m_tabs.setUp(*this,
        { { "tab_01_node", kTextSystem }, { "tab_02_node", kTextFriendsMail }, { "tab_03_node", kTextBattles } },
        &MailScene::onSelectTag, kCountingTab);
    // A mail counts as seen as soon as its row is created, so the list has no rows until this screen is visible. When
    // the player leaves the list, these mails are no longer marked as new.
    showList<MailItem>("mail_table",
        { .cellSize = { 606, 137 },
            .count = [this] { return isRunning() ? MailManager::Instance()->getCurMailTypeCnt() : 0; },
            .fill =
                [this](MailItem& row, int index) {
                    if (auto* mail = MailManager::Instance()->getCurMailTypeBaseInfoByIdx(index)) {
                        row.setMailInfo(mail);
                        // Ids are stored because the mails themselves may be gone by the time
                        // leaveList runs.
                        m_seen.insert(mail->id);
                    }
                } });
    bind({ { "btn_write", [] { CGame::Instance()->ShowPopup(kMailSendView); }, kTouchDown },
        { "btn_all_delete", [] { MailManager::Instance()->checkUnreadSortDelete(); } } });
    listen({ ZQCMD_CSC_MAIL_LIST, ZQCMD_CSC_MAIL_DELETE, ZQCMD_CSC_MAIL_GET_ATTACH }, &MailScene::reloadMailData);
    return true;
}

void MailScene::onEnter()
{
    // Must come first: until the screen is running the list reports 0 rows, and the tab opened
    // next would stay empty.
    Screen::onEnter();
    m_tabs.open(MailManager::Instance()->getMailType());
}

void MailScene::onExit()
{
    Screen::onExit();
    leaveList();
    MailManager::Instance()->clearCacheRich();
}

// Looks only among mails of the current type, so it must run before setMailType. Mails deleted
// meanwhile are skipped, and m_seen is empty afterwards.
void MailScene::leaveList()
{
    for (auto id : std::exchange(m_seen, {}))
        if (auto* mail = MailManager::Instance()->getCurMailTypeBaseInfoByMailID(id))
            mail->isNew = false;
}

void MailScene::openTab(int type)
{
    // Opening the current tab again would end the visit and scroll the list back to its start.
    if (type != MailManager::Instance()->getMailType())
        m_tabs.open(type);
}

void MailScene::onSelectTag(int type)
{
    leaveList();
    MailManager::Instance()->setMailType(type);
    MailManager::Instance()->clearNewMail(type);
    reloadListFromStart("mail_table");
    showCounts();
}

// Unlike onSelectTag, leaves m_seen alone, so mails that were just listed keep their mark as new.
void MailScene::reloadMailData()
{
    m_tabs.select(MailManager::Instance()->getMailType());
    reloadList("mail_table");
    showCounts();
}

void MailScene::showCounts()
{
    auto* mails = MailManager::Instance();
    // The limit is 50 for system mails and 40 for the other two types. With 40 of 40, "full" is
    // shown.
    const int count = mails->getCurMailTypeCnt(), capacity = mails->getMailType() == CProto::eMailSystem ? 50 : 40;
    scene()->setLableTTF("list_count", format("%d/%d", count, capacity));
    scene()->setChildVisible("full", count >= capacity);
    // While the manager still needs the full list, a count of 0 doesn't prove that the mailbox is
    // empty.
    scene()->setChildVisible("empty", count == 0 && !mails->getNeedFullList());
    updateTagNum();
}

// MailItem calls this too, after a tap on a row has marked a mail as read.
void MailScene::updateTagNum()
{
    for (int type : { CProto::eMailSystem, CProto::eMailFriend, CProto::eMailBattleRec })
        m_tabs.showCount(type, MailManager::Instance()->getUnreadMailCount(type));
}
