/*
 * Plays the server's side of the mail messages and checks what the mail manager keeps and which
 * screen, tip or dialog the player gets. A list message brings mails of three types, and later
 * replies about details, attachments and deletion refer to those mails by id. The manager has one
 * selected type at a time, which decides what is read by index, so tests have to mind who selected
 * it last.
 */
#include "Extensions/ZQText.h"
#include "ModelManager/people/MailManager.h"
#include "ModelManager/people/SocialRequests.h"
#include "tests/people/people.h"

using namespace CProto;

namespace {

struct Sent {
    eMailType type;
    uint64_t id;
    uint32_t time = 0;
    bool isNew = false, attached = false;
    uint64_t sender = 0;
    std::string name = "";
};

class MailTest : public PeopleTest {
protected:
    // Flag 1 makes the list replace everything that is held, while a list with flag 2 or with no
    // flags is merged. All mails get the same body, so that a test can search the log for it.
    void listComes(std::initializer_list<uint8_t> flags, std::initializer_list<Sent> all)
    {
        tell<ZQCMD_CSC_MAIL_LISTSC>([&](auto& list) {
            list.flags = flags;
            for (auto& sent : all) {
                Mail mail { { sent.id, sent.type, 0, 0, sent.isNew, sent.attached }, "", sent.time, "secret words" };
                if (sent.type == eMailSystem)
                    list.system_mails.push_back({ mail, sent.attached });
                else if (sent.type == eMailFriend)
                    list.friend_mails.push_back({ mail, sent.attached, sent.sender, sent.name });
                else
                    list.battle_mails.push_back({ mail, sent.sender, sent.name, 1 });
            }
        });
    }
    // Leaves `type` selected. The size of the result serves as the next index, so the loop ends at
    // the first null.
    Guids ids(eMailType type)
    {
        mails->setMailType(type);
        Guids all;
        while (auto* mail = mails->getCurMailTypeBaseInfoByIdx(int(all.size())))
            all.push_back(mail->id);
        return all;
    }
    using Counts = std::array<int, 3>;
    Counts unread() { return { mails->getUnReadSysCnt(), mails->getUnReadFriCnt(), mails->getUnReadBatCnt() }; }

