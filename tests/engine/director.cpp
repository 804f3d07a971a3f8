/*
 * Checks what the Director does in a frame and around it: scene changes, posted functions, input,
 * timers, actions, drawing, and recovery after the graphics context is lost. The tests request
 * something first and then call step(), because most requests take effect only in the next frame.
 * Director, Scheduler, Clock and Notices are shared by the whole program, so a test that registers
 * a local callback or shifts the clock takes that back at its end.
 */
#include "engine/app/director.h"

#include "engine/action/actions.h"
#include "engine/app/main_queue.h"
#include "engine/base/clock.h"
#include "engine/base/notices.h"
#include "engine/draw/program.h"
#include "engine/draw/texture.h"
#include "engine/input/input.h"
#include "tests/support/stage.h"

#include <atomic>
#include <thread>

using namespace engine;

namespace {
// Writes its name into a shared story, with + when it enters and - when it leaves, so that a test
// can check the order across several scenes.
struct Stage : Scene {
    static Stage* create(char name)
    {
        auto* stage = make<Stage>();
        stage->name = name;
        return stage;
    }
    void onEnter() override
    {
        Scene::onEnter();
        (story += '+') += name;
    }
    void onExit() override
    {
        Scene::onExit();
        (story += '-') += name;
    }
    char name = 0;
    // Shared by all stages, so a test has to clear it before it starts.
    static inline std::string story;
};

class DirectorTest : public StageTest { };
}

TEST_F(DirectorTest, ChangesTheSceneAtTheNextFrame)
{
    auto& director = Director::get();
    Stage::story.clear();
    director.replaceScene(Stage::create('a'));
    director.replaceScene(Stage::create('b')); // replaces the scene that was requested before
    EXPECT_EQ(static_cast<Stage*>(director.getNextScene())->name, 'b');
    EXPECT_EQ(director.getRunningScene(), scene);
    step();
    EXPECT_EQ(director.getNextScene(), nullptr);
    director.replaceScene(Stage::create('c'));
    // The request for 'c' changes nothing yet. Stage 'a' is missing from the story because it was
    // replaced before a frame could show it.
    EXPECT_EQ(Stage::story, "+b");
    step();
    // The old scene leaves before the new one enters.
    EXPECT_EQ(Stage::story, "+b-b+c");
}

TEST_F(DirectorTest, RunsPostedFunctionsInOrder)
{
    std::string order;
    // The thread has ended before the first check, so both functions are surely queued. The empty
    // string then proves that they don't run on the thread that posts them.
    std::thread([&] {
        runOnMain([&] {
            order += "a";
            runOnMain([&] { order += "c"; }); // a nested call runs in the next frame
        });
        runOnMain([&] { order += "b"; });
    }).join();
    EXPECT_EQ(order, "");
    step();
    EXPECT_EQ(order, "ab");
    step();
    EXPECT_EQ(order, "abc");
}

TEST_F(DirectorTest, RunsAFrameInOrder)
{
    // Static, because the member functions of a local class can't use the ordinary local variables
    // around it.
    static std::string order;
    struct Part : Layer {
        static Part* create() { return make<Part>(); }
        ~Part() override { order += " pool"; }
        void tick(float) { order += " timer"; }
        bool ccTouchBegan(Touch*) override
        {
            order += " touch";
            return false;
        }
        void draw() override
        {
            order += " draw";
            // Nothing else holds the part after this, so it is destroyed when the frame releases
            // its objects, which adds " pool" at the end.
            removeFromParent();
        }
    };
    auto* part = Part::create();
    part->setTouchEnabled(true);
    part->schedule(&Part::tick);
    // The delay is shorter than the step of 0.1 seconds below, so the action is over within that
    // one frame.
    part->runAction(Sequence::create(Delay::create(0.05f), Call::create([] { order += " action"; })));
    scene->addChild(part);
    runOnMain([] { order += " posted"; });
    Input::tap({ 10, 10 });
    // Forget whatever the preparations have written, so that only the frame itself is recorded.
    order.clear();
    step(0.1);
    EXPECT_EQ(order, " posted touch timer action draw pool");
}

TEST_F(DirectorTest, WaitsForBackgroundWork)
{
    // Static, since nothing here unregisters the function that reads it, and that function may be
    // called after the test.
    static std::atomic<bool> working { false };
    static int answers = 0;
    addBackgroundWork([] { return working.load(); });
    for (int i = 1; i <= 20; ++i) {
        // Must be set before the thread starts, or the frame could find no work and not wait.
        working = true;
        std::thread thread([] {
            // The answer is posted before the work is reported as done. In the other order, the
            // frame could stop waiting and miss it.
            runOnMain([] { ++answers; });
            working = false;
        });
        step(0);
        EXPECT_EQ(answers, i);
        thread.join();
    }
}

