/*
 * Sends battle outcomes, dates and item batches to the result manager and checks what it keeps for
 * the result views, along with the effects on playback, popups and trial awards. The managers are
 * singletons, so tests reset a flag before the step that should set it. Most tests run a table of
 * cases against the same manager, where each new result has to take the place of the one before.
 */
#include "Battle/BattleMovie.h"
#include "ModelManager/adventures/LueduoManager.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/league/XMBossManager.h"
#include "network/protocol/AffectionMessages.h"
#include "network/protocol/AppraisalMessages.h"
#include "network/protocol/ItemMessages.h"
#include "tests/campaign/campaign.h"

#include <cmath>

using namespace CProto;

namespace {

class ResultTest : public CampaignTest {
protected:
    // Ends a wait that an earlier test may have left in the shared movie.
    ResultTest() { BattleMovie::Instance()->CancleWaitForResult(); }

    void tellResult(int flag, List<DropItem> drops = {}, eBattleType type = eBattleType::stage)
    {
        ZQCMD_SC_BATTLE_RESULTSC outcome;
        outcome.type = type;
        outcome.result = int8_t(flag);
        outcome.drops = drops;
        tell(outcome);
    }
    // Takes the drops due at this ratio and returns their counts. Calls after the same result
    // continue where the last one stopped.
    std::vector<int> takePieces(float ratio = 1)
    {
        std::vector<int> counts;
        for (auto& piece : result->getDropsByRatio(ratio))
            counts.push_back(piece.count);
        return counts;
    }

    ResultManager* result = ResultManager::Instance();
};

}

TEST_F(ResultTest, ABattleAndADateLeaveTheirOutcome)
{
    stageTable.mutable_stages(0)->set_ex_award_id(8);
    stageTable.add_awards()->set_id(8);
    useTables();
    ZQCMD_SC_BATTLE_RESULTSC battle;
    // Only the low byte of the type counts, so the added 0x100 still gives a tower battle.
    battle.type = eBattleType(0x100 + 4);
    battle.result = 2;
    battle.general_exp_add = -1;
    battle.generals.setsize(5);
    battle.drops = { { eRewardItem, 9, 2 } };
    battle.reputation = 30;
    battle.stage = 1;
    result->setHasReceived(false);
    tell(battle);
    EXPECT_TRUE(result->getHasReceived());
    EXPECT_EQ(result->getBattleType(), eBattleType::tower);
    EXPECT_EQ(result->getRewardGenExpAdd(), -1);
    // Five generals have the indexes 0 to 4, so index 5 must give null.
    EXPECT_TRUE(result->getResultGeneralByIdx(4) && !result->getResultGeneralByIdx(5));
    EXPECT_EQ(result->getCurExAwardInfo(), campaign->getAwardById(8));

    dateReward date;
    date.type = eBattleType::date;
    date.affection = 12;
    date.drops = { { eRewardGift, 1, 0 }, { eRewardGift, 2, 9 } };
    result->setRcvDateResult(false);
    result->setDateResultDate(date);
    EXPECT_TRUE(result->getRcvDateResult());
    EXPECT_EQ(result->getAdmire(), 12);
    EXPECT_EQ(result->getResultGeneralByIdx(0), nullptr);
    EXPECT_EQ(result->getRewardItemsNum(), 2);
    // A date's drop keeps its count of 0, whereas a battle's is raised to 1.
    EXPECT_EQ(result->getRewardItemByIdx(0)->count, 0);
    EXPECT_EQ(std::tuple(result->getReputation(), result->getStageID(), result->getDropLeftCnt()), std::tuple(30, 1, 2))
        << "a date leaves these to the battle";
    tell(battle);
    EXPECT_EQ(result->getAdmire(), 0);
}

