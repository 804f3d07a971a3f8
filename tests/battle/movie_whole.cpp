// Whole battles from the development server. They must end only once and with the recorded result, regardless of speed,
// skips and replays.

#include "Base/GameSize.h"
#include "Battle/render/BattleProgressBar.h"
#include "engine/action/scheduler.h"
#include "engine/draw/progress_timer.h"
#include "standin/battles.h"
#include "standin/world.h"
#include "tests/battle/battle.h"
#include "tests/paths.h"

using namespace engine;

namespace {

// Returns the names of the prepared battles, followed by the texts 1 to 4. The seeds are texts
// because one test parameter has to carry both kinds.
std::vector<std::string> preparedAndSeeded()
{
    auto names = standin::preparedBattleNames();
    for (int seed = 1; seed <= 4; ++seed)
        names.push_back(std::to_string(seed));
    return names;
}

// Plays the battle that the parameter names. A test calls begin() or replay(), may let some ticks
// pass or skip, and then calls expectItsEnd(), which compares the outcome with the recorded
// health.
class WholeBattleTest : public BattleTest, public testing::WithParamInterface<std::string> {
protected:
    WholeBattleTest() { frameTime = 0.05; }

    static standin::Battle prepared(const std::string& name)
    {
        // The world is built at the first call and then shared by the later ones in the same
        // process.
        static standin::World world(bundlePath());
        return standin::preparedBattle(world, name, kViewer);
    }

    void begin(float speed)
    {
        movie->ParseBattleDataPacket(battle.record);
        results->parseResultData(battle.result);
        play(speed);
    }
    void replay(float speed)
    {
        // Popups from the run before may still be open, and they have to go before the battle
        // plays again.
        game->ClosePopups();
        movie->Replay();
        play(speed);
    }
    void play(float speed)
    {
        Scheduler::get().setTimeScale(speed);
        // Every run counts afresh, so that expectItsEnd() can demand exactly one settlement for
        // it.
        settlements = 0;
    }
    int countTicks() // plays to the end, and returns the number of ticks
    {
        int ticks = 0;
        // The limit keeps a battle that never ends from hanging the test.
        for (; movie->getState() == BattleMovie::kPlaying && ticks < 5000; ++ticks)
            runTicks(1);
        return ticks;
    }
    void runTicks(int ticks) // one tick at a time, because the battle may change the time scale in between
    {
        // A tick is 0.3 of battle time at whatever speed applies. At time scale 3, run() gets 0.1,
        // which is two frames of 0.05.
        while (ticks-- > 0)
            run(0.3 / Scheduler::get().getTimeScale());
    }

    void expectItsEnd()
    {
        ASSERT_TRUE(runToEnd());
        // The recorded health also lists the fallen with 0, while living() has only those who
        // still stand, so the fallen are removed before the comparison.
        auto survivors = battle.health;
        std::erase_if(survivors, [](auto& fighter) { return fighter.second == 0; });
        EXPECT_EQ(living(), survivors);
        // Anything that fires late, such as another blow or a second settlement, would show up in
        // this time.
        run(2);
        EXPECT_EQ(living(), survivors) << "a while later";
        for (int slot = 0; slot < kSlots; ++slot)
            if (auto* one = actor(slot)) {
                SCOPED_TRACE(format("slot %d", slot));
                // An actor may still exist after its death, but then its body must not be on the
                // stage.
                EXPECT_EQ(isOnStage(*one->getBody()), !one->IsDie());
                if (!one->IsDie())
                    expectAtRest(*one);
            }
        auto* field = movie->getScene()->getShakeRoot();
        EXPECT_TRUE(field->getPosition() == kGameMiddle && field->getScaleX() == 1 && field->getRotation() == 0);
        EXPECT_EQ(settlements, 1);
        EXPECT_EQ(Scheduler::get().getTimeScale(), 1);
    }
    static void expectAtRest(const BattleActor& one)
    {
        EXPECT_TRUE(one.IsFinished());
        EXPECT_EQ(one.getMoveNode()->getParent(), one.getRoot());
        EXPECT_EQ(one.getBody()->getOpacity(), 255);
        // Moves may leave tiny rounding errors, so each node may be up to 1 point away from its
        // place.
        for (auto* node : { one.getMoveNode(), one.getBodyNode(), one.getBottomNode() })
            EXPECT_LT(std::hypot(node->getPosition().x, node->getPosition().y), 1) << "off its place";
        auto& onBase = one.getBottomNode()->getChildren();
        // The bar is looked up by its type, because other nodes may hang from the base as well.
        auto bar = std::ranges::find_if(onBase, [](Node* node) { return as<BattleProgressBar>(node); });
        ASSERT_NE(bar, onBase.end());
        EXPECT_NEAR(as<BattleProgressBar>(*bar)->getProgressTimer()->getPercentage(), one.getMaxHp(), 0.01);
    }
    // A node counts only if it and all its ancestors are visible and running, since a hidden
    // parent hides its children too.
    static bool isOnStage(const Node& node)
    {
        return node.isVisible() && node.isRunning() && (!node.getParent() || isOnStage(*node.getParent()));
    }

