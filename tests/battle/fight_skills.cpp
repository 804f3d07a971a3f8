// Plays all skills, effects and fighters that are in the tables. A missing file or text is a flaw, which fails the
// test.

#include "engine/action/scheduler.h"
#include "Model/battlemap.pb.h"
#include "Model/skill.pb.h"
#include "Model/stage.pb.h"
#include "standin/battle_recorder.h"
#include "standin/fight.h"
#include "standin/world.h"
#include "tests/battle/battle.h"
#include "tests/paths.h"

#include <set>

namespace {

// Plays whole battles made from the game's tables, so that each skill, effect and enemy in them is
// loaded and shown. The records come from the standin simulator, from a BattleRecorder or from
// TestRecord, and watch runs one until the movie stops playing. One test also compares the health
// that the movie ends with to the simulator's.
class TablesInBattle : public BattleTest {
protected:
    // Plays the battle, and returns how many real seconds it took.
    double watch(const CProto::ZQCMD_SC_BATTLESC& record, float speed = 3)
    {
        start(record);
        engine::Scheduler::get().setTimeScale(speed);
        // Counts the checks, which are two more than the frames played: one sees the end and one
        // gives the result. That adds less than 0.1 seconds.
        int frames = 0;
        EXPECT_TRUE(runUntil([&] { return ++frames, movie->getState() != BattleMovie::kPlaying; }));
        return frames * frameTime;
    }

    standin::World world { bundlePath() };
};

TEST_F(TablesInBattle, EverySkillPlaysForBothSides)
{
    auto side = standin::sideOf(world, 0, { 95, 125, 85 }, 9000);
    // With a hundred times the health, the fighters can outlast the whole script.
    for (auto& fighter : side.waves[0].fighters)
        fighter.attributes[kAttrHealth] *= 100;
    standin::Terms terms { .turns = 1, .whenTimeIsUp = standin::Terms::Win };
    for (auto& skill : world.table<skill::skilllist>().skillinfolist())
        for (int position : { 2, 17 })
            terms.script.push_back({ position, skill.id() });
    auto battle = standin::fight(world, side, side, terms);
    ASSERT_GE(battle.record.field.skills.size(), std::ssize(terms.script));
    watch(battle.record);
    EXPECT_EQ(living(), battle.health);
}

TEST_F(TablesInBattle, EveryEnemyAndLastingEffectShows)
{
    using standin::BattleRecorder;
    BattleRecorder told;
    BattleRecorder::Step effects;
    for (auto& impact : world.table<skill::skilllist>().impactinfolist())
        effects.impacts.push_back({ BattleRecorder::PutOn, impact.id(), { 2, 100 } });
    for (auto& enemy : world.table<battlemap::battlemaplist>().battlenpcs()) {
        told.wave({ { 125, 2 }, { enemy.id(), 17 } });
        told.step({ enemy.core_point(), { { 17, 0, -1 } }, { { 2, 100, -1 } } });
    }
    // Comes after the waves, because slot 2 must be on the field to receive the effects.
    told.step(effects);
    told.record().field.stage = 101;
    watch(told.record());
}

TEST_F(TablesInBattle, EveryBackgroundCanBeBlurred)
{
    std::set<std::string> seen;
    for (auto& stage : world.table<stage::stagelist>().stages()) {
        // Stages can share a background, and the failed insert skips one that was already tried.
        if (!stage.has_backgrd_id() || !seen.insert(stage.backgrd_id()).second)
            continue;
        auto record = TestRecord().wave({ { 7, 100, 95 } });
        record.field.stage = stage.id();
        start(record);
        EXPECT_TRUE(movie->getScene()->getBlurBG()) << stage.backgrd_id();
        leave();
    }
}

TEST_F(TablesInBattle, AFightOfOneWaveIsOverWithinAMinute)
{
    auto own = standin::sideOf(world.player("Old hand"));
    for (int stage : { 805, 1505 }) {
        // Multiplies first, since 9 / 10 alone would be 0 in whole numbers.
        auto enemies = standin::sideOfStage(world, stage).scaleTo(own.power() * 9 / 10);
        EXPECT_LT(watch(standin::fight(world, own, enemies).record, 1.2f), 60) << stage;
    }
}

}
