// What the screens of the campaign and of battle results offer, and what a player can still do after something goes
// wrong.

#include "Extensions/ZQTextLink.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/Battle/FollowUps.h"
#include "GameUI/pve/StagePath.h"
#include "GameUI/pve/SweepOffer.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/campaign/RankManager.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/UserManager.h"
#include "tests/support/play.h"

using Fought = CProto::eBattleType;
using enum FollowUp;

TEST(FollowUps, TheResultOffersWhatTheBattleAllows)
{
    // Whole vectors are compared, so an extra, missing or reordered button fails the row. Fields
    // that a row doesn't name keep the defaults of BattleEnd. At level 4, guide progress 5 gives
    // Close at place 1, and progress 6 gives Next at place 2.
    const std::pair<BattleEnd, std::vector<PlacedFollowUp>> cases[] = {
        { { .level = 4, .guideProgress = 5 }, { { Close, 1 } } },
        { { .level = 4, .guideProgress = 6 }, { { Next, 2 } } },
        { { .level = 5 }, { { Again, 0 }, { Close, 1 }, { Next, 2 } } },
        { { .stageType = kStoryStage, .level = 5 }, { { Close, 1 }, { Next, 2 } } },
        { { .stageType = kHiddenStage, .level = 5 }, { { Close, 1 } } },
        { { .type = Fought::robbery, .level = 5 }, { { Again, 0 }, { Close, 2 } } },
        { { .type = Fought::robbery, .gainedFragment = true, .level = 5 }, { { Close, 1 } } },
        { { .type = Fought::friendDuel, .level = 5 }, { { Close, 2 } } },
        { { .type = Fought::arena, .lost = true, .level = 11 }, { { Close, 1 }, { Equipment, 3 }, { Formation, 4 } } },
        { { .type = Fought::tower, .lost = true, .level = 10 }, { { Replay, 0 }, { Close, 2 } } },
        { { .type = Fought::robbery, .lost = true, .level = 17 },
            { { Replay, 0 }, { Again, 1 }, { Close, 2 }, { Equipment, 3 }, { Formation, 4 }, { Enchantment, 5 } } },
    };
    for (int row = 0; auto& [end, buttons] : cases)
        EXPECT_TRUE(followUpsOfResult(end) == buttons) << row++;
}

TEST(FollowUps, TheDefeatsPopupIsStricter)
{
    for (auto [type, replay, again] : { std::tuple { Fought::stage, true, true }, { Fought::robbery, true, false },
             { Fought::tower, true, false }, { Fought::activity, false, false }, { Fought::arena, false, false } }) {
        EXPECT_EQ(isOfferedOnDefeat(Replay, { type }), replay) << int(type);
        EXPECT_EQ(isOfferedOnDefeat(Again, { type }), again) << int(type);
    }
    // The popup brings in Enchantment at level 18, while the result list above already has it for
    // a robbery lost at level 17.
    EXPECT_FALSE(isOfferedOnDefeat(Enchantment, { .level = 17 }));
    EXPECT_TRUE(isOfferedOnDefeat(Enchantment, { .level = 18 }));
}

TEST(SweepOffer, TakesTheDaysFightsFirstAndThenThoseOfTheVipLevel)
{
    // With -1 in the table, 10 fights are offered even though none are left. Otherwise the table's
    // fights come first and are free: 3 in the table, 8 allowed and none used give 3. Once those 3
    // are used, 6 left give 3 for gold, and 2 left give none.
    const struct {
        int used, inTable, allowed, left, offered;
        bool costsGold;
    } cases[] = { { 0, -1, -1, 0, 10, false }, { 1, 3, 3, 2, 2, false }, { 0, 3, 8, 8, 3, false },
        { 3, 3, 3, 6, 3, true }, { 3, 3, 3, 2, 0, false } };
    // The reference is needed, because `&row - cases` is the row's index only while row is the
    // array element itself.
    for (auto& row : cases) {
        ZQStageInfo stage;
        stage.m_fightsUsed = row.used;
        stage.m_fightsMaxStatic = row.inTable;
        stage.m_fightsMax = row.allowed;
        stage.m_fightsLeft = row.left;
        EXPECT_EQ(SweepOffer(stage).shownCount(), row.offered) << &row - cases;
        EXPECT_EQ(SweepOffer(stage).costsGold(), row.costsGold) << &row - cases;
    }
}

TEST(StagePath, EndsBeforeTheStageThatIsReached)
{
    const engine::Point stages[] = { { 0, 0 }, { 100, 0 }, { 200, 0 }, { 300, 0 } };
    EXPECT_TRUE(stagePath(stages, 0).empty());
    const auto dots = stagePath(stages, 2);
    // Three dots for each of the two legs. This has to be an ASSERT, because the lines below index
    // up to dots[5].
    ASSERT_EQ(dots.size(), 6u);
    EXPECT_EQ(dots[3].position, stages[1]);
    EXPECT_EQ(dots[3].leadsTo, 2);
    // The last dot lies two thirds along the second leg, at 100 + 2 * 100 / 3 = 166.7, so stage 2
    // itself gets no dot.
    EXPECT_NEAR(dots[5].position.x, 166.7, 0.1);
}

