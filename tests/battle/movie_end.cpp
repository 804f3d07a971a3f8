// What happens before and after the fighting: stories, results and the next screen.

#include "Battle/BattleExits.h"
#include "engine/action/scheduler.h"
#include "ModelManager/adventures/LueduoManager.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "network/protocol/PveMessages.h"
#include "story/StoryScene.h"
#include "tests/battle/battle.h"

using namespace CProto;
using engine::Scheduler;
using Fight = eBattleType;

namespace {

// The tests here steer two things that reach the client separately, the record of a fight and its
// result. A test chooses their order itself: fight before tellResult makes the result late or just
// in time, and fightToEnd sends it before the fighting is over. The outcome is then read from the
// current view, the count of settlements and the state of the movie.
class EndTest : public BattleTest {
protected:
    EndTest()
    {
        // Test views stand in for the screens that a battle can lead to, so a test can compare
        // view ids without building the real screens.
        for (unsigned id : { kCampaignMapView, kAdventureView, kMailView, kWorldMapView, kActivityView, kLeagueTreeView,
                 kFriendsView, kRobberyVictimsView, kWanderingStageView, kBossChallengeView, kBattleAwardItemView,
                 kBattleResultView, kSweepResultView, kFormationView, kGeneralsView, kWardsView })
            ViewRegistry::add(id, TestView::create);
        // Some tests replace the tell or again function of an exit by a lambda that captures local
        // variables. They call addBattleExits again before they end, so that no lambda is left
        // that refers to variables which are gone.
        addBattleExits();
        results->setFightStageFinished(false);
    }

    // With a firstSide other than kViewer, the first camp belongs to somebody else, and the viewer
    // is the one who was attacked.
    void fight(eBattleType type, uint64_t firstSide = kViewer) // starts a fight that ends with the next tick
    {
        // The single wave has no combatants and no blows follow it, so there is nothing to play
        // and the first Update reaches the end.
        auto record = TestRecord(type).wave({});
        record.field.camps = { { { firstSide } } };
        movie->ParseBattleDataPacket(record);
    }
    // The stars are the result itself: 0 is a defeat, while 1 and 3 are victories.
    void tellResult(eBattleType type, int stars = 3, const List<DropItem>& drops = {})
    {
        ZQCMD_SC_BATTLE_RESULTSC result;
        result.type = type;
        result.result = int8_t(stars);
        result.drops = drops;
        results->parseResultData(result);
    }
    // Since the result is there before the last section has been played, the end of the battle
    // doesn't have to wait for it.
    void fightToEnd(eBattleType type, int stars = 3)
    {
        fight(type);
        tellResult(type, stars);
        runToEnd();
    }

    PveManager* campaign = PveManager::Instance();
};

}

TEST_F(EndTest, ALateResultIsAwaitedForFiveSeconds)
{
    fight(Fight::stage);
    runToEnd();
    // 4.8 seconds lie just inside the wait of five, and the 5.2 seconds below just outside it.
    run(4.8);
    EXPECT_EQ(game->CurViewID(), kBattleView);
    tellResult(Fight::stage);
    run(1);
    EXPECT_EQ(game->CurViewID(), kSettlementView);

    // It starts as true so that the check below can succeed only if tell was called with false.
    // The three stars of the first fight are still known at that point and mustn't be taken for
    // the result of the second.
    bool won = true;
    battleExit(Fight::stage).tell = [&](bool result) { won = result; };
    fight(Fight::stage);
    runToEnd();
    run(5.2);
    EXPECT_EQ(game->CurViewID(), kCampaignMapView);
    EXPECT_FALSE(won) << "that was the battle before";
    addBattleExits();
    // The wait is over and the player is back on the map, so this result must not open a
    // settlement any more.
    tellResult(Fight::stage);
    EXPECT_EQ(settlements, 1) << "it's only kept";

    // Here the end comes through the story and not through the fighting. When the story closes
    // without a result, the count stays at 1; the result itself then brings the second settlement.
    results->setStoryIDAfterBattle(12);
    fight(Fight::story);
    movie->onStoryCompleted(kAfterBattle, false);
    EXPECT_EQ(settlements, 1) << "a story's result may also be late";
    tellResult(Fight::story);
    EXPECT_EQ(settlements, 2);
}