TEST_F(ResultTest, TheDropsOfAWinFallInUpToThreePieces)
{
    // Flags 1 to 3 are wins, 0 and -1 are not. The count is divided by three and the last piece
    // takes the remainder: 5 falls as 1, 1, 3 and 7 as 2, 2, 3. Counts below three fall as single
    // pieces. A count of 0 is shown as 1 but drops nothing.
    struct {
        int flag;
        uint8_t count;
        std::vector<int> pieces;
    } cases[] = { { 1, 0, {} }, { 1, 1, { 1 } }, { 1, 2, { 1, 1 } }, { 2, 3, { 1, 1, 1 } }, { 2, 5, { 1, 1, 3 } },
        { 3, 7, { 2, 2, 3 } }, { 3, 255, { 85, 85, 85 } }, { 0, 7, {} }, { -1, 7, {} } };
    for (auto& [flag, count, pieces] : cases) {
        tellResult(flag, { { eRewardItem, 9, count } });
        EXPECT_EQ(result->getRewardItemByIdx(0)->count, std::max<int>(count, 1));
        EXPECT_EQ(takePieces(), pieces) << int(count);
        // Falling isn't picking up, so the pieces still count as unpicked after they were taken.
        EXPECT_EQ(result->getDropUnpicked(), int(pieces.size()));
    }

    tellResult(3, { { eRewardItem, 9, 7 } });
    // A negative ratio or NaN takes nothing and leaves the pieces for the calls below.
    EXPECT_TRUE(takePieces(-1).empty() && takePieces(NAN).empty());
    // Half of three pieces is 1.5, of which one falls. The ratio 1.5 then yields the two that
    // remain and no more.
    EXPECT_EQ(takePieces(0.5f), (std::vector { 2 }));
    EXPECT_EQ(takePieces(1.5f), (std::vector { 2, 3 }));
}

TEST_F(ResultTest, APlaybackThatWaitsGoesOnAndSweepsShowTheirGains)
{
    auto* movie = BattleMovie::Instance();
    // Popups close in the two cases that drop a skill fragment. The plain sweep that isn't waited
    // for shows no sweep result, nor does the tower sweep, although it is waited for.
    struct {
        eBattleType type;
        eRewardType drop;
        bool waits, sweepShown, popupStays;
    } cases[] = {
        { eBattleType::sweep, eRewardSkillFragment, true, true, false },
        { eBattleType::sweep, eRewardItem, false, false, true },
        { eBattleType::robberySweep, eRewardItem, true, true, true },
        { eBattleType::robberySweep, eRewardSkillFragment, true, true, false },
        { eBattleType::towerSweep, eRewardItem, true, false, true },
    };
    for (auto [type, drop, waits, sweepShown, popupStays] : cases) {
        // Clears what the previous case left open, so that the views found afterwards belong to
        // this one.
        game->ClosePopups();
        popup(kPopupA);
        LueduoManager::Instance()->setGainFrag(false);
        if (waits)
            movie->setBatState();
        tellResult(3, { { drop, 9, 1 } }, type);
        EXPECT_EQ(movie->getState(), BattleMovie::kIdle);
        EXPECT_EQ(view(kSweepResultView) != nullptr, sweepShown) << int(type);
        EXPECT_EQ(view(kPopupA) != nullptr, popupStays) << int(type);
    }
}

TEST_F(ResultTest, ALostTrialHandsOverItsDrops)
{
    auto* trial = XMBossManager::Instance();
    trial->sethaveBattleAwards(false);
    // None of these three leaves awards: the first has flag 0, the second is a world boss, and the
    // third has no drops.
    tellResult(0, { { eRewardItem, 9, 1 } }, eBattleType::leagueBoss);
    tellResult(-1, { { eRewardItem, 9, 1 } }, eBattleType::worldBoss);
    tellResult(-1, {}, eBattleType::leagueBoss);
    EXPECT_FALSE(trial->gethaveBattleAwards());
    for (auto type : { eBattleType::leagueBoss, eBattleType::otherLeagueBoss })
        tellResult(-2, { { eRewardSkill, 4, 0 } }, type);
    EXPECT_TRUE(trial->gethaveBattleAwards());
    // Both battles handed over one drop, and one is kept, so the second replaced the first.
    ASSERT_EQ(trial->getBattleAwards().size(), 1u);
    EXPECT_EQ(trial->getBattleAwards()[0].awardCount, 0) << "as it came";
}

