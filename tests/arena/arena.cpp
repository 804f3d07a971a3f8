/*
 * Tests the arena both by handing replies straight to its manager and by playing scripts against
 * the test server. A reply given by hand fills the manager, and `tell` then notifies the listeners
 * by command number, as the screens would otherwise not hear of it. Rivals are taken only while
 * the panel is there, so `enter` comes before an `offer` that should count.
 */
#include "Framework/CGame.h"
#include "GameUI/common/ZQIconNode.h"
#include "ModelManager/AdventureIds.h"
#include "ModelManager/adventures/PinjianManager.h"
#include "ModelManager/adventures/YouliManager.h"
#include "network/commands/DataPacketHandler.h"
#include "tests/support/play.h"

using namespace CProto;

namespace {

class ArenaTest : public PlayTest {
protected:
    void enter()
    {
        YouliManager::Instance()->select(kArenaAdventure);
        PLAY("goto Adventure; until idle");
    }
    // Offers rivals with these ranks. Their guids are 1, 2, 3 and so on.
    void offer(std::initializer_list<int> ranks)
    {
        ZQCMD_CSC_PINJIAN_OPENSC reply;
        // Six fights used of five allowed must leave 0, not -1. The 300 letters of each name below
        // are there to force the panel to shorten it.
        reply.fights_used = 6;
        reply.fights_allowed = 5;
        reply.award_ready = 1;
        for (int rank : ranks)
            reply.rivals.push_back({ int16_t(rank), reply.rivals.size() + 1u, 9999, std::string(300, 'W'), 1, 1 });
        arena->parseZQCMD_CSC_PINJIAN_OPEN(reply);
    }
    std::vector<uint64_t> slots() const
    {
        std::vector<uint64_t> guids;
        // Stops at the first empty slot, so the result's length is the number of slots filled from
        // 0 on.
        while (auto* rival = arena->getRival(int(guids.size())))
            guids.push_back(rival->guid);
        return guids;
    }
    static void tell(unsigned command) { DataPacketHandler::Instance()->tellListeners(command); }