TEST_F(EndTest, DropsGetAnotherSecondExceptInTheArena)
{
    // For the stage, the checks are made 0.9 and 1.1 seconds after the end, on both sides of the
    // extra second. For the arena, the settlement must already be open at the first check.
    for (auto [type, seconds] : { std::pair { Fight::stage, 1.0 }, { Fight::arena, 0.0 } }) {
        fight(type);
        tellResult(type, 3, { { eRewardItem, 4445001, 2 } });
        movie->Update();
        // A stage is played at a scale of 1.2. It has to be back at 1 here, or the second for the
        // drops would pass too quickly.
        EXPECT_EQ(Scheduler::get().getTimeScale(), 1);
        run(seconds - 0.1);
        EXPECT_EQ(game->CurViewID() == kSettlementView, seconds == 0);
        run(0.2);
        EXPECT_EQ(game->CurViewID(), kSettlementView);
    }
    // Two more seconds would bring to light a delayed call that settles a fight again. One
    // settlement for each of the two fights is right.
    run(2);
    EXPECT_EQ(settlements, 2);
}

TEST_F(EndTest, NeitherWaitOutlastsItsBattle)
{
    // Without drops no result is sent, so the wait of five seconds is running when the player
    // leaves. With drops it's the wait of one second. Six seconds outlast both, and neither may
    // open a screen over the home view.
    for (bool drops : { false, true }) {
        fight(Fight::stage);
        if (drops)
            tellResult(Fight::stage, 3, { { eRewardItem, 4445001, 2 } });
        movie->Update();
        leave();
        run(6);
        EXPECT_EQ(game->CurViewID(), kHome) << drops;
    }
}

TEST_F(EndTest, EachTypeHasItsWayBack)
{
    // The view must exist somewhere among the open ones, and top must be the current one. A row
    // without a third value gets top = view. For a robbery, for example, the list of victims has
    // to lie over the adventure view. The type 99, which has no name here, leads to the campaign
    // map.
    const struct {
        eBattleType type;
        unsigned view, top = view;
    } cases[] = {
        { Fight::stage, kCampaignMapView },
        { Fight::player, kCampaignMapView },
        { eBattleType(99), kCampaignMapView },
        { Fight::date, kWorldMapView },
        { Fight::robbery, kAdventureView, kRobberyVictimsView },
        { Fight::adventure, kAdventureView },
        { Fight::otherAdventure, kAdventureView },
        { Fight::activity, kActivityView },
        { Fight::leagueTree, kLeagueTreeView },
        { Fight::friendDuel, kFriendsView },
        { Fight::wandering, kAdventureView, kWanderingStageView },
        { Fight::worldBoss, kAdventureView, kBossChallengeView },
        // After these types of fights, the battle stays open until the feature's manager opens the next screen.
        { Fight::tower, kBattleView },
        { Fight::otherTower, kBattleView },
        { Fight::arena, kBattleView },
        { Fight::leagueBoss, kBattleView, kBattleResultView },
        { Fight::otherLeagueBoss, kBattleView, kBattleResultView },
    };
    LueduoManager::Instance()->setGainFrag(false);
    for (auto [type, view, top] : cases) {
        // A list, and not a single bool, also shows how often tell was called: it must be exactly
        // once for each battle.
        std::vector<bool> told;
        battleExit(type).tell = [&](bool won) { told.push_back(won); };
        // Types with an odd number win with one star and those with an even number lose with none,
        // so the table covers both outcomes. Type 99 gives 99 % 2 = 1, and told must be { true }.
        fightToEnd(type, int(type) % 2);
        game->ClosePopups();
        // The result view is opened by hand, and onResultClose is called as if the player had
        // closed it. For the two league bosses it must stay on top of the battle all the same.
        popup(kBattleResultView);
        movie->onResultClose();
        EXPECT_TRUE(game->GetViewByID(view)) << int(type);
        EXPECT_EQ(game->CurViewID(), top) << int(type);
        EXPECT_EQ(told, std::vector { int(type) % 2 == 1 });
        EXPECT_FALSE(movie->isInBattle());
        step();
    }
    // The lambdas refer to told, which ended with each pass of the loop.
    addBattleExits();
}

