// How the screens of the affection feature handle the back key, refused requests, a lost connection and invalid data.

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/generalAdmire.pb.h"
#include "Model/scenario.pb.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/affection/WorldMapManager.h"
#include "network/protocol/ScenarioMessages.h"
#include "tests/support/flaws.h"
#include "tests/support/play.h"

namespace {

constexpr int kBarnaby = 85, kWren = 95, kPearl = 121, kCormac = 12;

class MeetingTest : public PlayTest {
protected:
    testing::AssertionResult meet(int general)
    {
        if (!affection->onDirectVisit(general))
            return testing::AssertionFailure() << "not at home";
        return play("until idle; wait 0.4");
    }

    // Checks that the buttons of the screen AffectionPlace are shown again, and that one of them works.
    testing::AssertionResult hasButtons()
    {
        // Opening the Gift view proves more than a visible button would. The steps end on
        // AffectionPlace again, so the next entry of a test can start from there.
        return play("until view AffectionPlace; wait 0.4; tap gift; until view Gift; back; until view AffectionPlace; "
                    "wait 0.4");
    }

    EmotionManager* affection = EmotionManager::Instance();
};

}

TEST_F(MeetingTest, RefusalsAndTheBackKeyLeaveButtons)
{
    PLAY("server pass 86400"); // a day passes, so that the date that the player has planned is over
    ASSERT_TRUE(meet(kPearl));
    // All entries run in the same meeting, one after the other, so each has to bring the player
    // back to it with its buttons in place.
    for (auto* steps : {
             "server refuse CHAT_STORY_CHECK; tap chat; until text \"under water\"",
             "server refuse GENERAL_GAME_BEGIN; tap game; until text \"under water\"",
             "server refuse GENERAL_ADMIRE_LEVEL_UP_AWARD; tap award; until idle",
             "server refuse GENERAL_PRESENT; tap gift; tap giftlist[0].btn; until text $GiftNotGiven; back; back",
             "tap date; until view DatePlaces; back",
             "server refuse ASK_DATE; tap date; tap locationlist[0].action_btn; tap msg; "
             "until text \"tide\"; not until view DatePlaces",
         }) {
        PLAY("%s", steps);
        ASSERT_TRUE(hasButtons()) << steps;
    }
}

TEST_F(MeetingTest, ALostConnectionLeavesButtons)
{
    constexpr auto kConnectAgain = "until text $ConnectionLost; tap leftNode; until idle";
    ASSERT_TRUE(meet(kPearl));
    // The gift screen is still open after the connection returns, so it has to be closed before
    // the buttons are checked.
    PLAY("server cut GENERAL_PRESENT; tap gift; tap giftlist[0].btn; %s; tap closeBtn", kConnectAgain);
    ASSERT_TRUE(hasButtons());
    PLAY("server cut CHAT_STORY; tap chat; read to $ConnectionLost; %s", kConnectAgain);
    ASSERT_TRUE(hasButtons());
    PLAY("server cut GENERAL_GAME_BEGIN; tap game; %s", kConnectAgain);
    ASSERT_TRUE(hasButtons());
}

TEST_F(MeetingTest, NobodyWaitsForAnAnswerThatNeverCame)
{
    // The server gives no answer but isn't told to cut the connection, so the message comes only
    // after a wait, hence the longer limits of 40 and 60.
    constexpr auto kConnectAgain = "within 40 until text $ConnectionLost; tap leftNode; until idle";
    ASSERT_TRUE(meet(kPearl));
    PLAY("server ignore CHAT_STORY; tap chat; within 60 read to $ConnectionLost; %s", kConnectAgain);
    ASSERT_TRUE(hasButtons());
    PLAY("tap exit; tap backbtn; server ignore DATE_ENTER; tap place4.scenebtn; %s; until view Story", kConnectAgain);
}

TEST_F(MeetingTest, AGameOutlastsTheBackKeyAndALostConnection)
{
    ASSERT_TRUE(meet(kWren));
    // The back key only brings up a question, and cancelling it leads back to the game. The
    // connection then breaks while the game is on, which still has to run to its end and count.
    PLAY("tap game; until view FlyGame; back; tap tips_android_cancle_button; tap btn_start; wait 2; "
         "server cutafter 1; server push player");
    PLAY("until text $ConnectionLost; tap leftNode; until idle; within 200 until member btn_skip; doubletap btn_skip");
    PLAY("until view AffectionPlace; expect game_num 2");
    ASSERT_TRUE(hasButtons());
}