    const standin::Battle battle = prepared(GetParam());
};

// A type of its own, so that these tests can be given a shorter list of battles.
class BrokenBattleTest : public WholeBattleTest { };

}

// Skips the battle at a few different moments. The environment variable SKIPS sets how many; 5000 covers every tick.
TEST_P(WholeBattleTest, EndsAlikeAtEachSpeedSkippedOrReplayed)
{
    begin(3);
    int ticks = countTicks();
    expectItsEnd();

    // With 300 ticks and 3 skips the stride is 100, and the first skip falls on a random tick from
    // 0 to 99. The minimum of 1 keeps the loop moving when there are more skips than ticks.
    int skips = std::getenv("SKIPS") ? std::atoi(std::getenv("SKIPS")) : 3, stride = std::max(1, ticks / skips);
    int skipped = 0;
    for (int tick = Random::next() % stride; tick < ticks; tick += stride) {
        SCOPED_TRACE(format("skipped at tick %d of %d", tick, ticks));
        // Odd ticks replay the battle and even ones parse the record again, so skips can meet both
        // ways of starting.
        tick % 2 ? replay(3) : begin(3);
        runTicks(tick);
        movie->DoSkipBattle();
        expectItsEnd();
        ++skipped;
    }
    RecordProperty("skips", skipped);
    for (float speed : { 1.2f, 2.f }) {
        SCOPED_TRACE(format("replayed at speed %g", speed));
        replay(speed);
        expectItsEnd();
    }
}

TEST_P(BrokenBattleTest, ANewRecordOrLeavingLeavesNothingBehind)
{
    leave();
    // The count is taken with no battle open. It must come back to this number each time a battle
    // has been left.
    int sceneFiles = ZQCCBNode::getAllCount();
    for (int ticks : { 4, 22, 30 }) { // leaves the battle during the opening, and at two times during the fight
        begin(3);
        runTicks(ticks);
        // Weak references show whether the actors are gone without keeping them alive. An empty
        // slot gives null from the start and passes as well.
        std::vector<WeakRef<BattleActor>> actors;
        for (int slot = 0; slot < kSlots; ++slot)
            actors.emplace_back(actor(slot));

        // This record starts while the other battle is still running. Nobody is hit in it, so
        // slots 7 and 21 must end with the 80 and 60 that they began with.
        start(TestRecord().wave({ { 7, 80, 95 }, { 21, 60, 10008 } }).round());
        play(3);
        ASSERT_TRUE(runToEnd());
        EXPECT_EQ(living(), (std::map<int, int> { { 7, 80 }, { 21, 60 } }));
        EXPECT_EQ(movie->getScene()->getCardRoot()->getChildrenCount(), 2);
        EXPECT_TRUE(std::ranges::none_of(actors, &WeakRef<BattleActor>::get));
        EXPECT_EQ(settlements, 1);

        begin(3);
        runTicks(ticks);
        leave();
        settlements = 0;
        // This gives anything that the abandoned battle has left scheduled the time to fire.
        run(6);
        EXPECT_EQ(game->CurViewID(), kHome);
        EXPECT_TRUE(living().empty() && movie->getState() == BattleMovie::kIdle && settlements == 0);
        EXPECT_EQ(Scheduler::get().getTimeScale(), 1);
        EXPECT_EQ(ZQCCBNode::getAllCount(), sceneFiles);
    }
}

constexpr auto kByName = [](auto& it) { return it.param; };
INSTANTIATE_TEST_SUITE_P(, WholeBattleTest, testing::ValuesIn(preparedAndSeeded()), kByName);
INSTANTIATE_TEST_SUITE_P(, BrokenBattleTest, testing::Values("sneak", "joint", "super", "revival", "full"), kByName);
