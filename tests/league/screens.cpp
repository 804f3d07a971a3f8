/*
 * Checks the league's screens while the player's post, the league itself or the server's data
 * changes under them. Each test starts on the league's home as set up by the fixture. From there a
 * script walks to a screen, a server command changes the league, and the test looks at what the
 * screen and the managers make of it. Some tests send requests or feed replies directly, to get an
 * order of events that taps wouldn't give.
 */
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/league/XMShopManager.h"
#include "ModelManager/ListManager.h"
#include "network/protocol/LeagueManagementMessages.h"
#include "tests/support/play.h"

using namespace CProto;

namespace {
class LeagueHomeTest : public PlayTest {
protected:
    // The wait for idle lets the replies for the home arrive first, so that they don't mix with
    // what a test sends.
    void SetUp() override { PLAY("login; tap btn_youli; until view League; until idle"); }

    XianMengDPManager* leagues = XianMengDPManager::Instance();
};

TEST_F(LeagueHomeTest, WhoIsThrownOutEndsAtHomeFromAnyOfItsScreens)
{
    // Each road starts on the league's home, and the first one just stays there. The last ones end
    // in a popup above a list, so more than one view has to close.
    for (auto* road : { "until view League", "tap XMNoticeButton", "tap rankNode.btn", "tap eventNode.btn",
             "tap XMBuildNode_4.button; tap tab_02_btn", "tap userNode.btn; tap list_table_01[6].subOptBtn",
             "tap managerNode.btn; tap list_table_01[0].upgradeBtn" }) {
        SCOPED_TRACE(road);
        PLAY("%s; until idle; server league nobody; until view LeagueLost; back; until view Home; until idle", road);
        EXPECT_FALSE(leagues->hasXianmeng());
        EXPECT_FALSE(leagues->isXianmengRedhit());
        // Joins a league again and returns to its home, where the next road starts.
        PLAY("until view Home; server league leader; tap btn_youli; until view League");
    }
}

TEST_F(LeagueHomeTest, AQuestionAnsweredAfterTheLeagueIsLostDoesNoHarm)
{
    // The question about `fire` is still open when the league goes. Its "OK" then concerns a
    // member of a league that the player no longer has.
    PLAY("tap userNode.btn; tap list_table_01[6].subOptBtn; tap fire; server league nobody; tap \"OK\"; until idle");
    PLAY("tap btn_ok; until view Home");
}

TEST_F(LeagueHomeTest, ALostPostTakesItsTabsOptionsAndRowsAlong)
{
    // The second tab is open when the post is lost, so the screen has to return to the members as
    // well as remove the tab.
    PLAY("tap userNode.btn; tap tab_02_btn; until member agreeAllBtn; server league member");
    PLAY("until gone tab_02_btn; until gone agreeAllBtn; expect list_table_01[7].name Oakley; expect memberNum 8/32");

    // The options were opened with a member's rights. The new post closes them, since their
    // buttons would no longer fit.
    PLAY("tap list_table_01[5].subOptBtn; until member chat; until gone fire; server league elder; until view "
         "LeagueMembers");
    PLAY("until member tab_02_btn; until member list_table_01[6].gongxianNode");
    // An elder's rights depend on the row: the member in row 5 can be thrown out but not
    // appointed, and the one in row 7 can't be thrown out either.
    PLAY("tap list_table_01[5].subOptBtn; until member fire; until gone appoint; back");
    PLAY("tap list_table_01[7].subOptBtn; until member chat; until gone fire; back; tap backbtn");

    PLAY("tap managerNode.btn; repeat 3 drag list_table_01 by 0,500; until member broadcastBtn; until gone dismissBtn");
    PLAY("server league member; until gone broadcastBtn; server league leader");
    // The dialog is opened as leader and confirmed as member, so the right has to be checked at
    // the confirmation too.
    PLAY("tap list_table_01[8].upgradeBtn; until view LeagueBuilding; server league member; tap btn_ok; until text "
         "$OnlyLeadersMay");
}

TEST_F(LeagueHomeTest, AnUpgradeNeedsProsperityAndANextLevel)
{
    PLAY("tap managerNode.btn");
    // std::stoi stops at the first character that isn't a digit, so the label has to show the bare
    // number.
    const auto cost = std::stoi(textOf("list_table_01[0].flourishCost"));
    // Looks the label up anew each time, as the row may have been rebuilt since the last message.
    auto colour = [] { return shown("list_table_01[0].flourishCost")->getColor(); };
    PLAY("server league prosperity %d", cost);
    EXPECT_EQ(colour(), (engine::Color { 255, 255, 0 }));
    // One less than the cost is the edge: the exact cost is enough and shows yellow, this shows
    // red and is refused.
    PLAY("server league prosperity %d", cost - 1);
    EXPECT_EQ(colour(), (engine::Color { 255, 0, 0 }));
    PLAY("tap list_table_01[0].upgradeBtn; tap btn_ok; until text $TooLittleProsperity; until view LeagueManage");

    // 10 is the highest level. At 9 the dialog still opens and names the next level as the top; at
    // 10 it doesn't open, and the player stays on the list.
    PLAY("server league level 9; tap list_table_01[0].upgradeBtn; expect nextLevel \"Top level\"; tap btn_cancle");
    PLAY("server league level 10; until member list_table_01[0].upgrade_finishNode");
    PLAY("tap list_table_01[0].upgradeBtn; until text \"Top level\"; until view LeagueManage");
}

TEST_F(LeagueHomeTest, MembersWhoAreToldTwiceStandOnceAndTheHomeKeepsItsBadges)
{
    PLAY("tap userNode.btn; until idle");
    // The members are asked for once more and the applicants twice. Replies have to replace or
    // merge what is held: appending would give more than 8 and 3.
    DataPacketFactory::SendZQCMD_CSC_LEAGUE_MEMBER_LIST(leagues->getXianmengGuid());
    for (int i = 0; i < 2; ++i)
        DataPacketFactory::SendZQCMD_CSC_LEAGUE_APPLICANTS_LIST(leagues->getXianmengGuid());
    PLAY("until idle");
    EXPECT_EQ(leagues->getMemberArray().size(), 8u);
    EXPECT_EQ(leagues->getApplicantNum(), 3);
    PLAY("tap backbtn; until member userNode.dot; server league member; until gone userNode.dot");
}

TEST_F(LeagueHomeTest, TheArrowTurnsBackHoweverItsOptionsClose)
{
    PLAY("tap userNode.btn; tap list_table_01[6].subOptBtn; until view LeagueMemberOptions");
    EXPECT_EQ(shown("list_table_01[6].subOptBtn")->getRotation(), 180);
    // Closes the options without choosing any, a way out on which the arrow could easily be left
    // turned.
    PLAY("back; until view LeagueMembers");
    EXPECT_EQ(shown("list_table_01[6].subOptBtn")->getRotation(), 0);
}

TEST_F(LeagueHomeTest, ANoticeIsSentAsOneLineAndOneThatIsTooLongStartsEmpty)
{
    auto noticeIs = [&](const std::string& text) {
        ZQCMD_CSC_LEAGUE_ATTR_SYNCSC sync;
        // The bit marks the notice as the field that this message carries.
        sync.present = { 1 << sync.leagueNotice };
        sync.notice = text;
        leagues->parseXianmengAttSync(sync);
        game->ShowPopup(kLeagueNoticeView);
    };
    // 40 characters, but 41 bytes in UTF-8, because é takes two. It has to pass a limit of 40, so
    // characters are counted; one more makes 41, and the field starts empty.
    const std::string longest = "Thirty-nine letters and then one more: é";
    noticeIs(longest);
    PLAY("tap btnsend; until view League; until idle");
    EXPECT_EQ(leagues->getXianmengNotice(), longest);
    noticeIs(longest + "!");
    PLAY("expect cnt 0/40");
}

TEST_F(LeagueHomeTest, AStoresRepliesGoToTheListThatTheyAreAbout)
{
    auto& shop = *XMShopManager::Instance();
    PLAY("tap XMBuildNode_4.button; until idle");
    DataPacketFactory::Send_ZQCMD_CSC_LEAGUE_STORE_LIST(eLeagueStoreType::renewed);
    PLAY("until idle");
    // The reply for the other list fills stocks[1] only. The list on the screen keeps its 10
    // entries instead of shrinking to 3.
    EXPECT_EQ(ListManager::Instance()->getCommonListCount(), 10);
    // An assertion that stops the test, because back() below needs a list that isn't empty.
    ASSERT_EQ(shop.stocks[1].size(), 3u);

    // Both of the store's lists have an entry with the id 1. The player buys from the list `fixed`, but the other
    // list is selected when the reply arrives. Only the entry in `fixed` may change.
    DataPacketFactory::Send_ZQCMD_CSC_LEAGUE_STORE_EXCHANGE(eLeagueStoreType::fixed, 1);
    shop.type = eLeagueStoreType::renewed;
    PLAY("until idle");
    EXPECT_EQ(shop.stocks[0].back().remaining, 2);
    EXPECT_EQ(shop.stocks[1].back().remaining, 1);
}

TEST_F(LeagueHomeTest, TheStoresLevelOpensOffersAndItsRaritiesAreRenewed)
{
    PLAY("server league store 2; tap XMBuildNode_4.button; until member list_table_01[\"Silver Chest\"].btn_exchange");
    // At level 2 the chest's button is there but can't be tapped, and the second tab only names
    // the level it needs.
    PLAY("not tap list_table_01[\"Silver Chest\"].btn_exchange; tap tab_02_btn; until text \"must reach level 3\"");
    PLAY("server league store 3; tap tab_02_btn; expect list_table_02[1].label_name \"Anvil Song\"");
    // Moves the server's time on first, so that new offers are ready when the game's own
    // countdown, cut to 2 here, runs out and the list is renewed.
    PLAY("server pass 21600");
    XMShopManager::Instance()->renewal = Countdown(2);
    PLAY("expect label_fresh_cd 00:00:01; expect list_table_02[1].label_name \"House Call\"");
}

TEST_F(LeagueHomeTest, ASearchOffersNoFurtherPage)
{
    for (auto* search : { "", "e" }) {
        ZQCMD_CSC_LEAGUE_LISTSC page;
        // 45 leagues in all and one on this page, so there is more to view. The button for it may
        // appear only with the empty search, for which `!*search` is true. The league's text is
        // cut after 12 characters, "Stand still,", and gets three dots.
        page.total = 45;
        page.leagues = { { 71, "Herons", "Wren", 3, 30, "Stand still, then strike.", 8 } };
        page.search = search;
        game->ChangeView(kGameScene, kHomeView);
        leagues->parseZQCMD_CSC_LEAGUE_LIST(page);
        PLAY("expect listTabel[0].xmGonggaoLabel \"Stand still,...\"");
        EXPECT_EQ(shown("viewmoreBtn") != nullptr, !*search);
    }
}

TEST_F(LeagueHomeTest, TheRankingBoardOffersToApplyOnlyToWhoHasNoLeague)
{
    // Inserted into both scripts below, because losing the league leads home and the board has to
    // be reached again.
    const char* toBoard = "tap btn_list; tap add_item_01; tap \"League\"; expect rank_list_view[0].xmNameLabel Herons";
    PLAY("back; %s; expect XMRankLabel \"Rank 4\"; until gone xmShenqingButton", toBoard);
    PLAY("server league nobody; tap btn_ok; %s; tap rank_list_view[0].xmShenqingButton", toBoard);
    PLAY("expect rank_list_view[0].xmButtonLabel \"Cancel\"");
}

}
