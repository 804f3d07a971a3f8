/*
 * Checks the activity hub in two ways: by handing hand-built replies to the managers' parse
 * methods and reading back what they hold, and by playing scripts of taps and server commands.
 * Where a test feeds a manager while the screen concerned is open, it then calls tellListeners
 * with the message's number, because parsing alone doesn't tell the screen. Tests that edit the
 * game's own table do so before they parse the reply that refers to it.
 */
#include "Framework/ZQTipManager.h"
#include "Model/activity.pb.h"
#include "ModelManager/activities/DailyTaskManager.h"
#include "ModelManager/activities/ExchangeManager.h"
#include "ModelManager/activities/JiangLiManager.h"
#include "ModelManager/activities/RewardNoticeManager.h"
#include "ModelManager/adventures/VuzudIVArevovu.h"
#include "ModelManager/generals/GeneralRequests.h"
#include "ModelManager/people/FriendManager.h"
#include "network/commands/DataPacketHandler.h"
#include "network/protocol/DailyMissionMessages.h"
#include "network/protocol/ExchangeMessages.h"
#include "network/protocol/NoticeMessages.h"
#include "tests/support/play.h"

using namespace CProto;

namespace {

class ActivityTest : public PlayTest {
protected:
    // The manager hands its table out as const. The cast lifts that, so that a test changes the
    // very rows the game looks up and not a copy.
    static activity::activitylist& table()
    {
        return const_cast<activity::activitylist&>(VuzudIVArevovu::Instance()->getActivityListDat());
    }
};

TEST_F(ActivityTest, MissionsAreSortedAndCountedWithinTheirBounds)
{
    auto* missions = DailyTaskManager::Instance();
    table().clear_dmi();
    for (auto [id, target] : { std::pair { 5, 3 }, { 9, 4 }, { 7, 4 }, { 2, 1 }, { 128, 1 } }) {
        auto* row = table().add_dmi();
        row->set_id(id);
        row->set_count(target);
        row->set_score(10);
        // Mission 128 gets condition 0, the others the condition of their own number. 500 and -1
        // lie outside the ten counters sent below, and the count of 9 is more than the three
        // conditions added, so each of them tempts the reader past an end.
        for (int condition : { id % 128, 500, -1 })
            row->add_cond_id(condition);
        row->set_num_cond_id(9);
    }
    // Claims 200 awards, while the loop over the boxes must still end after five.
    table().mutable_dmai(0)->set_num_award(200);

    ZQCMD_CSC_DAILYMISSION_QUERYSC day;
    day.condProgress = { 9, 0, 0, 0, 0, 3, 0, 4, 0, 1 };
    // 77 has no row in the table and has to drop out: six ids come in, five are listed.
    day.myTaskIds = { 5, 9, 77, 7, 2, 128 };
    day.curScore = 40;
    day.awardBits = { 0b101 };
    day.rewardId = 1;
    missions->parseDailyTaskInfo(day);
    std::vector<int> order, boxes;
    for (int i = 0; i < missions->getMyTaskCount(); ++i)
        order.push_back(missions->getTaskIdBySortedIndex(i));
    for (int box = 0; box < missions->getTaskBoxAwardCount(); ++box)
        boxes.push_back(missions->getAwardBitStatus(box));
    // Finished missions come first: 7 has 4 of 4, 5 has 3 of 3, and 128 has 9 where 1 is enough.
    // Then follow 9 with 1 of 4 and 2 with 0 of 1.
    EXPECT_EQ(order, (std::vector { 7, 5, 128, 9, 2 }));
    EXPECT_EQ(boxes, (std::vector { 1, 0, 2, 2, 2 })) << "a box out of reach isn't collected, whatever its bit";
    // Five missions with a row, at 10 each. The score reached so far, 40, is a separate number.
    EXPECT_EQ(missions->getTotalScore(), 50);

    ZQCMD_CSC_DAILYMISSION_GETAWARDSC claim;
    claim.boxIndex = 200;
    missions->parseDailyTaskGainRewardResult(claim);
    // An empty list of counters has to replace the old one. If it were merged in, mission 7 would
    // still stand at 4.
    day.condProgress = {};
    day.rewardId = 99;
    missions->parseDailyTaskInfo(day);
    EXPECT_EQ(missions->getTaskCurProgress(7), 0) << "yesterday's counters are gone";
    EXPECT_EQ(missions->getFinalBoxScoe(), 0);
}

TEST_F(ActivityTest, MissionsCountWhatWasGrantedOnly)
{
    // The refusal is used up by the first request, so the first round leaves the counter at 0 and
    // the second brings it to 1. Counting when the request is sent would give 1 and 2.
    PLAY("server refuse GENERAL_PRACTICE");
    for (int practised : { 0, 1 }) {
        DataPacketFactory::SendPractise(125);
        PLAY("until idle; goto Home; goto Activity; until idle");
        EXPECT_EQ(DailyTaskManager::Instance()->getTaskCurProgress(11), practised);
    }
}

TEST_F(ActivityTest, AClaimNamesTheActivityOfItsPanelWhateverTheListHasBecome)
{
    // TaskRewards stands at place 1 when its panel opens. After the next list it is at 0 and
    // SevenEvenings at 1, so a claim that went by the place would reach the wrong activity.
    PLAY("server events DailyMissions TaskRewards SevenEvenings; goto Activity; tap yl_view_list[1]; until text "
         "\"Reach level 5.\"");
    PLAY("server events TaskRewards SevenEvenings; until text \"events have changed\"");
    ZQTipManager::Instance()->CloseDialog(); // closes the dialog, as the game does when another dialog opens
    PLAY("tap xffl_list[0].giftbtn; expect xffl_list[0].giftbtnword Claimed");

    // Now the panel's activity is gone altogether. The claim has to fail and the button keep its
    // word.
    PLAY("server events SevenEvenings; until text \"events have changed\"");
    ZQTipManager::Instance()->CloseDialog();
    PLAY("tap xffl_list[1].giftbtn; until text \"nothing to claim\"; expect xffl_list[1].giftbtnword Claim");
}

TEST_F(ActivityTest, TheServerNamesNoLayoutOutsideTheFolder)
{
    PLAY("server events TaskRewards; goto Activity; until member xffl_list");
    auto detail = *JiangLiManager::Instance()->detail();
    // The `..` leads out of the folder in which the name is looked up. The list was on the screen
    // before, so its absence below shows that the name was turned down.
    detail.layoutName = "../youli/tasks_thanks";
    JiangLiManager::Instance()->parseZQCMD_CSC_ACTIVITY_TASK_DETAIL(detail);
    DataPacketHandler::Instance()->tellListeners(1217);
    EXPECT_FALSE(shown("xffl_list"));
}

TEST_F(ActivityTest, TheExchangeBearsWithOddOffers)
{
    PLAY("server events Exchange; goto Activity; until member str_time");
    table().mutable_exchangeinfos(0)->clear_exchangeresult();
    table().mutable_exchangeinfos(0)->mutable_exchangeitems(0)->set_material_type(99);
    *table().mutable_exchangeinfos(4)->add_exchangeitems() = table().exchangeinfos(4).exchangeitems(0);
    ZQCMD_EXCHANGE_INFOSC list;
    list.open = 1;
    list.timeText = "While stocks last";
    // 300 is dropped, which leaves two offers. The one sent with 0 becomes list[0], whose trades
    // are used up; the one sent with 2 becomes list[1], which asks for more than the player has.
    list.exchangeList = { { 4, 0 }, { 300, 1 }, { 0, 2 } };
    auto* exchange = ExchangeManager::Instance();
    exchange->parseZQCMD_EXCHANGE_INFO(list);
    DataPacketHandler::Instance()->tellListeners(1225);
    ASSERT_EQ(exchange->offers().size(), 2u);
    EXPECT_EQ(exchange->offers()[0].materials.size(), 6u);
    PLAY("until gone str_time; expect xffl_time While stocks last; until gone list[1].count");
    PLAY("tap list[1].action_btn; until text $TradeTakesMore; tap \"OK\"; tap list[0].action_btn; until text "
         "$TradesUsedUp");
}

TEST_F(ActivityTest, WhatThePlayerChoosesIsWhatHeTrades)
{
    PLAY("server events Exchange; server give skill \"Brew Strength\" 2; server give \"Master's Notebook\" 1; goto "
         "Activity; until member str_time");
    PLAY("tap list[1].3item[0].iconButton; until view ThingChoice; server cutafter 1; server push player gold=5; "
         "until text $ConnectionLost");
    // The reconnect reloads the list of exchanges, but the popup with the player's choice stays open.
    PLAY("tap leftNode; until gone leftNode; until idle; tap \"Choose\"; until view Activity");
    PLAY("tap list[1].3item[1].iconButton; tap \"Choose\"; until view Activity");
    // This is a copy, so it still names the chosen thing if the trade makes the manager rebuild
    // its offers. owned() is asked again afterwards and must have fallen by the 2 that the trade
    // takes.
    auto chosen = ExchangeManager::Instance()->offers()[1].materials[0].thing;
    const auto before = chosen.owned();
    PLAY("tap list[1].action_btn; expect list[1].count \"4 left today\"; until idle");
    EXPECT_EQ(chosen.owned(), before - 2);
}

TEST_F(ActivityTest, TheLatestChoiceOfABonusMakesWay)
{
    PLAY("goto Recall; until idle; server returns; expect reward_count \"Available 2\"");
    auto chosenAfter = [&](const char* holder) {
        EXPECT_TRUE(play(engine::format("tap XMBuildNode_%s.gift_btn", holder)));
        std::string marks;
        for (int i = 0; i < 5; ++i)
            marks += FriendManager::Instance()->getLeftBonusInfo(i)->chosen ? 'x' : '-';
        return marks;
    };
    // Two bonuses may be chosen at once. With those of holders 1 and 0 marked, tapping 4 drops
    // that of 0, the later choice, and keeps that of 1. The marks follow the manager's order, not
    // the holders' numbers: holder 0 sets the third mark and holder 4 the fourth.
    for (auto [holder, marks] : { std::pair { "2", "-----" }, { "1", "-x---" }, { "0", "-xx--" }, { "4", "-x-x-" },
             { "4", "-x-x-" }, { "1", "-----" } })
        EXPECT_EQ(chosenAfter(holder), marks) << holder;
}

TEST_F(ActivityTest, TheRewardNoticeKeepsEightAndIsDueOnce)
{
    auto* notices = RewardNoticeManager::Instance();
    ZQCMD_SC_REWARD_NOTICESC push, nothing;
    for (int16_t kind = 0; kind < 10; ++kind)
        push.notices.push_back({ { kind, 999, 5 } });
    notices->parseZQCMD_SC_REWARD_NOTICE(push);
    EXPECT_EQ(notices->getRewardNoticeData().size(), 8u);
    PLAY("open RewardNotice; until gone rewardnode1.itemname; expect rewardnode4.num 5; tap confirm_btn; until view "
         "Home");
    notices->parseZQCMD_SC_REWARD_NOTICE(nothing);
    // Asking uses the answer up: the first call says yes and the second no, so the order of these
    // two lines matters.
    EXPECT_TRUE(notices->checkShowRewardNotice());
    EXPECT_FALSE(notices->checkShowRewardNotice());
}

}
