/*
 * Checks how a boss list from the server becomes a ranking, a selection and a rest countdown, and
 * how the open screens follow it. The fixture keeps a single message, `list`, which the tests
 * alter and send again, so within a test each change comes on top of the earlier ones.
 * parseBOSS_LIST_SC puts the message into the manager, while tellList also notifies the screen on
 * top, which therefore has to be opened first.
 */
#include "Framework/CGame.h"
#include "Framework/Screen.h"
#include "Framework/ViewIds.h"
#include "GameUI/Youli/boss/ChuangGongBossItem.h"
#include "ModelManager/adventures/ChuangGongManager.h"
#include "ModelManager/UserManager.h"
#include "tests/support/play.h"

using namespace CProto;

namespace {

// The simulated time stands still in these tests, so the screens get only the messages that a test sends.
class BossScreensTest : public PlayTest {
protected:
    void SetUp() override
    {
        PlayTest::SetUp();
        list.time_left = 600;
        list.fights_allowed = 3;
        for (uint32_t id : { 71, 72 })
            list.bosses.push_back({ .id = id, .name = "Boss", .life = 5, .max_life = 10 });
        list.ranking.boss = 71;
        bosses->parseBOSS_LIST_SC(list);
        // Only works after the parsing, because the item is looked up by its index in the
        // manager's list.
        bosses->setSelectBoss(bosses->getBossItemByIndex(0));
    }
    // The screen is given only a message number, so the manager must already hold the new list
    // when the screen hears of it.
    void tellList()
    {
        bosses->parseBOSS_LIST_SC(list);
        engine::as<Screen>(game->TopView())->HandelDataReceive(1243);
    }

    ChuangGongManager* bosses = ChuangGongManager::Instance();
    ZQCMD_CSC_BOSS_LISTSC list;
};

TEST(BossLife, IsAPercentageWhateverTheServerSays)
{
    // A maximum of 0 must not lead to a division by zero. A billion times 100 doesn't fit into 32
    // bits, so the second row fails if the product is computed in an int. The last two rows are
    // clamped to 0 and 100.
    for (auto [life, most, percent] :
        { std::tuple { 5, 0, 0 }, { 1'000'000'000, 2'000'000'000, 50 }, { -1, 10, 0 }, { 20, 10, 100 } })
        EXPECT_EQ(ChuangGongBossItem::lifePercent({ .life = life, .max_life = most }), percent) << life;
}

TEST_F(BossScreensTest, TheOwnDamageIsMergedIntoTheRanking)
{
    const uint64_t me = UserManager::Instance()->getGuid();
    list.ranking.own_damage = 500;
    // The own 500 goes between 900 and 100 if the player isn't among the listed ones, replaces the
    // outdated 100 if the player is, and is left out at rank 0. The weaker player is sent first,
    // so the rows also show the sorting.
    for (auto [second, rank, damages] :
        { std::tuple { uint64_t(2), 12, "900 500 100 " }, { me, 2, "900 500 " }, { 2, 0, "900 100 " } }) {
        list.ranking.own_rank = rank;
        list.ranking.players.clear();
        list.ranking.players.push_back({ second, "B", 100 });
        list.ranking.players.push_back({ 1, "A", 900 });
        bosses->parseBOSS_LIST_SC(list);
        game->ShowPopup(kBossChallengeRankingView);
        std::string listed;
        for (int row = 0; shown(engine::format("tablelist[%d]", row)); ++row)
            listed += textOf(engine::format("tablelist[%d].valueLabel", row)) + " ";
        EXPECT_EQ(listed, damages);
        game->ClosePopups();
    }
}

// The screen below the ranking may request the ranking of another boss. The reply to that request must be ignored.
TEST_F(BossScreensTest, TheRankingWaitsForItsOwnAnswer)
{
    game->ShowPopup(kBossChallengeRankingView);
    // The chosen boss is 71. The reply about 72 leaves the 0 in place, the first one about 71 is
    // taken, and the 10 of a further one comes too late.
    for (auto [boss, participants, shown] : { std::tuple { 72, 8, "0" }, { 71, 9, "9" }, { 71, 10, "9" } }) {
        list.ranking.boss = boss;
        list.ranking.participants = participants;
        tellList();
        EXPECT_TRUE(textOf("num_gamer").starts_with(shown)) << participants;
    }
}

TEST_F(BossScreensTest, ARunningCountdownOutlastsTheServersRest)
{
    game->ShowPopup(kBossChallengeView);
    list.rest_time = 30;
    tellList();
    // The clock stands still, so the countdown from 30 is still running when the 0 arrives.
    list.rest_time = 0;
    tellList();
    EXPECT_EQ(textOf("label"), "Skip Rest");
    EXPECT_TRUE(shown("label_recovery_cd"));
}

TEST_F(BossScreensTest, TheFightScreenFollowsAShorterListAndClosesOnADeath)
{
    game->ShowPopup(kBossChallengeView);
    EXPECT_TRUE(shown("note2"));
    // A copy, since assign would otherwise read from the list that it overwrites.
    const auto first = list.bosses[0];
    list.bosses.assign(&first, 1);
    tellList();
    EXPECT_FALSE(shown("note2"));
    list.bosses[0].life = 0;
    tellList();
    EXPECT_NE(game->CurViewID(), 172u);
}

// The server may leave out beaten bosses.
TEST_F(BossScreensTest, TheChosenBossStaysChosenEvenIfItIsNoLongerListed)
{
    list.bosses.push_back({ .id = 73, .life = 5, .max_life = 10 });
    bosses->parseBOSS_LIST_SC(list);
    bosses->setSelectBoss(bosses->getBossItemByIndex(1));
    game->ShowPopup(kBossChallengeView);
    // Boss 72 moves from index 1 to index 0, so a selection kept by index would now mean 73. Then
    // 72 disappears altogether: the screen closes, but the selection remains.
    const std::array others { list.bosses[1], list.bosses[2] };
    list.bosses.assign(others.data(), 2);
    tellList();
    EXPECT_EQ(bosses->getSelectBoss()->id, 72u);
    list.bosses.assign(&others[1], 1);
    tellList();
    EXPECT_NE(game->CurViewID(), kBossChallengeView);
    ASSERT_TRUE(bosses->getSelectBoss());
    EXPECT_EQ(bosses->getSelectBoss()->id, 72u);
}

TEST_F(BossScreensTest, AllWindowsOpenWithoutABoss)
{
    bosses->ReleaseData();
    for (unsigned view : { 172, 170, 171 })
        EXPECT_TRUE(game->ShowPopup(view));
}

}
