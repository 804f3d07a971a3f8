/*
 * Plays the tower on its real screens, with scripts that tap, wait and give orders to the
 * development server. Where that server can't produce a situation, a test hands the reply straight
 * to VermoskaManager. The usual order is to open the tower, feed a reply, and then check the
 * manager's progress or wait for the screen to follow.
 */
#include "engine/action/scheduler.h"
#include "Framework/CGame.h"
#include "GameUI/Youli/tower/VmkMigongView.h"
#include "ModelManager/adventures/VermoskaManager.h"
#include "ModelManager/UserManager.h"
#include "tests/support/play.h"

using namespace CProto;

namespace {

class TowerTest : public PlayTest {
protected:
    // Starts with "tap" so that a script can also put "double" in front of it to get a double tap.
    static constexpr const char* kStep = "tap yl_vmk_mg_view_movelayer.button";

    // Sends the client a floor of which the development server knows nothing.
    void pretendFloor(std::initializer_list<VmkEvent> events, uint8_t number = 3, bool story = false)
    {
        // The tower's screen must be open before the floor arrives, because the tests go on with
        // what that screen shows.
        PLAY("tap button_youli; until text $StairsWaiting");
        ZQCMD_LEVEL_STARTSC start;
        start.events.floor = number;
        start.story = story;
        for (auto& event : events)
            start.events.events.push_back(event);
        tower->parseZQCMD_LEVEL_START(start);
    }
    void answerEvent(uint8_t event, uint16_t result)
    {
        ZQCMD_PROCESS_EVENTSC reply;
        reply.event = event;
        reply.result = result;
        tower->parseZQCMD_PROCESS_EVENT(reply);
    }
    void tellProgress(const std::function<void(ZQCMD_QUERY_PROGRESSSC&)>& fill)
    {
        ZQCMD_QUERY_PROGRESSSC progress;
        fill(progress);
        tower->parseZQCMD_QUERY_PROGRESS(progress);
    }

