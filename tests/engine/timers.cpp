#include "engine/app/director.h"
#include "engine/base/log.h"
#include "engine/node/layer.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {
struct Ticker : Node {
    static Ticker* create() { return make<Ticker>(); }
    void tick(float dt) { calls.push_back(dt); }
    void update(float dt) override { updates.push_back(dt); }
    void again(float dt)
    {
        tick(dt);
        if (calls.size() < 3)
            scheduleOnce(&Ticker::again, 0.2f);
    }
    void slower(float dt)
    {
        tick(dt);
        schedule(&Ticker::slower, 0.5f);
    }
    void stopItself(float dt)
    {
        tick(dt);
        unschedule(&Ticker::stopItself);
    }

    std::vector<float> calls, updates;
};

class Timers : public testing::Test {
protected:
    Timers()
    {
        Director::get().replaceScene(scene);
        Director::get().step(0);
        scene->addChild(node);
    }
    void run(double seconds, int frames)
    {
        for (int i = 0; i < frames; ++i)
            Director::get().step(seconds);
    }
    int calls(double seconds, int frames)
    {
        node->calls.clear();
        run(seconds, frames);
        return int(node->calls.size());
    }

    Ref<Scene> scene { Scene::create() };
    Ref<Ticker> node { Ticker::create() };
};
}

TEST_F(Timers, CallAfterEachIntervalWithTheWholeTime)
{
    node->schedule(&Ticker::tick, 0.3f);
    EXPECT_EQ(calls(0.1, 9), 3);
    EXPECT_NEAR(node->calls[0], 0.3f, 1e-4);
    EXPECT_EQ(calls(1, 2), 2); // at most one call in each frame
    EXPECT_EQ(node->calls[1], 1);
    node->unschedule(&Ticker::tick);
    node->unschedule(&Ticker::tick);
    EXPECT_EQ(calls(1, 2), 0);
    node->scheduleUpdate();
    run(0.25, 2);
    EXPECT_EQ(node->updates, (std::vector { 0.25f, 0.25f }));
}

TEST_F(Timers, CountRepeatsAndDelays)
{
    struct Row {
        float interval;
        int repeat;
        float delay;
        std::vector<int> frames; // the frames in which the timer is called; each frame lasts 0.1 s
    };
    for (auto& row : std::vector<Row> {
             { 0.2f, 2, 0, { 2, 4, 6 } },
             { 0.2f, 2, 0.5f, { 5, 7, 9 } },
             { 0, 0, 0, { 1 } },
             { 0, 1, 0, { 1, 2 } },
             { 0, 0, 0.3f, { 3 } },
         }) {
        node->schedule(&Ticker::tick, row.interval, row.repeat, row.delay);
        std::vector<int> frames;
        for (int frame = 1; frame <= 12; ++frame)
            if (calls(0.1, 1))
                frames.push_back(frame);
        EXPECT_EQ(frames, row.frames) << row.interval << ' ' << row.repeat << ' ' << row.delay;
    }
}

TEST_F(Timers, AOneShotGetsTheWholeTimeWaited)
{
    node->scheduleOnce(&Ticker::tick, 0.7f);
    EXPECT_EQ(calls(0.1, 10), 1);
    EXPECT_GE(node->calls[0], 0.7f);
    node->scheduleOnce(&Ticker::tick, 0.7f);
    EXPECT_EQ(calls(0.5, 2), 1);
    EXPECT_EQ(node->calls[0], 1);
}