TEST_F(EndTest, DefencesAndTheTreasureBowlWaitForNoResult)
{
    // The 5 is the id of another player as the first camp, so the viewer defends. The treasure
    // bowl is the viewer's own fight. In all three cases a single Update must lead to the next
    // screen, although no result was sent.
    for (auto [type, side, view] : { std::tuple { Fight::arena, 5, kMailView }, { Fight::robbery, 5, kMailView },
             { Fight::treasureBowl, kViewer, kAdventureView } }) {
        fight(type, uint64_t(side));
        movie->Update();
        EXPECT_EQ(game->CurViewID(), view);
        EXPECT_FALSE(movie->isInBattle());
        leave();
    }
    EXPECT_EQ(settlements, 0);
}

TEST_F(EndTest, SweepsAreNotShown)
{
    // The record of a sweep opens no battle view and leaves the movie out of battle. It's the
    // result that opens a screen.
    fight(Fight::sweep);
    EXPECT_EQ(game->CurViewID(), kHome);
    EXPECT_FALSE(movie->isInBattle());
    tellResult(Fight::sweep);
    EXPECT_EQ(game->CurViewID(), kSweepResultView);

    movie->setBatState();
    // After setBatState, the first reset ends in kFinished instead of kIdle. That uses the mark
    // up, so the second reset gives kIdle again.
    for (auto state : { BattleMovie::kFinished, BattleMovie::kIdle }) {
        movie->reset(true);
        EXPECT_EQ(movie->getState(), state);
    }
    // The game calls setBatState when it requests several fights at once. If the server refuses them, the next fight
    // begins with the state that this call has set.
    movie->setBatState();
    // The story delays the fight, and the result arrives while it's open. A kFinished left by
    // setBatState must not be mistaken for the end of this fight, or the result would push the
    // story aside.
    results->setStoryIDBeforeBattle(11);
    fight(Fight::stage);
    tellResult(Fight::stage);
    EXPECT_EQ(game->CurViewID(), kStoryView) << "the battle is still to come";
    movie->reset(true);
    popup(kPopupA);
    movie->BatchBattle();
    // BatchBattle has to close the popup that was open as well as show the result of the sweep.
    EXPECT_TRUE(game->CurViewID() == kSweepResultView && !view(kPopupA));
}

TEST_F(EndTest, AStagesStoriesAreToldAroundItsFirstWin)
{
    results->setStoryIDBeforeBattle(11);
    results->setStoryIDAfterBattle(12);
    fight(Fight::stage);
    // The story before the battle is told while the game scene is still there; the battle scene
    // comes after it.
    EXPECT_TRUE(game->CurViewID() == kStoryView && game->CurSceneID() == kGameScene);
    // This defeat is known before the first blow. It must neither interrupt the story nor be lost,
    // for it decides what follows the fighting.
    tellResult(Fight::stage, 0);
    movie->onStoryCompleted(kBeforeBattle, false);
    EXPECT_EQ(game->CurViewID(), kBattleView);
    runToEnd();
    EXPECT_EQ(game->CurViewID(), kSettlementView) << "lost";

    // The id of the closing story has been 12 since the start of the test. Neither the defeat nor
    // the victory on a finished stage may use it up, because the third fight relies on it without
    // setting it again.
    results->setCurStageFinished(true);
    fightToEnd(Fight::stage);
    EXPECT_EQ(game->CurViewID(), kSettlementView) << "won before";

    results->setCurStageFinished(false);
    // The last number chooses the stage. Stage 2 goes from its story straight to the settlement,
    // while stage 1 of the same map brings the companions of the next test in between.
    campaign->setCurrentLocation(0, 0, 2);
    fightToEnd(Fight::stage, 1);
    EXPECT_EQ(game->CurViewID(), kStoryView);
    movie->onStoryCompleted(kAfterBattle, false);
    EXPECT_TRUE(game->CurViewID() == kSettlementView && !view(kStoryView));
    // The flag holds the stars of this fight, 1. The id of the story is cleared once it has been
    // told.
    EXPECT_EQ(results->getResultFlag(), 1);
    EXPECT_EQ(results->getStoryIDAfterBattle(), 0);
}

