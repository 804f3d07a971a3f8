// Battles that come over the wire.

#include "Battle/BattleMovie.h"
#include "engine/action/scheduler.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "tests/support/play.h"

TEST_F(PlayTest, ALoginThatEndsInMidBattleTakesTheBattleWithIt)
{
    auto* movie = BattleMovie::Instance();
    PLAY("server battle blows; until view 33; wait 6");
    EXPECT_TRUE(movie->isInBattle());
    PLAY("server drop; wait 1; logout; wait 6");
    EXPECT_EQ(game->CurViewID(), kTitleView);
    EXPECT_EQ(movie->getState(), BattleMovie::kIdle);
    EXPECT_TRUE(!movie->isInBattle() && movie->getSections().empty() && !movie->GetBattleActor(2));
    EXPECT_EQ(engine::Scheduler::get().getTimeScale(), 1);
}

TEST_F(TitleTest, TheFirstBattleHasItsOwnSpeedAndEndsWithItsLogin)
{
    auto* movie = BattleMovie::Instance();
    PLAY("server newcomer; tap btn_enter; until view 33");
    EXPECT_FLOAT_EQ(engine::Scheduler::get().getTimeScale(), 1.6f);
    EXPECT_FALSE(movie->isInBattle());
    PLAY("until view 35; logout; wait 2");
    EXPECT_EQ(game->CurViewID(), kTitleView);
    EXPECT_EQ(movie->getState(), BattleMovie::kIdle);
    PLAY("login");
}