    VermoskaManager* tower = VermoskaManager::Instance();
};

TEST_F(TowerTest, EventsWithNothingToSayOrGiveLetThePlayerGoOn)
{
    pretendFloor({ { .type = TowerEventType::award }, { .type = TowerEventType::chest },
                     { .type = TowerEventType::chest, .chest = { .guard_stage = 0, .guard_dialog = 9999 } },
                     { .type = TowerEventType::adventure }, {} },
        200, true);
    // The message claims that the floor has a story, but there is none.
    PLAY("expect level \"Floor 200\"; until member yl_vmk_mg_view_movelayer");
    // The layer has to vanish and come back, which shows that the screen really went on. Waiting
    // only for its presence could succeed before anything happened.
    for (uint8_t event : { 0, 1 }) {
        answerEvent(event, 0);
        PLAY("until gone yl_vmk_mg_view_movelayer; until member yl_vmk_mg_view_movelayer");
    }
    PLAY("%s; until text \"Tap to open\"; tap iconbutton; until member yl_vmk_event_view_cbutton", kStep);
    answerEvent(3, 0);
    PLAY("until member yl_xzrw_button_right; until member yl_vmk_mg_view_movelayer");
    // The floor has the events 0 to 4, so the index must stay at 3, the last valid answer.
    answerEvent(5, 0);
    EXPECT_EQ(tower->getProgress().eventIndex, 3) << "there's no such event";
}

TEST_F(TowerTest, FightsWithoutARecordAreSettledAtOnce)
{
    const VmkEvent fight { .type = TowerEventType::fight, .fight = { 3001, 1 } };
    pretendFloor({ fight, fight, { .type = TowerEventType::boss } });
    // The reply brings nothing but a result, so the win must count at once, without a battle to
    // watch.
    answerEvent(0, 0);
    EXPECT_EQ(tower->getProgress().fightsWon, 1);
    answerEvent(1, 18);
    PLAY("until text \"Tries left: 5.\"");
    tower->parseVmkRetry({});
    EXPECT_EQ(tower->getProgress().eventIndex, 1) << "the same fight again";
    answerEvent(2, 4);
    EXPECT_EQ(game->GetViewByID(109), nullptr) << "that was the top";
}

TEST_F(TowerTest, AResumedRunWithoutRevivalsIsGivenUpUnseen)
{
    PLAY("server tower best 1 0; server tower events fight fight; tap button_youli; until text $StairsWaiting; tap "
         "\"Start\"");
    PLAY("%s; server lose; tap \"Fight\"; hurry; tap close; until text \"Tries left\"", kStep);
    game->DoReConnect();
    EXPECT_EQ(tower->getState(), VermoskaManager::kIdle);
    PLAY("logout; login; tap button_youli; until text Continue");
    // A fresh loss offers five tries, so five used revivals leave none. This is told only after
    // "Continue" has appeared, so that the tap finds these numbers and not the server's.
    tellProgress([](auto& run) { run.running = 1, run.revival_pending = 1, run.revivals_used = 5; });
    // The two seconds give the floor time to appear by mistake.
    PLAY("tap \"Continue\"; until text \"Your climb ends\"; wait 2; not until member yl_vmk_mg_view_movelayer");
}

TEST_F(TowerTest, TwoTapsAreOneStepAndOneRanking)
{
    PLAY("tap button_youli; until text $StairsWaiting; doubletap action_btn; until view TowerRanking; until idle; tap "
         "closebtn");
    // The ranking was closed once. If the second tap had opened another, it would still be there.
    EXPECT_EQ(game->GetViewByID(55), nullptr);
    pretendFloor({ {}, {}, {} });
    // Becomes "doubletap". Two steps would have led to event 1.
    PLAY("double%s; wait 2", kStep);
    EXPECT_EQ(tower->getProgress().eventIndex, 0);
}

// The server may add the number of runs left today to every reply. If the client sent a request whenever it received
// that number, requests and replies would go on forever.
TEST_F(TowerTest, NewCountsAreShownWithoutAQuestion)
{
    // The server won't answer this question, so the new count can only come from the number that
    // it sends unasked.
    PLAY("tap button_youli; until text $StairsWaiting; until idle; server ignore QUERY_PROGRESS");
    PLAY("server attempts Tower 1; within 5 until text \"with 1 left\"");
}

TEST_F(TowerTest, OnlyStateOneIsARunAndMidnightMarksTheExchange)
{
    // Clears the reward first, since hasExgOrAward() would also be true because of it.
    tower->parseVmkRankReward({});
    tellProgress([](auto& run) { run.running = 2, run.runs_left = 2; });
    EXPECT_FALSE(tower->getProgress().inRun || tower->hasExgOrAward());
    auto& timers = engine::Scheduler::get();
    // At this speed a whole day takes less than a second: 86,400 / 100,000 = 0.864. The scale is
    // set back afterwards because the scheduler is shared.
    timers.setTimeScale(100'000);
    EXPECT_TRUE(until([&] { return tower->hasExgOrAward(); }));
    timers.setTimeScale(1);
}

TEST_F(TowerTest, ThePlayerStandsInTheRankingOnce)
{
    const uint64_t me = UserManager::Instance()->getGuid();
    auto entry = [](uint64_t guid, int value) { return RankInfo { .rank_value = value, .guid = guid }; };
    // Feeds one ranking and returns the ids from the last index to the first, which puts the best
    // player in front.
    auto ranked = [&](std::vector<RankInfo> entries, const RankInfo& own, int place) {
        tower->parseZQCMD_CSC_RANKLIST(entries, own, place);
        std::vector<uint64_t> guids;
        for (int index = tower->getRankItemCount(); index-- > 0;)
            guids.push_back(tower->getRankItemByIndex(index)->guid);
        return guids;
    };
    using Guids = std::vector<uint64_t>;
    // The own entry 703 isn't the player's id, so it isn't added.
    EXPECT_EQ(ranked({ entry(701, 5), entry(702, 9) }, entry(703, 7), 2), (Guids { 702, 701 }));
    EXPECT_EQ(ranked({ entry(701, 5), entry(me, 7) }, entry(me, 7), 1), (Guids { me, 701 }));
    // An empty list keeps 701 from the call before. The player's value has dropped to 3, below the
    // 5 of 701, so the rank is 2 and not the 9 that was sent. With place 25 the player leaves the
    // list, and the number sent is kept.
    EXPECT_EQ(ranked({}, entry(me, 3), 9), (Guids { 701, me }));
    EXPECT_EQ(tower->getVmkServerRank(), 2);
    EXPECT_EQ(ranked({}, entry(me, 3), 25), (Guids { 701 }));
    EXPECT_EQ(tower->getVmkServerRank(), 25);

    auto longName = entry(701, 1);
    // Adds the two bytes of the letter in turn, which makes 32 bytes or 16 letters. The expected
    // 30 bytes are 15 whole letters; an odd length would cut one in half.
    for (int i = 0; i < 32; ++i)
        longName.name.push_back("é"[i % 2]);
    ranked({ longName }, {}, -1);
    EXPECT_EQ(tower->getRankItemByIndex(0)->name.size(), 30u);
}

TEST_F(TowerTest, WhatCanBeHadIsOfferedFirst)
{
    ZQCMD_VMK_EXCHANGE_QUERYSC offers;
    offers.yesterdays_rank = -1;
    offers.rank_rewards = 3;
    // The second offer is the one that can still be had, so it must move to the top of the table.
    offers.left = { 0, 2 };
    offers.open = 1;
    tower->onExgReward(); // the reward contains tickets, which the exchange needs
    // Lets replies that are still on their way arrive first, so that they don't replace the offers
    // below.
    PLAY("until idle");
    tower->parseVmkExgQuerry(offers);
    PLAY("expect table[0].dh_cnt \"2 left today\"; expect table[1].dh_cnt \"0 left today\"; expect table[4].dh_cnt "
         "\"0 left\"; expect yl_vmk_lastrank \"Unranked\"; expect yl_vmk_dj_award 0; until gone grp_btn_gain");
}

TEST_F(TowerTest, FloorsSharePicturesAndFallBackOnTheFirst)
{
    // Roads 3 and 6 have the pictures 13 and 16, while 0 and 7 fall back on 11. Floor 4 shows hall
    // 30, and floor 255 falls back on hall 10.
    const std::tuple<int, int, int, int> cases[] = { { 4, 3, 30, 13 }, { 2, 7, 20, 11 }, { 50, 6, 490, 16 },
        { 255, 0, 10, 11 } };
    for (auto [floor, road, hall, doors] : cases) {
        auto pictures = VmkMigongView::picturesOf(floor, road);
        EXPECT_TRUE(pictures.hall.ends_with(engine::format("_%d.png", hall))) << pictures.hall;
        EXPECT_TRUE(pictures.road.ends_with(engine::format("_%d.png", doors))) << pictures.road;
    }
}

}