TEST_F(EndTest, TheFirstCompanionsJoinOneAfterTheOther)
{
    results->setStoryIDAfterBattle(12);
    campaign->setCurrentLocation(0, 0, 1);
    fightToEnd(Fight::stage);
    movie->onStoryCompleted(kAfterBattle, false);
    // General 1 is shown first, and closing that view with back brings general 3. Closing the
    // second one opens the settlement, which must be counted once and not once for each general.
    for (int general : { 1, 3 }) {
        ASSERT_EQ(game->CurViewID(), kGainGeneralView);
        EXPECT_EQ(GeneralManager::Instance()->GainGeneralID(), general);
        run(2);
        back();
    }
    EXPECT_EQ(game->CurViewID(), kSettlementView);
    EXPECT_EQ(settlements, 1);
}

TEST_F(EndTest, AStoryStageKeepsItsLastPictureBehindTheSettlement)
{
    results->setStoryIDAfterBattle(12);
    // This stage has no fight at all, so playDrama takes the place of a record and no result is
    // sent. The story opens in the battle scene.
    results->setFightStageFinished(true);
    // Starting from 0 shows that the 3 at the end was set by the drama and isn't left over from
    // another fight.
    results->setResultFlag(0);
    movie->playDrama(1);
    EXPECT_TRUE(game->CurViewID() == kStoryView && game->CurSceneID() == kBattleScene);
    movie->onStoryCompleted(kAfterBattle, false);
    // The story view stays open under the settlement, whereas after a real fight it has to be
    // gone.
    EXPECT_TRUE(game->CurViewID() == kSettlementView && view(kStoryView));
    EXPECT_EQ(results->getResultFlag(), 3);
}

TEST_F(EndTest, AStoryStageWithNothingToTellIsSettledOnce)
{
    // The end of the fighting and the end of a story can both lead to the settlement. With no
    // story to tell, the two fall together and must still count as one.
    fightToEnd(Fight::story);
    EXPECT_EQ(settlements, 1);
}

TEST_F(EndTest, WithoutASettlementTheResultTakesTheBattlesPlaceAndCanReplayIt)
{
    // A factory that returns null makes it impossible to open the settlement. The game must not
    // get stuck in the battle view then, but fall back on the result view.
    ViewRegistry::add(kSettlementView, []() -> ZQView* { return nullptr; });
    fightToEnd(Fight::stage);
    step();
    EXPECT_TRUE(game->CurViewID() == kBattleResultView && !game->GetViewByID(kBattleView));
    // The movie is idle but still has its record, which is what onReplay needs to open the battle
    // again.
    EXPECT_EQ(movie->getState(), BattleMovie::kIdle);
    movie->onReplay();
    EXPECT_TRUE(game->CurViewID() == kBattleView && movie->getState() == BattleMovie::kPlaying);
}

