/*
 * Runs whole sessions through the game shell and the test server, then reads the managers'
 * singletons. These outlive a session, so they could carry one account's data into the next, lose
 * values after a refusal or miss a pushed change. Scripted PLAY steps alternate with direct
 * requests, and each group of requests is followed by a wait before its results are read.
 */
#include "Framework/ViewIds.h"
#include "GameUI/common/CommonListView.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/league/XMShopManager.h"
#include "ModelManager/people/ChatManager.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/people/MailManager.h"
#include "ModelManager/people/SocialRequests.h"
#include "network/protocol/ChatMessages.h"
#include "standin/servers.h"
#include "tests/shell/game.h"

using PeopleLoginTest = TitleTest;

TEST_F(PeopleLoginTest, FriendsMailAndLeagueBelongToTheAccount)
{
    auto* friends = FriendManager::Instance();
    auto* mails = MailManager::Instance();
    auto* chat = ChatManager::Instance();
    auto* leagues = XianMengDPManager::Instance();
    namespace factory = DataPacketFactory;
    for (unsigned id : { kLeagueView, kLeagueListView })
        ViewRegistry::add(id, TestView::create);

    // The advanced account goes first, so that anything it leaves behind shows up in the
    // newcomer's session. In the second round, the counts and names tied to `isAdvanced` have to
    // be 0 or empty.
    for (bool isAdvanced : { true, false }) {
        PLAY("login");
        PLAY("wait 4; until idle");
        EXPECT_FALSE(mails->getNeedFullList()) << "gifts may be waiting, even for a new player";
        EXPECT_EQ(friends->GetFriendInfoCount() > 0, isAdvanced);
        // Adds up three flags, so a sum of 1 or 2 fails in either round. A single flag left over
        // from the first account would give 1 instead of 0.
        EXPECT_EQ(friends->hasNewFriend() + friends->hasNewPresent() + friends->isRefluenceOpen(), isAdvanced ? 3 : 0);
        for (int type : { 0, 1, 2 })
            EXPECT_EQ(mails->getUnreadMailCount(type) > 0, isAdvanced) << type;
        EXPECT_EQ(friends->checkGetFriendNickName(chat->getLastPrivateGuid()), isAdvanced ? "Pepper" : "");
        EXPECT_EQ(chat->getPrivateChatNum(), isAdvanced);
        EXPECT_EQ(leagues->getXianmengName(), isAdvanced ? "Moths" : "");
        EXPECT_EQ(leagues->isXianmengRedhit(), isAdvanced);

        PLAY("server push player level=30"); // a lower level couldn't open the leagues
        DataPacketFactory::SendChatList(CProto::eChatWorld);
        DataPacketFactory::SendGetLeftFriendList();
        DataPacketFactory::SendZQCMD_CS_LEAGUE_ENTER();
        // The league's screen opens below the level-up popup.
        ASSERT_TRUE(until([&] { return openView(isAdvanced ? kLeagueView : kLeagueListView); }));
        EXPECT_GT(chat->getCurCachedChatCnt(), 0);
        EXPECT_EQ(friends->getLeftBonusCanSelectCount(), isAdvanced);
        EXPECT_EQ(leagues->hasXianmeng(), isAdvanced);
        if (isAdvanced) {
            // The wait below is for the mail's detail alone, so the member list is requested
            // first: back() needs a list that has already arrived.
            DataPacketFactory::SendZQCMD_CSC_LEAGUE_MEMBER_LIST(leagues->getXianmengGuid());
            DataPacketFactory::SendMailDetail(mails->getCurMailTypeBaseInfoByIdx(0)->id);
            ASSERT_TRUE(until([&] { return mails->getCurDetailMailInfo(kSystemMails); }));
            EXPECT_EQ(leagues->getMemberArray().back().identity, leagues->getMyXianmengIdentity());
            leagues->clearMemberData();
            PLAY("logout");
            ASSERT_EQ(servers().order("newcomer"), "");
        }
    }
}

TEST_F(PeopleLoginTest, ARefusalUndoesNothingThatThePlayerHas)
{
    auto* friends = FriendManager::Instance();
    auto* leagues = XianMengDPManager::Instance();
    namespace factory = DataPacketFactory;
    PLAY("login; until idle");
    int claims = friends->GetRemainPresentCount(), level = leagues->getXianmengLevel();
    // Both values must differ from 0, because a value that starts at 0 couldn't show a loss.
    ASSERT_GT(claims * level, 0);
    // A success is recorded first, so that the failure read at the end must come from the refusal
    // and not from an untouched record.
    CProto::ZQCMD_CSC_FRIEND_OPSC earlier;
    earlier.isSucceed = 1;
    friends->parseFriendOperation(earlier);

    PLAY("server refuse FRIEND_OP No; server refuse FRIEND_GET_PRESENT No; server refuse LEAGUE_BUILDINGLEVELUP No");
    DataPacketFactory::SendFriendOperation(CProto::eFriendOperation::accept, 518);
    DataPacketFactory::SendFriendGetPresent(true, 0);
    DataPacketFactory::SendZQCMD_CSC_LEAGUE_BUILDINGLEVELUP(70, 0, level);
    PLAY("until idle");
    EXPECT_FALSE(friends->GetOperationRet().success);
    EXPECT_EQ(friends->GetRemainPresentCount(), claims);
    EXPECT_EQ(leagues->getXianmengLevel(), level);
}

TEST_F(PeopleLoginTest, TheOpenStoreFollowsTheLeaguesValues)
{
    int fills = 0;
    struct Offer : engine::TableCell { };
    // The callback refers to the local `fills`, so no row may be filled once this function has
    // returned.
    CommonListView::addRows<Offer>(kListLeagueShop, [&](Offer&, int) { ++fills; });
    PLAY("login; until idle");
    ListManager::Instance()->setListContent(kListLeagueShop, kListLeagueShopSecond, kListNothing);
    ListManager::Instance()->setCurTagIdx(0);
    game->ShowPopup(kSelectionView);
    PLAY("until idle");
    ListManager::Instance()->setCommonListCount(30);

    PLAY("server push league contribution=70");
    EXPECT_EQ(textOf("label_shop_contribution"), "70");
    EXPECT_GT(fills, 0);
    game->ClosePopup(kSelectionView);
}