TEST_F(Timers, AreRequestedAgain)
{
    node->schedule(&Ticker::tick, 1);
    run(0.1, 3);
    node->schedule(&Ticker::tick, 0.4f); // changes the interval, but keeps the time that has already passed
    EXPECT_EQ(calls(0.1, 1), 1);

    node->scheduleOnce(&Ticker::tick, 0.2f); // replaces the repeating timer
    EXPECT_EQ(calls(0.1, 20), 1);
    node->scheduleOnce(&Ticker::tick, 0.2f);
    node->scheduleOnce(&Ticker::tick, 5); // ignored, because the first request is kept
    EXPECT_EQ(calls(0.1, 2), 1);

    node->schedule(&Ticker::slower, 0.1f);
    EXPECT_EQ(calls(0.1, 11), 3); // after 0.1, 0.6 and 1.1 s, because the first call sets the interval to 0.5 s
    node->unschedule(&Ticker::slower);
    node->scheduleOnce(&Ticker::again, 0.2f);
    EXPECT_EQ(calls(0.1, 20), 3);
    node->schedule(&Ticker::stopItself);
    EXPECT_EQ(calls(0.1, 5), 1);
}

TEST_F(Timers, WaitForTheStage)
{
    node->schedule(&Ticker::tick, 0.3f);
    Scheduler::get().schedule(Callback(node.get(), &Ticker::update), 0);
    run(0.1, 2);
    node->removeFromParent(false);
    EXPECT_EQ(calls(0.1, 9), 0);
    EXPECT_EQ(node->updates.size(), 11u); // this timer belongs to the scheduler and not to the node, so it continues
    scene->addChild(node);
    EXPECT_EQ(calls(0.1, 1), 1);

    node->removeFromParent();
    scene->addChild(node);
    EXPECT_EQ(calls(0.1, 9), 0);
    EXPECT_EQ(node->updates.size(), 12u);
}

TEST_F(Timers, BeginToCountAtTheEndOfTheirFrame)
{
    Scheduler::get().schedule(Callback([&](float) { node->schedule(&Ticker::tick, 0.5f); }), 0, 0);
    run(10, 1); // a frame of 10 seconds, as during slow loading
    EXPECT_EQ(calls(0.2, 3), 1);
    EXPECT_NEAR(node->calls[0], 0.6f, 1e-4);

    // The next frame lasts 10 seconds. The timer starts only 0.25 seconds before the frame's end, so it counts only
    // these 0.25 seconds.
    node->unscheduleAll();
    node->schedule(&Ticker::tick);
    Scheduler::get().beginFrame(10, 0.25);
    Scheduler::get().update();
    EXPECT_EQ(node->calls.back(), 0.25f);
    node->unscheduleAll();

    // A timer of a node that isn't on the stage starts to count when the node enters.
    node->schedule(&Ticker::tick);
    node->removeFromParent(false);
    Scheduler::get().schedule(Callback([&](float) { scene->addChild(node); }), 0, 0);
    EXPECT_EQ(calls(10, 1), 0);
}

TEST_F(Timers, OwnTheirTargetsUntilTheLastCall)
{
    struct Game : Object {
        static Game* create() { return make<Game>(); }
        bool init() { return true; }
        void tick(float) { ++ticks; }
        int ticks = 0;
    };
    WeakRef<Game> game(Game::create());
    Scheduler::get().schedule(Callback(game.get(), &Game::tick), 0.1f, 1);
    run(0.1, 1);
    ASSERT_TRUE(game);
    EXPECT_EQ(game->ticks, 1);
    run(0.1, 1);
    EXPECT_FALSE(game);
}

TEST_F(Timers, ScaleTime)
{
    auto& scheduler = Scheduler::get();
    node->schedule(&Ticker::tick);
    scheduler.setTimeScale(2);
    scheduler.setTimeScale(0);
    scheduler.setTimeScale(-1);
    EXPECT_EQ(calls(0.25, 1), 1);
    EXPECT_EQ(node->calls[0], 0.5f);
    Scheduler::get().schedule(Callback([&](float) { scheduler.setTimeScale(1); }), 0, 0);
    EXPECT_EQ(calls(0.25, 2), 2);
    EXPECT_EQ(node->calls, (std::vector { 0.5f, 0.25f })); // the new time scale applies from the next frame on
}
