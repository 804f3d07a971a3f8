// Battles that the server sends.

#include "Battle/BattleMovie.h"
#include "engine/action/scheduler.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "Framework/ZQTipManager.h"
#include "GameUI/common/CCBCommonView.h"
#include "ModelManager/campaign/ResultManager.h"
#include "tests/support/play.h"

// Drops the connection in mid-battle twice. The first time the player gives up and goes to the
// title screen, which has to clear the battle away. The second time the player reconnects, and a
// battle must still be playing.
TEST_F(PlayTest, ABattleOutlastsALostConnectionButNotItsLogin)
{
    auto* movie = BattleMovie::Instance();
    // Both halves of the test share these steps, so what differs afterwards comes from the button
    // that the player taps.
    constexpr auto kLoseIt =
        "server battle blows; until view Battle; wait 6; server cutafter 1; server push player gold=5";
    PLAY("%s; tap \"Title screen\"; until view TitleScreen; wait 6", kLoseIt);
    EXPECT_EQ(game->CurViewID(), kTitleScreenView);
    EXPECT_EQ(movie->getState(), BattleMovie::kIdle);
    // An idle state alone wouldn't show leftovers, so the sections and an actor are checked too.
    EXPECT_TRUE(!movie->isInBattle() && movie->getSections().empty() && !movie->GetBattleActor(2));
    EXPECT_EQ(engine::Scheduler::get().getTimeScale(), 1);

    PLAY("login; %s; tap \"Reconnect\"; wait 2; until view Battle", kLoseIt);
    EXPECT_TRUE(movie->isInBattle() && movie->getState() == BattleMovie::kPlaying);
}

TEST_F(PlayTest, ABattleWaitsWhileTheWaitingLayerHidesIt)
{
    PLAY("server battle plain; expect roundValue 1/8");
    ZQTipManager::Instance()->ShowWaitingLayer();
    // The unchanged round after this wait shows that the battle stands still. The last step shows
    // that closing the layer is enough to set it going again.
    PLAY("wait 25; expect roundValue 1/8");
    ZQTipManager::Instance()->CloseWaitingLayer();
    PLAY("within 30 expect roundValue 2/8");
}

// The server may report a new level or title before it sends the fight in which the player earned them. The game must
// wait until the fight is over before it shows them.
TEST_F(PlayTest, ANewLevelAndATitleAreCelebratedAfterTheFightThatHasBroughtThem)
{
    ZQTipManager::Instance()->ShowWaitingLayer(); // the game does this while it waits for the reply with a fight
    PLAY("server give experience 3000; server push title id=Duellist; not until view LevelUp; server battle plain");
    ZQTipManager::Instance()->CloseWaitingLayer();
    // The order counts: first the result, then the title, and the new level only after the tap on
    // compareBtn2.
    PLAY("hurry; until view BattleResult; until view NewTitle; tap compareBtn2; until view LevelUp");
}

// Leaving LevelUp for Home without tapping its button doesn't count as having seen it, so it opens
// again. After btn_ok_02 it must stay away.
TEST_F(PlayTest, ANewLevelThatGoesUnseenIsCelebratedAgain)
{
    PLAY("server push player level=36; until view LevelUp; open NoticeBoard; wait 1; goto Home; until view LevelUp");
    PLAY("wait 5; tap btn_ok_02; until view Home; not until view LevelUp");
}

TEST_F(PlayTest, ANewMapIsToldAfterTheFightThatOpensIt)
{
    PLAY("server reach 0 1 5; tap button_tansuo; wait 2; tap \"Mill Hill\"; tap point6.stagebtn; server win; tap "
         "fightbtn");
    // The message must hold back during the fight, and it is due only once the player has tapped
    // Next.
    PLAY("not until text \"A new map is open\"; hurry; tap \"Next\"; until text \"A new map is open\"");
}

TEST_F(TitleTest, TheFirstBattleHasItsOwnSpeedAndEndsWithItsLogin)
{
    auto* movie = BattleMovie::Instance();
    PLAY("server newcomer; tap btn_enter; until view Battle");
    EXPECT_FLOAT_EQ(engine::Scheduler::get().getTimeScale(), 1.6f);
    // The Battle view is open, yet BattleMovie reports no battle. Code that relies on isInBattle()
    // has to allow for this first one.
    EXPECT_FALSE(movie->isInBattle());
    PLAY("until view Story; logout; wait 2");
    EXPECT_EQ(game->CurViewID(), kTitleScreenView);
    EXPECT_EQ(movie->getState(), BattleMovie::kIdle);
    PLAY("login");
}

// The login backdrop is already the current view when the battle ends, but it must stay invisible
// until the story opens. Otherwise it would flash up in between.
TEST_F(TitleTest, ItStaysDarkBetweenTheFirstBattleAndTheOpeningStory)
{
    PLAY("server newcomer; tap btn_enter; hurry");
    ASSERT_EQ(game->CurViewID(), kLoginBackdropView);
    EXPECT_FALSE(game->TopView()->isVisible());
    PLAY("until view Story");
    EXPECT_TRUE(game->GetViewByID(kLoginBackdropView)->isVisible());
}

TEST_F(PlayTest, StoriesAreToldBeforeWithinAndAfterABattleAndInPlaceOfOne)
{
    // The settlement only has to appear here, so a plain CCBCommonView is registered under its ID.
    ViewRegistry::add<CCBCommonView>(kSettlementView);
    auto* results = ResultManager::Instance();
    results->setCurStageFinished(false);
    results->setStoryIDBeforeBattle(201);
    results->setStoryInBattle("0", "202");
    results->setStoryIDAfterBattle(203);
    PLAY("server battle story; until view Story");
    // The story before the battle is told while the game scene is still the current one.
    EXPECT_EQ(game->CurSceneID(), kGameScene);
    PLAY("read; until view Battle; until view Story; watch; read; until view Settlement; goto Home");
    // ResultManager is shared and outlasts the battle, so the story within the battle is taken out
    // before the second part.
    results->clearStoryInBattle();

    results->setStoryIDAfterBattle(203);
    BattleMovie::Instance()->playDrama(0);
    PLAY("until view Story; not tap \"Skip\"; repeat tap speech until view Settlement");
    EXPECT_TRUE(game->GetViewByID(kStoryView));
}
