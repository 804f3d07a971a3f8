/*
 * Checks the battle scene by itself: the timing of its scripts, shows that are cut short, the
 * background, drops, the play speed and the change to another scene. Most tests hand a script to
 * queue(), move on with playTo(), which counts from that call, and ask isFinished() with the
 * ticket. Scripts run one after another, so a ticket also waits for those before it. Tests that
 * need a background call initBG() first. The last test repeats the check of the background on
 * screens of different shapes.
 */
#include "Battle/BattleFieldScene.h"
#include "Battle/render/battle_ui/BattleDrop.h"
#include "Battle/render/battle_ui/BattleUI.h"
#include "engine/base/random.h"
#include "engine/draw/sprite.h"
#include "Extensions/ZQCCBNode.h"
#include "Model/stage.pb.h"
#include "ModelManager/campaign/PveManager.h"
#include "network/protocol/SharedRecords.h"
#include "tests/battle/render_field.h"

using namespace engine;

using BattleSceneTest = FieldTest;

// A script that does nothing but take time. It hides the field while it runs, so isVisible() shows
// whether it is still going.
static BattleScript pauseFor(float seconds)
{
    return { .actionId = kBlackScreenAction, .delay = seconds };
}

TEST_F(BattleSceneTest, ScriptsTakeTurnsByTheTimesThatTheyAnnounce)
{
    // An empty script gets kNoScript, which counts as finished, so a caller can wait for it
    // without a special case.
    EXPECT_EQ(field->addScript({}), kNoScript);
    EXPECT_TRUE(field->isFinished(kNoScript));

    auto first = queue(pauseFor(1));
    auto unknown = field->addScript({ .actionId = BATTLE_ACTION_ID(11) });
    auto last = field->addScript(pauseFor(2));
    auto finished = [&] { return field->isFinished(first) + field->isFinished(unknown) + field->isFinished(last); };
    // The first script ends at 1. The unknown action takes no time, so it ends then too, and the
    // last one runs from 1 to 3. Each end is checked shortly before and shortly after.
    for (auto [time, count] : { std::pair { 0.94, 0 }, { 1.06, 2 }, { 2.94, 2 }, { 3.04, 3 } }) {
        playTo(time);
        EXPECT_EQ(finished(), count) << time;
    }

    playTo(10); // time without a running script doesn't count for the next script
    auto later = queue(pauseFor(0.5f));
    playTo(0.4);
    EXPECT_FALSE(field->isFinished(later) || field->isVisible());
    playTo(0.56);
    EXPECT_TRUE(field->isFinished(later) && field->isVisible());
}

TEST_F(BattleSceneTest, LoadingDoesntEatTheFirstShowAndOldTicketsStayFinished)
{
    auto old = queue(pauseFor(5));
    field->stop();
    field->battleClear();
    field->play();
    auto fresh = field->addScript(pauseFor(0.5f));
    // One long frame, such as loading causes, followed by ten short ones that add up to 0.2. If
    // the long frame counted, the script of 0.5 would be over.
    step(3);
    step(kFrame, 10);
    // The ticket from before battleClear() must count as finished and not be taken for the new
    // script.
    EXPECT_TRUE(field->isFinished(old));
    EXPECT_FALSE(field->isFinished(fresh));
}

TEST_F(BattleSceneTest, EveryShowCanBeCutShortAtAnyTime)
{
    field->initBG(kStage);
    for (auto action :
        { kTitleShowAction, kCardShowAction, kSneakAttackAction, kChainAttackAction, kJointAttackAction }) {
        for (double time = 0; time < 3.5; time += 0.7) {
            SCOPED_TRACE(format("action %d at %f", int(action), time));
            // Clearing makes the card indices start at 0 again, which the victim below and the
            // loop at the end rely on.
            field->battleClear();
            auto script = lineUp(action, 2, 2);
            // The player's cards have the indices 0 and 1, so the victim 2 is the first enemy.
            script.joints = { { .attackers = {}, .victims = { 2 } } };
            auto ticket = queue(script);
            // At time 1.4 this makes 14 steps of 0.1. At time 0 it makes none, so the skip comes
            // right after the start.
            step(0.1, int(time * 10));
            field->skip();
            EXPECT_TRUE(field->isFinished(ticket));

            // Effects or moves that survived the skip would show up in this time.
            step(0.5, 4);
            EXPECT_TRUE(field->isVisible());
            EXPECT_FALSE(effect(field, ".ccbi"));
            EXPECT_EQ(field->getCardRootExt()->getChildrenCount(), 4);
            // The root must be back in the middle, with no scaling or turning left over from a
            // shake or zoom.
            EXPECT_EQ(field->getCardRootExt()->nodeToWorld(), (Transform { .tx = 320, .ty = 480 }));
            for (int index = 0; index < 4; ++index)
                EXPECT_FALSE(card(index).isVisible());
        }
    }
}

TEST_F(BattleSceneTest, TheFirstBackgroundStaysAndAMissingOneHasAStandIn)
{
    field->initBG(-1);
    EXPECT_FALSE(field->getBG() || field->getBlurBG());

    auto* stage = const_cast<stage::stageinfo*>(PveManager::Instance()->getStageById(kStage));
    // This changes the stage that PveManager shares with everyone, so the real name is kept and
    // put back right after initBG().
    auto real = std::exchange(*stage->mutable_backgrd_id(), "publish/Scene/nowhere.ccbi");
    expectFlaw("nowhere.ccbi");
    field->initBG(kStage);
    stage->set_backgrd_id(real);
    field->battleClear();
    // The stage names its real file again, but the background from the earlier call is kept, even
    // across battleClear().
    field->initBG(kStage);
    EXPECT_EQ(field->getBG()->getFilePath(), "publish/Scene/morlakvin_texiao.ccbi");
    EXPECT_FALSE(field->getBlurBG()->isVisible());
}

