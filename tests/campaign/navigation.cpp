/*
 * Checks how the campaign manager moves between chapters, maps and stages, and what happens on
 * arrival: a story, a chest, a fight or a sweep. Each test shapes the tables or the progress of
 * CampaignTest, passes the progress on with tell, and compares where the player can go. The maps
 * of a chapter form three runs, 0 to 5, 6 to 8 and 9 to 14, the last being the elite maps. Once a
 * fight is asked for, its details are read from ResultManager.
 */
#include "ModelManager/ButtonManager.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/FeatureIds.h"
#include "story/StoryScene.h"
#include "tests/campaign/campaign.h"

using namespace CProto;

namespace {

using Place = std::pair<int, int>;

class NavigationTest : public CampaignTest {
protected:
    // Turns a missing map into a place of its own, so that the tests can compare it like any
    // other.
    static Place placeOf(const ZQMapInfo* map) { return map ? Place(map->m_chapterIndex, map->m_mapIndex) : kNowhere; }
    void standAt(int stage)
    {
        campaign->setCurrentLocation(0, 0, stage);
        // The location uses the slot, but the fight uses the stage's id, which is one higher.
        campaign->setCurFightStageID(stage + 1);
    }

    static constexpr Place kNowhere { -1, -1 };
    ResultManager* result = ResultManager::Instance();
};

}

TEST_F(NavigationTest, MapsFollowEachOtherInTheirRuns)
{
    // Opens everything, so that only the borders of the runs decide the results below.
    std::ranges::fill(progress.map_flags, 0xff);
    tell(progress);
    struct {
        Place here, before, after;
    } cases[] = {
        { { 0, 0 }, kNowhere, { 0, 1 } },
        { { 1, 0 }, { 0, 5 }, { 1, 1 } },
        { { 1, 5 }, { 1, 4 }, { 2, 0 } },
        { { 2, 5 }, { 2, 4 }, kNowhere },
        { { 1, 6 }, kNowhere, { 1, 7 } },
        { { 1, 8 }, { 1, 7 }, kNowhere },
        { { 1, 9 }, { 0, 14 }, { 1, 10 } },
        { { 1, 14 }, { 1, 13 }, { 2, 9 } },
        { { 1, -3 }, { 0, 5 }, kNowhere },
        { { 1, 15 }, kNowhere, kNowhere },
    };
    // The first and the last run go on into the neighbouring chapter: 1-0 follows 0-5, and 1-14
    // leads to 2-9. The middle run ends within its chapter, so 1-6 has nothing before it and 1-8
    // nothing after it. Index 15 belongs to no run.
    for (auto [here, before, after] : cases) {
        campaign->setCurrentLocation(here.first, here.second, 0);
        EXPECT_EQ(placeOf(campaign->getLastOpenMap()), before) << here.first << '-' << here.second;
        EXPECT_EQ(placeOf(campaign->getNextOpenMap()), after) << here.first << '-' << here.second;
    }
}

TEST_F(NavigationTest, ThePlayerMovesOnlyToOpenMapsAndEachModeKeepsItsPlace)
{
    open(0, { 1, 9, 10 });
    tell(progress);
    EXPECT_EQ(placeOf(campaign->switchCurMapToNextAndGetMap()), Place(0, 1));
    // Map 2 is closed, so there is nowhere to go, although the tables do have a next map, as the
    // line below checks.
    EXPECT_EQ(campaign->switchCurMapToNextAndGetMap(), nullptr);
    EXPECT_TRUE(campaign->hasNextMapInStaticData());

    // An index in the elite run switches to elite mode, and 8 switches back. Each mode remembers
    // its own map: elite moves from 10 to 9, and the normal mode is still at 1.
    campaign->checkAndSetElitFlag(10);
    campaign->setCurrentMapIndex(10);
    campaign->switchCurMapToLastAndGetMap();
    EXPECT_EQ(campaign->getCurrentMapIndex(), 9);
    campaign->checkAndSetElitFlag(8);
    EXPECT_EQ(campaign->getCurrentMapIndex(), 1);
}