    PinjianManager* arena = PinjianManager::Instance();
};

TEST_F(ArenaTest, RivalsFillFourSlotsFromTheWorstRankAndOnlyForThePanel)
{
    using Guids = std::vector<uint64_t>;
    offer({ 7, 3 });
    EXPECT_EQ(slots(), Guids {});
    EXPECT_EQ(arena->getRemainPlayCount(), 10) << "not even the counts are taken";

    PLAY("server refuse PINJIAN_OPEN");
    enter();
    EXPECT_FALSE(shown("yl_pj_view_button_2"));
    // Equal ranks come out in reverse order of arrival, hence guids 2, 1.
    offer({ 4, 4 });
    tell(1000);
    EXPECT_EQ(slots(), (Guids { 2, 1 }));
    EXPECT_EQ(textOf("yl_pj_view_rank"), "Unranked");
    EXPECT_TRUE(textOf("yl_pj_view_rank_item_3.yl_pl_rankitem_name").ends_with("W..."));
    EXPECT_FALSE(shown("yl_pj_view_rank_item_2.button"));
    EXPECT_FALSE(shown("yl_pj_view_button_1.tip")) << "an award of nothing";
    EXPECT_EQ(arena->getRemainPlayCount(), 0);

    // Sorted from the worst rank, these are 9, 7, 5 and 3, which are guids 3, 1, 4 and 2; ranks 2
    // and 1 find no slot. The single rival offered next overwrites slot 0 and leaves the other
    // three as they were.
    offer({ 7, 3, 9, 5, 1, 2 });
    EXPECT_EQ(slots(), (Guids { 3, 1, 4, 2 }));
    offer({ 8 });
    EXPECT_EQ(slots(), (Guids { 1, 1, 4, 2 }));
    arena->pvpBattle(4);
    PLAY("until idle; until view Adventure; logout");
    EXPECT_EQ(slots(), Guids {});
}

TEST_F(ArenaTest, TheTopListShowsItsFirstEntryOnTopAndOpensOnce)
{
    enter();
    ZQCMD_CSC_PINJIAN_TOPLISTSC reply;
    // The list on screen counts from the bottom, so the first player here is expected in row 1 and
    // the second in row 0. The second has no generals, so his row shows no icon.
    reply.players = { { 3, 507, -1, "Third", 9, 1, { 10101, 10, 11, 12, 13, 14, 15 } },
        { 4, 1, -2, "Fourth", 9, 1, {} } };
    arena->parseZQCMD_CSC_PINJIAN_TOPLIST(reply);
    tell(1002);
    tell(1002);
    PLAY("until view ArenaRanking; expect yl_pj_wb_list[1].yl_pj_wb_list_num1 3; expect "
         "yl_pj_wb_list[0].yl_pj_wb_list_num2 4");
    EXPECT_TRUE(shown("yl_pj_wb_list[1].friend_icon"));
    EXPECT_FALSE(shown("yl_pj_wb_list[0].friend_icon"));
    EXPECT_FALSE(shown("yl_pj_wb_list[0].icon01.iconButton"));
    EXPECT_FALSE(shown("grp_show"));
    auto* first = shown("yl_pj_wb_list[1].icon01");
    ASSERT_TRUE(first);
    EXPECT_EQ(engine::as<ZQIconNode>(first->getFirstChild())->getName(), "Turnip Imp");

    arena->parseZQCMD_CSC_PINJIAN_TOPLIST({});
    tell(1002);
    PLAY("until member nobody; tap closebtn; until view Adventure");
}

TEST_F(ArenaTest, AnExchangeChangesItsOwnEntryAndARefusalNothing)
{
    enter();
    PLAY("tap \"Exchange\"; until view ArenaReward");
    auto entry = *arena->getExchangeItemByIndex(0);
    entry.limitTimes = 5;
    entry.usedTimes = 2;
    auto unknown = entry;
    unknown.exchangeId = 99;
    const int count = arena->getExchangeListCount();
    ZQCMD_CSC_PRESTIGE_EXCHANGESC reply;
    reply.entries = { unknown, entry };
    // Here 0 is success, unlike in the affection replies. Result 3 leaves the old "1 left" in
    // place, while 0 takes the new numbers: 5 allowed minus 2 used is 3. The unknown entry comes
    // first in the reply, and must neither be added nor keep the known one from being updated.
    for (auto [result, left] : { std::pair { 3, 1 }, { 0, 3 } }) {
        reply.result = uint8_t(result);
        arena->parseZQCMD_CSC_PRESTIGE_EXCHANGE(reply);
        tell(208);
        PLAY("expect yl_pj_dj_list[0].yl_pj_dj_list_dh_count \"%d left\"", left);
    }
    EXPECT_EQ(arena->getExchangeListCount(), count);
    EXPECT_FALSE(arena->getExchangeItemByIndex(count));

    PLAY("server refuse PINJIAN_AWARD; tap yl_pj_dj_button.button; until idle; until member yl_pj_dj_button");
    PLAY("tap closebtn; until view Adventure");
}

TEST_F(ArenaTest, TheBestHasRivalsBelowAndAStrangerTakesTheLosersPlace)
{
    PLAY("server rank 1");
    enter();
    PLAY("until text \"New title: Champion\"; tap \"Later\"");
    PLAY("expect yl_pj_view_rank_item_1.yl_pl_rankitem_rank \"Rank 2\"");
    // The rank changes behind the open panel, so the rivals shown are out of date and the fight is
    // turned down until a refresh. After the win, the unranked player takes over the loser's rank,
    // 24.
    PLAY("server rank 0; tap yl_pj_view_rank_item_1.button; until text \"ranks have changed\"");
    PLAY("tap \"Refresh\"; expect yl_pj_view_rank \"Unranked\"; server win; tap yl_pj_view_rank_item_4.button; hurry");
    PLAY("until view BattleResult; tap \"Close\"; expect yl_pj_view_rank 24");
}

}