TEST_F(BattleSceneTest, DropsScatterInTurnAndStayWithinReach)
{
    std::vector items(4, CProto::DropItem { CProto::eRewardItem, 4444001, 1 });
    field->dropItems(items, { 100, 500 }); // nothing happens, because there is no background yet
    field->initBG(kStage);
    // Drops fly in eight directions in turn. Every random number is 6 here, so the first drop takes the seventh
    // direction. Each drop lands 9 points to the left of the middle of its landing area, and 4 points below it.
    Random::replace([] { return 6; });
    field->dropItems(items, { 100, 500 });
    // Ends the replacement, so that the fixed number doesn't reach later code.
    Random::replace(nullptr);
    playTo(0.6);

    auto& drops = field->getBG()->getLastChild()->getChildren();
    ASSERT_EQ(drops.size(), 4u);
    const Point expected[] = { { 141, 421 }, { 40, 421 }, { 141, 496 }, { 41, 496 } };
    for (size_t i = 0; i < drops.size(); ++i)
        EXPECT_AT(drops[i]->toWorldSpaceAR({}), expected[i]);
    field->clearDrop();
    // The drops need some time to leave after clearDrop(), so they are counted only now.
    playTo(2);
    EXPECT_EQ(field->getBG()->getLastChild()->getChildrenCount(), 0);
}

TEST_F(BattleSceneTest, ThePlaySpeedEndsWithTheScene)
{
    Scheduler::get().setTimeScale(3);
    queue(lineUp(kJointAttackAction, 2, 2));
    // The scene is left while its show is running. The scheduler is shared, so a changed time
    // scale would go on into the next scene.
    newScene();
    EXPECT_EQ(Scheduler::get().getTimeScale(), 1);
}

// Uses BattleTest because the speed has to come from a real battle. No frame runs between start()
// and leave(), so the reset can't depend on the scene having been updated.
TEST_F(BattleTest, ThePlaySpeedEndsWithABattleThatIsLeftBeforeItsFirstFrame)
{
    start(TestRecord().wave({ { 7, 100, 95 } }));
    ASSERT_GT(Scheduler::get().getTimeScale(), 1);
    leave();
    EXPECT_EQ(Scheduler::get().getTimeScale(), 1);
}

TEST_F(BattleSceneTest, TheBareFieldLeavesForTheNextScene)
{
    auto* bare = make<BattleFieldScene>();
    // The Ref keeps the scene alive until the director takes it over.
    Ref next = Scene::create();
    field->addChild(bare);
    bare->setNextScene(next);
    bare->playExitAnimation();
    playTo(0.5);
    EXPECT_EQ(Director::get().getRunningScene(), next);
}

TEST_F(BattleSceneTest, TheNextSceneWaitsForTheExitAnimation)
{
    auto* layer = make<BattleSpriteLayer>();
    Ref next = Scene::create();
    field->addChild(layer);
    layer->setNextScene(next);
    layer->playExitAnimation();
    playTo(0.5);
    // Without an exit file there is no animation whose end could bring the next scene, so the
    // layer stays.
    EXPECT_NE(Director::get().getRunningScene(), next);

    auto* file = ZQCCBNode::create("ccb/scene_main.ccbi");
    layer->addChild(file);
    layer->setExitFile(file);
    layer->playExitAnimation();
    playTo(1);
    EXPECT_EQ(Director::get().getRunningScene(), next);
}

// Screens of different sizes

struct Device {
    int width, height;
    // GoogleTest finds this function by the type of its argument and uses it to print the
    // parameter.
    friend void PrintTo(const Device& device, std::ostream* out) { *out << device.width << 'x' << device.height; }
};

class FieldShapeTest : public FieldTest, public testing::WithParamInterface<Device> {
protected:
    // GoogleTest sets the parameter before it constructs the fixture, so GetParam() can be used
    // here.
    FieldShapeTest()
        : FieldTest(GetParam().width, GetParam().height)
    {
    }
};

TEST_P(FieldShapeTest, TheBackgroundCoversTheFieldWhileItIsShakenAndZoomed)
{
    field->initBG(kStage);
    auto window = Director::get().getWinSize();
    EXPECT_AT(field->getCardRootExt()->toWorldSpace({}), window.width / 2, window.height / 2);

    field->addCard(cardAt({ -240, 230 })); // the position farthest from the middle
    queue({ .actionId = kTitleShowAction, .hurtScripts = { { .cardIndex = 0 } } });
    // The same card is shown three times, which keeps the field moving towards its far corner for
    // longer.
    field->addScript({ .actionId = kCardShowAction, .attackIndices = { 0, 0, 0 } });
    auto* picture = field->getBG()->member("battle_background");
    // Every frame is checked, because a gap at the edge could last for only one.
    for (double time = 0; time < 2.2; time += kFrame) {
        playTo(time);
        // The corners of the field are converted into the picture's own space. If all four lie
        // within the picture, it covers the field, however it is moved or scaled.
        for (Point corner : { Point { 0, 0 }, { 640, 0 }, { 0, 960 }, { 640, 960 } })
            ASSERT_TRUE(Rect({}, picture->getContentSize()).contains(picture->toNodeSpace(field->toWorldSpace(corner))))
                << time;
    }
}

// The first screen has the shape of the field, the second is narrower for its height, and the
// third is wider.
INSTANTIATE_TEST_SUITE_P(
    Devices, FieldShapeTest, testing::Values(Device { 640, 960 }, Device { 750, 1334 }, Device { 768, 1024 }));