TEST_F(NavigationTest, ABeatenBossOpensTheNextChapter)
{
    // Map 6 is left out, so map 7 can't be entered although its own flag is set.
    open(0, { 1, 2, 3, 4, 5, 7 });
    open(1, { 0 });
    // The boss of map 4 isn't enough: the next chapter needs the boss of the last normal map, 5,
    // where only the elite stage is beaten so far.
    finish(0, 4, { kBoss });
    finish(0, 5, { kElite });
    tell(progress);
    EXPECT_EQ(campaign->getOpenedSections().size(), 1u);
    EXPECT_EQ(campaign->getOpenedMapsOfCurSection().size(), 6u) << "up to the first closed one";
    EXPECT_FALSE(campaign->canMapEnter(0, 7) || campaign->canMapEnter(1, 0));

    tellChanges({ won({ 0, 5, kBoss }, 1) });
    EXPECT_EQ(campaign->getOpenedSections().size(), 2u);
    EXPECT_TRUE(campaign->canMapEnter(1, 0));
    // One level below what chapter 1 asks for, which closes it again in spite of the beaten boss.
    Character::Instance()->setLevel(9);
    EXPECT_FALSE(campaign->canMapEnter(1, 0));

    // With -1 no chapter is remembered yet, so the next call jumps to the newest open one. The
    // second call finds one remembered and leaves the choice of chapter 0 alone.
    campaign->setLastSectionIndex(-1);
    campaign->setSectionToLastOpened();
    EXPECT_EQ(campaign->getCurrentSectionIndex(), 1);
    campaign->setCurrentSectionIndex(0);
    campaign->setSectionToLastOpened();
    EXPECT_EQ(campaign->getCurrentSectionIndex(), 0) << "only the first time";
}

TEST_F(NavigationTest, AChapterWithoutNormalMapsOpensNoOther)
{
    // Without normal maps there is no last boss that could open the next chapter, and the chapter
    // must not count as beaten for that reason.
    chapterTable.mutable_sections(0)->set_map_num(0);
    useTables();
    tell(progress);
    EXPECT_EQ(campaign->getSectionOpenedCount(), 1);
}

TEST_F(NavigationTest, EliteChaptersAreOpenAsFarAsTheirFirstMaps)
{
    open(0, { 9 });
    // Chapter 1 stays closed, so the count stops before it, and the open flag in chapter 2 has no
    // effect.
    open(2, { 9 });
    tell(progress);
    campaign->setElit(true);
    EXPECT_EQ(campaign->getSectionOpenedCount(), 1);
    EXPECT_TRUE(campaign->canMapEnter(0, 9));
    // In elite mode the normal map 0-0 can't be entered although it is open.
    EXPECT_FALSE(campaign->canMapEnter(0, 0) || campaign->canMapEnter(0, 10) || campaign->canMapEnter(2, 9));
}

TEST_F(NavigationTest, AMapIsFinishedWithoutItsChestWhichTakesAllStars)
{
    tell(progress);
    EXPECT_FALSE(campaign->isSectionFighted(0) || campaign->isSectionFinished(0));
    // There is no chapter 3, and a missing chapter counts as finished.
    EXPECT_TRUE(campaign->isSectionFinished(3));

    finish(0, 0, { kPlain, kTale, kElite, kBoss });
    // Makes 4 * 3 + 2 = 14 stars of 15. That finishes the map but leaves the chest closed until
    // the last star arrives.
    finish(0, 0, { kHidden }, 2);
    tell(progress);
    EXPECT_TRUE(campaign->isSectionFighted(0) && campaign->isMapFinished(campaign->getMapInfo(0, 0)));
    EXPECT_FALSE(campaign->isMapAwardNeedFetch(campaign->getMapInfo(0, 0)));
    tellChanges({ won({ 0, 0, kHidden }, 3) });
    EXPECT_TRUE(campaign->isMapAwardNeedFetch(campaign->getMapInfo(0, 0)));
}

TEST_F(NavigationTest, AnOpenedChestIsShown)
{
    // Takes the chest from map 0-1. Its successful reply below therefore shows no prize.
    chapterTable.mutable_maps(1)->mutable_stage_id()->RemoveLast();
    useTables();
    ZQCMD_CSC_USEREXPLORE_CHALLENGE_REWARDSC reply;
    // The entries are map, refusal and whether the prize is shown. The one that shows it comes
    // last, because its view stays open.
    for (auto [map, refusal, shown] : { std::array { 0, 1, 0 }, { 1, 0, 0 }, { 0, 0, 1 } }) {
        // Set to another type in every round, so the check at the end proves that the reply
        // changed it.
        campaign->setAwardTipType(kExtraAwardTip);
        campaign->setCurrentMapIndex(map);
        reply.result = uint8_t(refusal);
        tell(reply);
        EXPECT_EQ(view(kPrizeView) != nullptr, shown) << map << refusal;
    }
    EXPECT_EQ(campaign->getAwardStageId(), kChest + 1);
    EXPECT_EQ(campaign->getAwardTipType(), kStageAwardTip);
}

TEST_F(NavigationTest, AMapTellsItsStoryOnTheFirstVisitWithoutStars)
{
    for (int map : { 0, 1, 3 })
        chapterTable.mutable_maps(map)->set_story_id(40);
    useTables();
    open(0, { 1, 2 });
    finish(0, 1, { kPlain });
    tell(progress);
    auto& screen = openMapView();
    // None of these tells a story: map 1 already has stars, map 2 has no story, and map 3 is
    // closed. A result of true means that the map can be shown at once.
    for (int map : { 1, 2, 3 }) {
        EXPECT_TRUE(campaign->onSwitchMap(campaign->getMapInfo(0, map))) << map;
        EXPECT_EQ(campaign->getMapInfo(0, map)->m_firstIn, map == 3) << "a closed one hasn't been visited";
    }

    EXPECT_FALSE(campaign->onSwitchMap(campaign->getMapInfo(0, 0)));
    EXPECT_EQ(game->CurViewID(), kStoryView);
    campaign->onStoryCompleted(kFirstMapVisit, false);
    EXPECT_EQ(game->CurViewID(), kCampaignMapView);
    EXPECT_EQ(screen.storiesOver, 1);
    // Sending the same progress again must not turn the next visit into a first one.
    tell(progress);
    EXPECT_TRUE(campaign->onSwitchMap(campaign->getMapInfo(0, 0)));
}