TEST_F(MeetingTest, AGameThatWasNeverPlayedIsNotReported)
{
    ASSERT_TRUE(meet(kWren));
    PLAY("doubletap game; until gone exit; back; until view Home");
    ASSERT_TRUE(meet(kWren));
    // The player left before the game had begun, so the count is still 3; the finished game in the
    // test above leaves 2.
    PLAY("expect game_num 3");
    ASSERT_TRUE(hasButtons());
}

TEST_F(MeetingTest, AGameWithoutAnOpeningLineBeginsAtOnce)
{
    ASSERT_TRUE(meet(kWren));
    // Changes the loaded row in place, without a new load, so that the game has no line to show
    // first. The limit of one second below then leaves no room for a pause in its stead.
    const_cast<generalAdmire::generalGame*>(affection->getGameInfoByID(kWren))->clear_desbeforegame();
    PLAY("tap game; within 1 until view FlyGame");
}

TEST_F(MeetingTest, AMissingStoryOfJealousyDoesNotHideTheMeeting)
{
    const_cast<generalAdmire::generalAdmireInfo*>(affection->getGeneralAdmireInfoByID(kCormac))->set_datejealous(999);
    // The missing story 999 is an expected flaw, so it has to be excused before the visit brings
    // it up.
    overlookFlaws("999");
    ASSERT_TRUE(meet(kCormac));
    ASSERT_TRUE(hasButtons());
}

TEST_F(MeetingTest, TheWarningLeadsOnToThePurchaseAndComesOnce)
{
    ASSERT_TRUE(meet(kBarnaby));
    // The first line below gives Barnaby the player's only locket. The second line buys another locket.
    PLAY("tap chat; tap leftNode; expect lv 5; server affection Barnaby 709; wait 4");
    PLAY("tap gift; tap giftlist[0].btn; tap leftNode; until text \"100 Gold\"; tap \"Buy\"; until idle; back; wait 1");
    // A count of 1 means that the new locket was bought but not given away at once. The next chat
    // then opens its story without the warning.
    EXPECT_EQ(affection->getPresentById(affection->getCurEmotionAdmireInfo()->getBreakAdmireLvGiftID()), 1);
    PLAY("tap chat; until view Story");
}

TEST_F(MeetingTest, TheFifthResidentIsOnASecondPageAndTheAbsentComeLast)
{
    constexpr int kStranger = 42;
    auto& inn = const_cast<scenario::scenarioInfo&>(*WorldMapManager::Instance()->getScenarioInfoById(0));
    // The stranger and 0 are added ahead of three generals who can be visited, so the order of the
    // ids alone would not put the absent last.
    for (int general : { kStranger, 0, kCormac, kPearl, kWren })
        inn.add_generalid(general);
    PLAY("goto WorldMap; tap place1.scenebtn; expect visitcount 5/6; wait 1; drag visitnode by -400,0; wait 1");
    PLAY("shot second_page.png; tap visitnode[1].btnicon; until member exit");
    EXPECT_EQ(affection->getcurGeneralID(), kWren);
}

TEST_F(MeetingTest, OfTwoFriendsDropsWithOneIdTheTappedOneGoes)
{
    CProto::ZQCMD_SC_SCENARIO_SYNSC sync;
    sync.scenarios = { { .id = 0, .friend_drops = { { 999, 2 }, { 503, 2 } } } };
    PLAY("goto WorldMap; until idle");
    WorldMapManager::Instance()->parseSenarioSyn_dynamic(sync);
    PLAY("tap place1.scenebtn; until view AffectionPlace");
    // Both drops have the id 2, so the id alone can't tell them apart; the last child lies on top
    // and gets the tap.
    auto* onTop = shown("grp_drop")->getLastChild();
    engine::WeakRef<engine::Node> below = shown("grp_drop")->getFirstChild(), tapped = onTop;
    PLAY("server ignore GET_FRIEND_DROP; tap moneydropBtn");
    withView<PlaceView>(kAffectionPlaceView, [](auto& place) {
        place.removeFriendDrop(2);
        place.showFriendDropFetchTip(503, "%s owes you %d");
    });
    EXPECT_TRUE(below && below->getParent());
    EXPECT_FALSE(tapped && tapped->getParent());
    // The name fills only the %s of the tip, and its %d stays in the text as it is. Here %d is
    // passed as an argument, because PLAY would otherwise read it as part of its own format.
    PLAY("until text \"Saffron owes you %s\"", "%d");
}
