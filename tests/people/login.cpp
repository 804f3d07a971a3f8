#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/people/ChatManager.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/people/MailManager.h"
#include "network/commands/DataPacketFactory.h"
#include "network/protocol/ChatMessages.h"
#include "standin/servers.h"
#include "tests/support/play.h"

using PeopleLoginTest = TitleTest;

TEST_F(PeopleLoginTest, AnOldHandHasCompanyAndTheNextPlayerNone)
{
    auto* friends = FriendManager::Instance();
    auto* mails = MailManager::Instance();
    auto* chat = ChatManager::Instance();
    auto* leagues = XianMengDPManager::Instance();
    auto* factory = DataPacketFactory::Instance();
    for (unsigned id : { kLeagueView, kLeagueListView })
        ViewRegistry::add(id, TestView::create);

    for (bool oldHand : { true, false }) {
        PLAY("login");
        PLAY("wait 4; until idle");
        EXPECT_EQ(!mails->getNeedFullList(), oldHand) << "a new player doesn't ask";
        EXPECT_EQ(friends->GetFriendInfoCount() > 0, oldHand);
        EXPECT_EQ(friends->hasNewFriend() + friends->hasNewPresent() + friends->isRefluenceOpen(), oldHand ? 3 : 0);
        for (int type : { 0, 1, 2 })
            EXPECT_EQ(mails->getUnreadMailCount(type) > 0, oldHand) << type;
        EXPECT_EQ(friends->checkGetFriendNickName(chat->getLastPrivateGuid()), oldHand ? "Pepper" : "");
        EXPECT_EQ(chat->getPrivateChatNum(), oldHand);
        EXPECT_EQ(leagues->getXianmengName(), oldHand ? "Moths" : "");
        EXPECT_EQ(leagues->isXianmengRedhit(), oldHand);

        factory->SendChatList(CProto::eChatWorld);
        factory->SendGetLeftFriendList();
        factory->SendZQCMD_CS_LEAGUE_ENTER();
        ASSERT_TRUE(until([&] { return game->CurViewID() == (oldHand ? kLeagueView : kLeagueListView); }));
        EXPECT_GT(chat->getCurCachedChatCnt(), 0);
        EXPECT_EQ(friends->getLeftBonusCanSelectCount(), oldHand);
        EXPECT_EQ(leagues->hasXianmeng(), oldHand);
        if (oldHand) {
            factory->SendZQCMD_CSC_LEAGUE_MEMBER_LIST(leagues->getXianmengGuid());
            factory->SendMailDetail(mails->getCurMailTypeBaseInfoByIdx(0)->id);
            ASSERT_TRUE(until([&] { return mails->getCurDetailMailInfo(kSystemMails); }));
            EXPECT_EQ(leagues->getMemberArray().back().identity, leagues->getMyXianmengIdentity());
            leagues->clearMemberData();
            PLAY("logout");
            ASSERT_EQ(servers().order("newcomer"), "");
        }
    }
}