TEST_F(DirectorTest, StandsStillWhileStopped)
{
    float time = 0;
    Callback tick([&](float dt) { time += dt; });
    Scheduler::get().schedule(tick, 0);
    step(1);
    Director::get().stopAnimation();
    scene->addChild(ColorLayer::create(255, 0, 0, 255));
    // Time stands still here. Only the steps before and after count, which makes 1 + 1 = 2 seconds
    // in the end.
    step(1, 3);
    EXPECT_EQ(Director::get().drawCalls(), 0);
    Director::get().startAnimation();
    step(1);
    // The callback refers to the local `time`, so it must not stay scheduled after the test.
    Scheduler::get().unschedule(tick);
    EXPECT_EQ(time, 2);
}

TEST_F(DirectorTest, StepsTheClock)
{
    step(0);
    double before = Clock::seconds();
    step(60);
    EXPECT_EQ(Clock::seconds(), before + 60);
    const double steady = Clock::steady();
    Clock::adjust(3600);
    // adjust() shifts only the adjustable time: 60 + 3600 = 3660 seconds. The steady time doesn't
    // notice.
    EXPECT_EQ(std::pair(Clock::seconds(), Clock::steady()), std::pair(before + 3660, steady));
    Clock::adjust(-3600);
}

TEST_F(DirectorTest, FitsTheDesignIntoTheFrame)
{
    auto& director = Director::get();
    setFrame(1080, 1920, { 640, 960 });
    // The scale is the smaller one of 1080 / 640 = 1.6875 and 1920 / 960 = 2. The height becomes
    // 960 x 1.6875 = 1620, and the remaining 300 pixels form two bars of 150.
    EXPECT_EQ(director.getView()->viewport, Rect(0, 150, 1080, 1620));
    EXPECT_EQ(director.toDesign({ 540, 960 }), (Point { 320, 480 }));
    // Design coordinates start at the bottom and window coordinates at the top, so the design's
    // origin is at 150 + 1620 = 1770.
    EXPECT_EQ(director.toWindow({ 0, 0 }), (Point { 0, 1770 }));
    EXPECT_TRUE(director.isInDesign({ 1, 151 }));
    EXPECT_FALSE(director.isInDesign({ 1, 149 })); // this point is in the black bar at the edge of the screen

    setFrame(750, 1334, { 0, 960 }, Fit::FixedHeight);
    EXPECT_EQ(director.getWinSize(), (Size { 540, 960 })); // the width is 539.7, and is rounded up
}

TEST_F(DirectorTest, FindsMembersInFrontFirst)
{
    // The holder is hidden, not the named node itself, so the search has to take ancestors into
    // account.
    auto add = [&](int tag, int z, bool visible) {
        auto* holder = Node::create();
        auto* node = Node::create();
        node->setName("btn_ok");
        node->setTag(tag);
        holder->addChild(node);
        holder->setVisible(visible);
        scene->addChild(holder, z);
    };
    EXPECT_EQ(findMember("btn_ok"), nullptr);
    add(1, 9, false);
    EXPECT_EQ(findMember("btn_ok")->getTag(), 1);
    add(2, 5, true);
    add(3, 0, true);
    // The hidden node has the highest order, 9, but visible ones go first. Among those, 5 is in
    // front of 0.
    EXPECT_EQ(findMember("btn_ok")->getTag(), 2);
}

TEST_F(DirectorTest, RestoresTheContextBeforeItTellsTheProgram)
{
    auto* layer = ColorLayer::create(255, 0, 0, 255);
    scene->addChild(layer);
    step();
    Ref<Texture> texture(Texture::fromRgb888(std::vector<uint8_t> { 0, 255, 0 }, 1, 1, { 2, 30 }));
    int told = 0;
    Callback listener([&](Object* object) {
        ++told;
        EXPECT_EQ(object, nullptr);
        EXPECT_TRUE(glIsTexture(texture->handle()));
        EXPECT_TRUE(glIsProgram(Program::standard("ShaderPositionTextureColor")->handle()));
        glEnable(GL_DEPTH_TEST); // the engine must undo this after the listener has run
    });
    Notices::add(listener, "event_come_to_foreground");
    loseContext();
    // The listener refers to local variables, so it must not outlive the test.
    Notices::remove(listener, "event_come_to_foreground");
    EXPECT_EQ(told, 1);
    EXPECT_FALSE(glIsEnabled(GL_DEPTH_TEST));
    step();
    EXPECT_EQ(pixel(320, 480), (Pixel { 255, 0, 0 }));
}