class MapTest : public PlayTest {
protected:
    void SetUp() override
    {
        // Leaves the Stage view open, so a test can tap its buttons at once.
        PLAY("login; server reach 0 0 3; goto CampaignMap; tap point4.stagebtn; until view Stage");
    }
};

TEST_F(MapTest, ThePlayerGoesOnAfterARefusalWithoutEnergyAndWithTheLineCut)
{
    PLAY("server refuse USEREXPLORE_CHALLENGE Not now; tap fightbtn; until text \"Not now\"");
    PLAY("server give \"Apple\" -25; server give \"Poppy's Roll\" -6; server give \"Layer Cake\" -1; server give "
         "\"Lantern Cake\" -2");
    // With 4 energy, the tap leads to the purchase dialog instead of a battle. Confirming it adds
    // 60 and returns to the Stage view, from which the next fight starts.
    PLAY("server push player energy=4; tap fightbtn; until view VipDialog; expect used_time \"Purchases today: 0/3\"");
    PLAY("tap btn_ok; until text \"Energy + 60\"; until view Stage");
    PLAY("server cut USEREXPLORE_CHALLENGE; tap fightbtn; until text $ConnectionLost; tap leftNode; until idle; "
         "goto CampaignMap");
    PLAY("tap point4.stagebtn; tap fightbtn; hurry; until view BattleResult; tap \"Close\"; tap point5.stagebtn; until "
         "view Stage");
}

TEST_F(MapTest, ADetailThatIsAimedElsewhereKeepsNothingOfTheOldStage)
{
    auto* campaign = PveManager::Instance();
    // If the third place had no gift at the start, finding it empty after the refresh would prove
    // nothing.
    ASSERT_EQ(shown("addGiftNode3")->getChildrenCount(), 1);
    auto* third = shown("addGiftNode3");
    campaign->setCurrentStageIndex(1);
    refreshView(kStageView);
    EXPECT_EQ(textOf("titlename"), "Turnip Patch");
    // Exactly one child means that the old content was replaced and not just covered.
    EXPECT_EQ(shown("avatorNode")->getChildrenCount(), 1);
    EXPECT_EQ(third->getChildrenCount(), 0);

    for (int nowhere : { -1, 40 }) {
        campaign->setCurrentStageIndex(nowhere);
        refreshView(kStageView);
        PLAY("tap fightbtn; until idle; until view Stage");
    }
}

TEST_F(MapTest, ATextsLinkLeadsToAStageThatIsWonAndElseToTheChapters)
{
    auto follow = [](const char* link) { ZQTextLink::DoLink(nullptr, link, false); };
    // The last number picks the stage, counted from 0: 1 opens "Turnip Patch", as index 1 does in
    // the test above, and 0 opens "The First Lamp".
    follow("1:3,0,0,1");
    PLAY("until view Stage; expect titlename \"Turnip Patch\"; goto Home");
    follow("1:3,0,0,0");
    PLAY("until view Stage; expect titlename \"The First Lamp\"");
    follow("1:3,0,0,5");
    // The dialog's right button leaves the player at the stage, and the left one, used below,
    // leads to the chapters.
    PLAY("until text $StageNotWon; tap rightNode; until view Stage");
    follow("1:3,0,99,0");
    PLAY("until text $StageNotWon; tap leftNode; until view Chapter");
}

TEST_F(PlayTest, ASettlementWithNowhereToGoCloses)
{
    ResultManager::Instance()->setResultFlag(2);
    // The two labels share one word, "Gre" and "at!". After `back` the settlement still stands,
    // and it then gives way to Home without a tap.
    PLAY("open Settlement; expect label_01 Gre; expect label_02 at!; back; until view Settlement; until view Home");
    EXPECT_TRUE(game->isCloseEnable());
}

TEST_F(PlayTest, OvertakingAFriendIsCelebratedOnceBeforeTheResult)
{
    auto rank = [](int ownValue) {
        CProto::ZQCMD_SC_UPDATERANK_AFTER_PVESC update;
        update.own = { .rank_value = ownValue, .guid = UserManager::Instance()->getGuid(), .values = { ownValue } };
        // The friend's entry has no `values`, so the ranking must show the friend without a number.
        update.entries.push_back({ .rank_value = 50, .guid = 503, .is_friend = 1 });
        RankManager::Instance()->parseAfterPveUpdateRank(update);
    };
    // The friend stands at 50, so going from 10 to 90 overtakes him.
    rank(10);
    rank(90);
    PLAY("server battle defeat; hurry; until view Defeat; tap close; until view CampaignMap"); // hasn't raised the rank
    PLAY("server battle plain; hurry; until view StageRanking; until text Saffron; wait 2");
    shot("friends.png");
    PLAY("tap closebtn; until view BattleResult; open BattleAwardItem; tap btn_get; until view BattleResult");
    // Showing the ranking has used up the gain, so nothing is left to celebrate a second time.
    EXPECT_EQ(RankManager::Instance()->getPveFriendRankIncr(false), 0);
}