TEST_F(ResultTest, BatchesBeginWithTheirMoney)
{
    constexpr uint16_t kItem = 3, kSilver = 8, kGold = 9;
    // Money is swapped to the front, not shifted. In the first case silver changes places with the
    // item, giving 1, 0, 2, and then gold does, giving 1, 2, 0. In the last case the second gold
    // stays at the end.
    struct {
        std::vector<uint16_t> types;
        std::vector<int> order;
    } cases[] = {
        { { kItem, kSilver, kGold }, { 1, 2, 0 } },
        { { kSilver, kItem, kGold }, { 0, 2, 1 } },
        { { kItem, kItem, kItem }, { 0, 1, 2 } },
        { { kItem, kItem, kGold, kSilver, kItem, kGold }, { 2, 3, 0, 1, 4, 5 } },
    };
    tell(ZQCMD_CSC_ITEM_LISTSC());
    EXPECT_EQ(view(kBatchUseView), nullptr);
    for (auto& [types, order] : cases) {
        ZQCMD_CSC_ITEM_LISTSC appraised;
        // The last field holds the original position, which comes back as mark and shows the new
        // order.
        for (auto type : types)
            appraised.items.push_back({ type, 1, 500, uint8_t(appraised.items.size()) });
        tell(appraised);
        std::vector<int> shown;
        while (auto* line = result->getBaobeiBatchItemByIdx(int(shown.size()))) {
            shown.push_back(line->mark);
            // For money the id is the amount, here 500. An item keeps its own id 1.
            EXPECT_EQ(line->id, line->type == kItem ? 1u : 500u);
        }
        EXPECT_EQ(shown, order);
    }
    EXPECT_NE(view(kBatchUseView), nullptr);

    ZQCMD_CSC_ITEM_BAT_OPER_RETSC used;
    used.lines = { { kItem, 7, 2 }, { kGold, 1, 50 } };
    result->setBatchUseResultData(used);
    EXPECT_EQ(result->getRewardItemsNum(), 2);
    EXPECT_EQ(result->getBaobeiBatchItemByIdx(0)->id, 50u);
    EXPECT_EQ(result->getBaobeiBatchItemByIdx(1)->count, 2u);
}

TEST_F(ResultTest, StoriesArePairedWithTheirTurns)
{
    // Pairs are made up to the shorter of the two lists, so extra turns or stories are dropped.
    // Empty texts still give one pair of -1. Spaces before a number and letters after it are
    // ignored, so " 4th" is 4, while "x" and an empty part give -1. A number too large for int
    // becomes INT_MAX.
    struct {
        const char *turns, *stories;
        std::vector<std::pair<int, int>> pairs;
    } cases[] = {
        { "2|0", "3001|3002", { { 2, 3001 }, { 0, 3002 } } },
        { "1|2|3", "5001", { { 1, 5001 } } },
        { "", "", { { -1, -1 } } },
        { " 4th|x|", "7|8|99999999999|10", { { 4, 7 }, { -1, 8 }, { -1, INT_MAX } } },
    };
    for (auto& [turns, stories, pairs] : cases) {
        result->setStoryInBattle(turns, stories);
        std::vector<std::pair<int, int>> kept;
        while (auto* entry = result->getStoryInBattleByFight(int(kept.size())))
            kept.emplace_back(entry->turn, entry->story);
        EXPECT_EQ(kept, pairs) << turns;
    }
}

TEST_F(ResultTest, MembersSeeTheirBonusAfterStagesOfTheCampaign)
{
    auto* me = Character::Instance();
    // The bonus needs both the badge and the super membership. Given both, types 0, 3 and 7 show
    // it and 8 doesn't.
    for (auto [badge, member, type, shown] :
        { std::array { 1, 1, 0, 1 }, { 1, 1, 3, 1 }, { 1, 1, 7, 1 }, { 1, 1, 8, 0 }, { 0, 1, 0, 0 }, { 1, 0, 0, 0 } }) {
        me->setHuiyuanShowFlag(7, badge);
        // The ordinary membership stays off, so the bonus can't come from it.
        me->setHuiyuan(false);
        me->setSuperHuiyuan(member);
        result->setBattleType(eBattleType(type));
        EXPECT_EQ(result->needShowVipAdd(), shown) << badge << member << type;
    }
}