TEST_F(NavigationTest, TheWayLeadsOnToOpenStagesAndEndsAtABoss)
{
    finish(0, 0, { kPlain, kTale });
    tell(progress);
    auto walk = [this] {
        // Goes on until there is no further open stage, so the index returned is where the way
        // ends.
        while (campaign->setCurrentStageToNext()) { }
        return campaign->getCurrentStageIndex();
    };
    EXPECT_EQ(walk(), kElite);
    finish(0, 0, { kElite, kBoss });
    // The hidden stage after the boss has a state of its own now, yet the way still ends at the
    // boss.
    progress.hidden_stages = { typed(kHidden, kState, 2) };
    tell(progress);
    EXPECT_EQ(walk(), kBoss);
}

TEST_F(NavigationTest, AFightIsPreparedAndAskedFor)
{
    auto* row = stageTable.mutable_stages(kTale);
    row->set_story_id(11);
    row->set_story_id_after_battle(12);
    row->set_story_round("2");
    row->set_story_id_during_battle("13");
    // The changed row takes effect only after this, and the progress has to be sent again because
    // the manager was reset.
    useTables();
    tell(progress);
    standAt(kTale);
    campaign->onFight();
    auto [head, request] = sent<ZQCMD_CSC_USEREXPLORE_CHALLENGECS>();
    EXPECT_NE(head.sequence, 0);
    EXPECT_EQ(request.stage, kTale);
    EXPECT_EQ(result->getBattleType(), eBattleType::story);
    EXPECT_EQ(result->getStageID(), kTale + 1);
    EXPECT_EQ(result->getStageLogicType(), kStoryStage);
    EXPECT_FALSE(result->isCurStageFinished());
    EXPECT_EQ(std::pair(result->getStoryIDBeforeBattle(), result->getStoryIDAfterBattle()), std::pair(11, 12));
    EXPECT_EQ(result->getStoryInBattleByFight(0)->story, 13);
}

TEST_F(NavigationTest, AFinishedStoryIsOnlyToldAgain)
{
    finish(0, 0, { kTale });
    tell(progress);
    standAt(kTale);
    popup(kPopupA);
    ViewRegistry::add(kSettlementView, TestView::create);
    campaign->onFight();
    EXPECT_TRUE(result->isCurStageFinished());
    EXPECT_EQ(view(kPopupA), nullptr);
    // The popup is closed and the settlement opens directly, without a request to the server.
    EXPECT_EQ(game->CurViewID(), kSettlementView) << "this stage has no story to tell first";
    campaign->onStoryCompleted(kBeforeBattle, false);
    // No stage has this id. The check below covers this call as well as the story told again.
    campaign->setCurFightStageID(999);
    campaign->onFight();
    EXPECT_TRUE(nothingWasSent());
}

TEST_F(NavigationTest, OnlyFightsWithThreeStarsAreSwept)
{
    finish(0, 0, { kPlain }, 2);
    finish(0, 0, { kTale, kBoss });
    tell(progress);
    // The plain stage has only two stars and the elite one isn't finished, which bring different
    // tips. The tale has its three stars, but a story can't be swept, and it is refused without a
    // tip.
    for (auto [stage, tip] : { std::pair { kPlain, 484 }, { kElite, 360 }, { kTale, 0 } }) {
        standAt(stage);
        campaign->onSearch(5);
        EXPECT_EQ(takeTip(), tip ? StringManager::GetString(tip) : "") << stage;
    }
    standAt(kBoss);
    // One level short of the one that opens sweeping, so even a boss with three stars is refused.
    Character::Instance()->setLevel(ButtonManager::Instance()->getFuncOpenLevel(kSweepFeature) - 1);
    campaign->onSearch(7);
    EXPECT_NE(takeTip(), "");
    EXPECT_TRUE(nothingWasSent());

    Character::Instance()->setLevel(60);
    campaign->onSearch(7);
    EXPECT_EQ(sent<ZQCMD_CSC_USEREXPLORE_CHALLENGE_BATCS>().second.stage, kBoss);
    EXPECT_EQ(result->getSweepTimes(), 7);
    // A sweep tells no story afterwards, which -1 stands for.
    EXPECT_EQ(result->getStoryIDAfterBattle(), -1);
}