TEST_F(EndTest, AgainAsksForTheSameFightWhereThereIsSuchAThing)
{
    int asked = 0;
    // Only the stage gets a counter. An activity must therefore leave asked at 0 and just go back
    // to its own view.
    battleExit(Fight::stage).again = [&] { ++asked; };
    fightToEnd(Fight::activity);
    movie->onAgain();
    EXPECT_EQ(game->CurViewID(), kActivityView);
    step();
    fightToEnd(Fight::stage);
    movie->onAgain();
    EXPECT_EQ(game->CurViewID(), kCampaignMapView);
    EXPECT_EQ(movie->GetBattleType(), BattleMovie::kNoBattle);
    step();
    fightToEnd(Fight::stage);
    leave();
    // The player has already left the battle, so this late call must do nothing: the home view
    // stays and asked remains 1.
    movie->onAgain();
    EXPECT_EQ(game->CurViewID(), kHome);
    EXPECT_EQ(asked, 1);
    addBattleExits();
}

TEST_F(EndTest, NextGoesOnExceptAfterABossAndAtTheEndsOfAMap)
{
    ZQCMD_CSC_USEREXPLORE_FULLDATASC progress; // the player has won three stages of the first map
    progress.section_flags = { 1, 0, 0 };
    progress.map_flags = { 1, 0, 0, 0, 0, 0 };
    progress.stages.setsize(96);
    // One bit stands for each stage, so 0b111 marks the stages 0, 1 and 2 as won. Going on from
    // stage 2 leads to stage 3.
    progress.stages[0] = 0b111;
    progress.stars.setsize(768);
    campaign->parseDymic_full(progress);
    for (auto [from, type, goesOn] : { std::tuple { 2, kPlainStage, true }, { 2, kBossStage, false },
             { 0, kPlainStage, false }, { 9, kPlainStage, false } }) {
        // The rows share one campaign. The details that the first row has asked for must be
        // cleared by the second, where the boss stage doesn't go on.
        campaign->setCurrentLocation(0, 0, from);
        results->setStageLogicType(type);
        movie->onNext();
        EXPECT_EQ(game->CurViewID(), kCampaignMapView);
        EXPECT_EQ(campaign->isSettedDetailPop(), goesOn) << from;
        // Only at stage 9 is the player told why nothing follows; the other rows must give no tip.
        EXPECT_EQ(takeTip().empty(), from != 9);
    }
}

TEST_F(EndTest, TheWaysToGetStrongerLeadToTheirScreens)
{
    const struct {
        // std::function can hold a pointer to a member function, and button(movie) then calls it
        // on the movie.
        std::function<void(BattleMovie*)> button;
        unsigned view;
        bool keepsRecord;
    } cases[] = {
        { &BattleMovie::onPartten, kFormationView, false },
        { &BattleMovie::onEquipOpt, kBagView, false },
        { &BattleMovie::onXiulian, kGeneralsView, true },
        { &BattleMovie::onJiejie, kWardsView, true },
    };
    auto* bag = InventoryManager::Instance();
    Character::Instance()->setLevel(30);
    for (auto& [button, view, keepsRecord] : cases) {
        // The bag is left in the middle of choosing a skill for slot 2. The equipment button has
        // to undo this and open the player's own bag at its equipment, with no slot chosen (-1).
        // The other three buttons mustn't touch it.
        bag->setBagListData({ BagListData::kPickSkill, 2, kBagSkills });
        fightToEnd(Fight::stage, 0);
        button(movie);
        step();
        EXPECT_TRUE(game->CurViewID() == view && game->CurSceneID() == kGameScene) << view;
        EXPECT_EQ(movie->getState(), BattleMovie::kIdle);
        // For two of the buttons the movie forgets the fight, and for the other two its type is
        // still known. In both cases the state is idle.
        EXPECT_EQ(movie->GetBattleType() == Fight::stage, keepsRecord) << view;
        auto [mode, slot, tab] = bag->getBagListData();
        EXPECT_EQ(mode == BagListData::kOwnBag && slot == -1 && tab == kBagEquipment, view == kBagView);
    }
    // The character is a singleton, so the level would otherwise remain at 30 for the tests that
    // follow.
    Character::Instance()->setLevel(0);
}
