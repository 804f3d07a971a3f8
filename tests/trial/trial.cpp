/*
 * Checks how the league's trial moves between its screens as time, anger and the boss's life
 * change, and who gets a prize. Some tests pass replies made by state() to XMBossManager, which
 * shows the effect of a single number. Others order the development server into a state through
 * enter() and then fight on the screens. Both ways end in the same manager, whose trial() holds
 * the last reply it accepted.
 */
#include "engine/base/clock.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/XianMeng/activities/TrialAwards.h"
#include "Model/stage.pb.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/FeatureHooks.h"
#include "tests/support/play.h"

using namespace CProto;

namespace {

class TrialTest : public PlayTest {
protected:
    // Both limits are 100, so anger and life can be read as percentages.
    static ZQCMD_CSC_LEAGUE_TRIAL_INFOSC state(int time, uint32_t anger, int life)
    {
        ZQCMD_CSC_LEAGUE_TRIAL_INFOSC reply;
        reply.trial_time = time;
        reply.boss = { .anger_limit = 100, .anger = anger, .life_limit = 100, .life = life, .fight_limit = 3 };
        return reply;
    }
    void enter(const char* order, ViewId view)
    {
        // The order must come before the question, so that the answer already describes the new
        // state.
        PLAY("server %s", order);
        manager->askForTrialInfo(true);
        PLAY("until view %d; until idle", int(view));
    }
    void tellHits(std::initializer_list<int> livesAfter)
    {
        ZQCMD_CSC_LEAGUE_TRIAL_LIVE_INFOSC feed;
        for (int life : livesAfter)
            feed.hits.push_back({ .life_after = life });
        manager->parseTrialLiveInfo(feed);
    }