    MailManager* mails = MailManager::Instance();
};

TEST_F(MailTest, AFullListReplacesAndAnyOtherAdds)
{
    listComes({ 3 },
        { { eMailSystem, 1, 10 }, { eMailSystem, 2, 0x90000000 }, { eMailFriend, 3, 5, false, false, 8, "Fern" } });
    // Newest first. 0x90000000 comes before 10, which it wouldn't if times were compared as signed
    // 32-bit numbers, where it is negative.
    EXPECT_EQ(ids(eMailSystem), (Guids { 2, 1 }));
    EXPECT_FALSE(mails->getHasNewMail());
    listComes({}, {});
    EXPECT_TRUE(mails->getHasNewMail());

    // The second round brings ids that are already held. The lists don't grow, yet the unread
    // counts rise in each round: one new system mail sent twice gives 2.
    for (int again = 0; again < 2; ++again)
        listComes({ 2 },
            { { eMailSystem, 4, 20, true }, { eMailFriend, 5, 6, false, false, 8, "Renamed" },
                { eMailFriend, 6, 1, false, false, ~0ull, "Nobody" }, { eMailBattleRec, 7, 0, true } });
    EXPECT_EQ(ids(eMailSystem), (Guids { 2, 4, 1 }));
    EXPECT_EQ(ids(eMailFriend), (Guids { 5, 3, 6 }));
    EXPECT_EQ(unread(), (Counts { 2, 0, 2 }));
    // Sender 8 keeps the name from his first mail and ~0 has no name on record, so the joined text
    // is just Fern. Only the full list below brings in the new name.
    EXPECT_EQ(mails->getSenderNameByGuid(8) + mails->getSenderNameByGuid(~0ull), "Fern");
    EXPECT_TRUE(mails->getBattleRecMailByID(7)->won);
    for (auto& line : engine::recentLog())
        EXPECT_EQ(line.find("secret"), line.npos);

    mails->setSendGuid(8);
    listComes({ 1 }, { { eMailFriend, 5, 6, true, false, 8, "Renamed" } });
    EXPECT_EQ(mails->getSendGuid(), 8u) << "somebody may be writing to him";
    EXPECT_EQ(ids(eMailSystem), Guids {});
    EXPECT_EQ(unread(), (Counts { 0, 1, 0 }));
    EXPECT_EQ(mails->getSenderNameByGuid(8), "Renamed");
}

TEST_F(MailTest, ReadingLowersTheCountsAndLookingClearsThem)
{
    listComes({ 1 }, { { eMailSystem, 1, 0, true }, { eMailSystem, 2, 0, true }, { eMailFriend, 3, 0, true } });
    // The same mail is read three times. The count drops with each call, from 2 to 1 to 0, and
    // then stays at 0.
    for (int left : { 1, 0, 0 }) {
        mails->readMail(mails->getBaseMailByID(1));
        EXPECT_EQ(unread(), (Counts { left, 1, 0 }));
    }
    mails->clearNewMail(eMailSystem);
    EXPECT_TRUE(mails->getHasNewMail());
    mails->clearNewMail(eMailFriend);
    EXPECT_FALSE(mails->getHasNewMail());
}

TEST_F(MailTest, AMailIsOpenedEmptiedAndDeleted)
{
    // The friend mail and the battle mail share the id 2, so an id alone doesn't identify a mail.
    // No system mail has that id, which is why the first reply below opens nothing.
    listComes({ 1 }, { { eMailSystem, 1 }, { eMailFriend, 2, 0, true, true }, { eMailBattleRec, 2 } });
    auto open = [&](eMailType type) {
        tell<ZQCMD_CSC_MAIL_DETAILSC>([&](auto& reply) {
            reply.detail = { { 2, type, 0, 1 }, { { 1, 0, 500 }, { 3, 12, 1 } } };
        });
    };
    open(eMailSystem);
    open(eMailType(200));
    EXPECT_EQ(game->CurViewID(), kHome);
    open(eMailFriend);
    EXPECT_EQ(game->CurViewID(), kMailDetailView);
    auto* mail = engine::as<FriendMailInfo>(mails->getCurDetailMailInfo(kAllMails));
    ASSERT_TRUE(mail && mail->hasDetail && !mail->read);
    EXPECT_EQ(unread(), (Counts { 0, 0, 0 }));
    game->ClosePopup();
    // A repeated detail has to replace the attachments, as appending them would give 4.
    open(eMailFriend);
    ASSERT_EQ(mail->attachments.size(), 2u);
    EXPECT_EQ(mail->attachments[1].id, 12u);
    EXPECT_FALSE(mails->getCurDetailMailInfo(kSystemMails));

    // The unknown id comes first, so a loop that stopped there wouldn't reach mail 2.
    tell<ZQCMD_CSC_MAIL_GET_ATTACHSC>([](auto& reply) { reply.mails = { { 404 }, { 2 } }; });
    EXPECT_EQ(std::pair(mail->attachState, mail->hasAttach), std::pair(0, 1));

    tell<ZQCMD_CSC_MAIL_DELETESC>([](auto& reply) { reply.mailids = { 1, 404 }; });
    EXPECT_EQ(game->CurViewID(), kMailDetailView);
    tell<ZQCMD_CSC_MAIL_DELETESC>([](auto& reply) { reply.mailids = { 2 }; });
    EXPECT_EQ(game->CurViewID(), kHome);
    EXPECT_EQ(ids(eMailFriend), Guids {});
    EXPECT_EQ(ids(eMailBattleRec), Guids { 2 });
}

TEST_F(MailTest, DeletingAllThatIsReadAsksFirst)
{
    mails->checkUnreadSortDelete();
    EXPECT_EQ(dialogText(), "(none)");
    EXPECT_EQ(asked<ZQCMD_CSC_MAIL_DELETECS>().all_read, 1);

    auto fullListComes = [this] {
        listComes(
            { 1 }, { { eMailSystem, 1 }, { eMailFriend, 2, 0, false, true }, { eMailBattleRec, 3, 0, false, true } });
    };
    fullListComes();
    // The friend mail has an attachment and gets its own question, 607. The battle mail carries
    // the same flag but gets 606, like the plain system mail.
    for (auto [type, question] : { std::pair { eMailSystem, 606 }, { eMailFriend, 607 }, { eMailBattleRec, 606 } }) {
        mails->setMailType(type);
        mails->checkUnreadSortDelete();
        step(0.5);
        EXPECT_EQ(dialogText(), text(question));
        EXPECT_FALSE(packets->NeedSendData());
        // While the dialog is open, a new list selects another type of mails. The dialog must still delete those of
        // `type`.
        fullListComes();
        tap(engine::findMember("leftNode"));
        auto request = asked<ZQCMD_CSC_MAIL_DELETECS>();
        EXPECT_EQ(std::tuple(request.mailtype, request.all_read, request.mailids.size()), std::tuple(type, 1, 0));
    }
    DataPacketFactory::SendMailDelete(false, 2, eMailFriend);
    auto one = asked<ZQCMD_CSC_MAIL_DELETECS>();
    EXPECT_EQ(Guids(one.mailids.begin(), one.mailids.end()), Guids { 2 });
}

TEST_F(MailTest, ThePopupStaysUntilTheMailIsSent)
{
    game->ShowPopup(kMailSendView);
    // The failure comes first, because the success closes the popup that the failure must leave
    // open.
    for (auto [result, said, top] : { std::tuple { 3, 408, kMailSendView }, { 0, 407, kHomeView } }) {
        ZQCMD_CSC_MAIL_SENDSC reply;
        reply.result = uint16_t(result);
        hear(reply);
        tick();
        EXPECT_EQ(takeTip(), text(said));
        EXPECT_EQ(game->CurViewID(), top);
    }
}

TEST_F(MailTest, AMailKeepsItsFirstPreview)
{
    auto preview = [] { return ZQText::Create("<S>words</S>", 100, 22, kInk); };
    // A weak reference doesn't keep the preview alive, so after step() it tells whether the cache
    // does. The second preview for mail 1 is ignored, id 0 isn't stored, and a new login empties
    // the cache.
    engine::WeakRef first = preview();
    mails->cacheRich(1, first);
    mails->cacheRich(1, preview());
    mails->cacheRich(0, preview());
    step();
    EXPECT_TRUE(first && mails->getCacheRich(1) == first);
    EXPECT_FALSE(mails->getCacheRich(0));
    logIn();
    EXPECT_FALSE(first);
}

}