    XMBossManager* manager = XMBossManager::Instance();
};

TEST_F(TrialTest, TheStateChoosesTheScreenButALateOneOpensNone)
{
    // The trial isn't open on any screen yet, so the reply is kept but must not pull the player
    // away from home.
    manager->parseTrialInfo(state(500, 0, 100));
    EXPECT_EQ(game->CurViewID(), kHomeView);
    EXPECT_EQ(manager->trial().time(), 500);
    auto refusal = state(1, 0, 100);
    refusal.result = 1;

    game->ChangeView(kGameScene, kTrialEntryView);
    // A negative time means that the trial hasn't begun, and 0 already counts as running. While it
    // runs, anger below the limit leads to the guards; at the limit, the boss appears if any life
    // is left. Life of 0 or less leads back to the entry, and a refusal leads home.
    for (auto [reply, view] :
        { std::pair { state(500, 99, 100), kTrialGuardsView }, { state(500, 100, 0), kTrialEntryView },
            { state(500, 100, 1), kTrialFinalView }, { state(-5, 100, 100), kTrialEntryView },
            { state(0, 0, 1), kTrialGuardsView }, { state(500, 100, -7), kTrialEntryView }, { refusal, kHomeView } }) {
        manager->parseTrialInfo(reply);
        EXPECT_EQ(game->CurViewID(), view) << reply.trial_time << " " << reply.boss.life;
    }
    featureHooks().inBattle = [] { return true; };
    manager->parseTrialInfo(state(77, 0, 100));
    EXPECT_EQ(manager->trial().time(), 500) << "neither a refusal nor what comes during a battle is kept";
}

TEST_F(TrialTest, TheCountdownGoesOnWhenTheServerSaysNotYet)
{
    enter("trial in 3600", kTrialEntryView);
    // Two seconds remain on the client, though the server still has almost an hour. At zero the
    // client asks again and must take over the server's time.
    manager->parseTrialInfo(state(-2, 0, 100));
    PLAY("expect label_time 00:00:01; until text 00:59:; until idle");
    const int told = manager->trial().time();
    PLAY("wait 3");
    // The time is negative before the start and rises towards 0. One second of the three is
    // allowed for rounding.
    EXPECT_GE(manager->trial().time(), told + 2);

    // The label must drop from 59 to 49 minutes, so the countdown has to follow the clock and not
    // the frames.
    engine::Clock::step(600); // ten minutes pass without frames, as when the game is in the background
    PLAY("until text 00:49:");

    manager->parseTrialInfo(state(-1, 0, 100));
    PLAY("server pass 3600; until view TrialGuards");
}

TEST_F(TrialTest, GaugesBearAnyNumbersAndOnlyTheLeaderWrites)
{
    game->ChangeView(kGameScene, kTrialGuardsView);
    auto reply = state(500, 49, 100);
    reply.guard_fight_limit = 1;
    // The last two numbers are the losses and the limit. A loss of 1 out of 4 leaves 75%, while 5
    // of 0 and 90 of 50 must both end at 0%.
    reply.guards = { { 0, 10303, 13, 5, 0 }, { 0, 1, 23, 90, 50 }, { 0, 10303, 999, 0, 9 }, { 0, 10303, 43, 1, 4 }, {},
        {} };
    manager->parseTrialInfo(reply);
    PLAY("expect node_guard_04.progress_life 75%%; expect node_guard_01.progress_life 0%%; expect "
         "node_guard_02.progress_life 0%%");
    EXPECT_FALSE(shown("node_guard_03.font_defeat"));

    reply.guards = {};
    // The only fight allowed is used up: the button is there but can't be tapped.
    reply.player.guard_fights = 1;
    manager->parseTrialInfo(reply);
    PLAY("until member node_guard_04.btn_fight; not tap node_guard_04.btn_fight");
    PLAY("until member btn_notice; server league member; until gone btn_notice");

    // With a limit of 0, any anger is enough for the boss to appear, and the gauge must cope with
    // the division.
    reply.boss.anger_limit = reply.boss.life_limit = 0;
    manager->parseTrialInfo(reply);
    PLAY("until view TrialFinal; expect progress_anger 0%%");
}

TEST_F(TrialTest, AHitOnlyLowersTheLifeAndTheLastOneEndsTheTrial)
{
    tellHits({ 0 }); // reports a hit in yesterday's trial, which must be ignored
    enter("trial boss", kTrialFinalView);
    const int life = manager->trial().boss.life;
    // A report with more life than is left is out of date, so it must not heal the boss.
    tellHits({ life + 5000 });
    PLAY("wait 5");
    EXPECT_EQ(manager->trial().boss.life, life);
    // A quarter of the limit has to show as 25%.
    tellHits({ int(manager->trial().boss.life_limit) / 4 });
    PLAY("expect progress_anger 25%%; server trial beaten; within 20 until view TrialEntry; until member label_finish");
}

TEST_F(TrialTest, WhoHasFoughtTheBossGetsHisShareThoughOthersFinishIt)
{
    // Returns the outcome instead of asserting it, because an ASSERT inside the lambda would leave
    // only the lambda and let the test go on.
    auto fightOn = [&] {
        return play("tap button; hurry; until view Defeat; tap close; until view TrialPrize; tap btn_get; until view "
                    "TrialFinal");
    };
    enter("trial boss", kTrialFinalView);
    ASSERT_TRUE(fightOn());
    // Together with the fight above, these two use up the boss's three fights.
    for (int rest = 0; rest < 2; ++rest) {
        PLAY("expect label \"Skip Rest\"; tap button; expect label Fight");
        ASSERT_TRUE(fightOn());
    }
    PLAY("within 300 until view TrialPrize; until member node_final; tap btn_get; until view TrialEntry");

    // enter() puts "server" only in front of the first order, so the second one brings its own.
    enter("trial in 0; server trial boss", kTrialFinalView);
    ASSERT_TRUE(fightOn());
    PLAY("back");
    // The player has left the screen, but the prize must still open when time ends the trial.
    enter("pass 7200", kTrialPrizeView);
    PLAY("until member node_final");
}

TEST_F(TrialTest, AShareIsWorkedOutInWholeNumbers)
{
    auto* award = const_cast<stage::awardinfo*>(PveManager::Instance()->getAwardById(7021));
    // With floating point, 100 * 0.29 is slightly below 29 and would be cut to 28. Half of 3 is
    // rounded down to 1. In the last case, 2,000,000,000 * 80 doesn't fit into 32 bits, although
    // the share itself does.
    for (auto [count, percent, share] :
        { std::array { 100, 29, 29 }, { 3, 50, 1 }, { 2'000'000'000, 80, 1'600'000'000 } }) {
        award->mutable_ex_first(0)->set_num(count);
        EXPECT_EQ(TrialAwards::ofTable(7021, percent).at(0).awardCount, share);
    }
    EXPECT_TRUE(TrialAwards::ofTable(-1).empty());
}

}
