/*
 * Drives emitters frame by frame, without a stage or graphics, and checks how many particles they
 * have and where and how these are drawn. A test changes the settings of a TestEmitter, starts it
 * with active() and lets time pass with run(), after which the Seen renderer holds the vertices of
 * the last drawing. Particles come from a pool and vertices pass through a render buffer, which
 * emitters share, so the fixture sets the size of both before each test. Exact results are
 * possible because the tests fix the random numbers, the seed or both limits of a range.
 */
#include "tests/particles/particles.h"

using namespace Q5NParticles;

namespace {

// Emits all particles at once from one point. They don't move.
struct TestEmitter : Q5NEmitter {
    explicit TestEmitter(int burst = 1)
    {
        auto bursts = std::make_unique<Q5NBurstsRate>();
        // One burst at time 0, so that all particles are born in the same frame.
        bursts->setKeyCounts({ 0 }, { burst });
        setRate(std::move(bursts));
        setEmitShape(std::make_unique<Q5NPointShape>());
        auto renderer = std::make_unique<Seen>();
        // Taken before the emitter becomes the owner. The pointer is valid until the emitter gets
        // another renderer or is destroyed.
        seen = renderer.get();
        setRenderer(std::move(renderer));
        for (auto way : { VelocityX, VelocityY })
            getParticleOption().affector[way].setValue(0, 0);
        loop = false;
    }
    // Each of the updates takes the given seconds, but only the state after the last one is drawn.
    // With 0 seconds, the emitter is drawn anew while no time passes.
    void run(float seconds, int frames = 1)
    {
        for (int i = 0; i < frames; ++i)
            update(seconds);
        draw();
    }
    Seen* seen;
};

}

// Each effect's look depends on the order in which random numbers are used.
TEST_F(ParticleTest, DrawsComeInTheirOrder)
{
    TestEmitter emitter;
    auto& birth = emitter.getParticleOption();
    auto& later = emitter.getParticleAffector();
    // The limits are in falling order here, yet the chance of 0.25 gives 250 and not 750: the
    // lower one counts as the start.
    emitter.getAffector()[PositionX].setValue(1000, 0);
    birth.life = { 0, 100, false };
    birth.affector[PositionX] = { 0, 100, true };
    birth.affector[PositionY] = { 0, 100, false };
    birth.affector[ScaleX] = { 1, 3, false };
    birth.colorA = { 1, 0, 0, 1 };
    birth.colorB = { 0, 0, 0, 1 };
    later.colorTo = { 0, 1, 0, 1 };
    later.colorFrom = { 0, 0, 0, 1 };
    later.gravity = { 0, 100, false };
    auto ellipse = std::make_unique<Q5NEllipseShape>();
    ellipse->radiusX = ellipse->radiusY = 40;
    emitter.setEmitShape(std::move(ellipse));

    // The emitter uses the first number. The others determine the particle's properties, in this order: seed, life,
    // colour, y, width, place on the arc of 180 degrees, distance inwards, angle, end colour and gravity.
    Chances chances({ 0.25, 0.5, 0.1, 0.75, 0.3, 0.999999, 0.999999, 0.5, 0, 0.6, 0.2 });
    emitter.active();
    emitter.run(1);
    auto particle = emitter.seen->particle(0);
    // 250 is the emitter's place. 50 comes from the seed of 0.5 between 0 and 100, as x draws no
    // number of its own. The end of the arc is at -40, and half the way inwards makes it -20.
    EXPECT_NEAR(particle.x, 250 + 50 - 20, 0.01);
    EXPECT_NEAR(particle.y, 30, 0.01);
    EXPECT_NEAR(emitter.seen->corners[1].x - emitter.seen->corners[0].x, 32 * 3, 0.01);
    // The chance is the share of colorA: 0.75 * 1 + 0.25 * 0.
    EXPECT_NEAR(particle.r, 0.75, 0.01);
    EXPECT_EQ(particle.g, 0);
    emitter.run(1); // a tenth of the particle's life passes, and gravity begins to act
    particle = emitter.seen->particle(0);
    EXPECT_NEAR(particle.g, 0.6 * 0.1, 0.01);
    // Gravity is 0.2 * 100 = 20. It didn't act in the frame of the birth, so this is its first
    // second: the speed becomes 20 downwards, and the particle moves by 20 * 1.
    EXPECT_NEAR(particle.y, 30 - 20, 0.01);
}

TEST_F(ParticleTest, TheSameSeedGivesTheSameEffect)
{
    std::vector<Q5NVertex> shown[2];
    for (auto& corners : shown) {
        TestEmitter emitter(50);
        emitter.getParticleOption().affector[VelocityX].setValue(100, 50);
        // Set in each round, right before the start, so that both rounds begin with the same
        // sequence of numbers.
        Q5NParticleSystem::SetRandomSeed(7);
        emitter.active();
        emitter.run(0.1f, 5);
        corners = emitter.seen->corners;
    }
    ASSERT_EQ(shown[0].size(), 200u);
    // Compares the bytes, so even a tiny difference in rounding counts.
    EXPECT_EQ(memcmp(shown[0].data(), shown[1].data(), 200 * sizeof(Q5NVertex)), 0);
}

TEST_F(ParticleTest, WaitsEmitsAndEnds)
{
    TestEmitter emitter;
    auto rate = std::make_unique<Q5NRandomRate>();
    rate->rate.setValue(10, 10);
    emitter.setRate(std::move(rate));
    emitter.startDelay = 1;
    emitter.duration = 2;
    emitter.getParticleOption().life.setValue(0.5f, 0.5f);
    emitter.update(1);
    EXPECT_FALSE(emitter.isActive()) << "idle until it's activated";

    emitter.active();
    emitter.run(0.25f, 4);
    EXPECT_EQ(emitter.getParticleCount(), 0);
    emitter.run(0.25f, 2);
    // The time is 1.5 s, half a second after the delay: 10 * 0.5 = 5. None of them has outlived
    // its 0.5 s yet.
    EXPECT_EQ(emitter.getParticleCount(), 5);
    // Leads to 3.25 s. Emission ended at 1 + 2 = 3 s, but the last particles are still alive.
    emitter.run(0.25f, 7);
    EXPECT_GT(emitter.getParticleCount(), 0);
    EXPECT_TRUE(emitter.isActive()) << "until its last particle has died";
    emitter.run(0.25f, 4);
    EXPECT_EQ(emitter.getParticleCount(), 0);
    EXPECT_FALSE(emitter.isActive());

    emitter.loop = true;
    emitter.active();
    emitter.run(3.1f);
    emitter.run(0.05f); // starts the next loop: the time goes back by the duration of 2 s, from 3.15 to 1.15
    EXPECT_NEAR(emitter.getActiveTime(), 1.15, 1e-4);
    EXPECT_TRUE(emitter.isActive());
}

TEST_F(ParticleTest, BurstsComeOncePerFrameAndCountTheDelayTwice)
{
    TestEmitter emitter;
    auto bursts = std::make_unique<Q5NBurstsRate>();
    // A burst comes at its key plus twice the delay, so the first is due at 0 + 2 * 1 = 2 s. The
    // second has the same key but has to wait for the next frame, at 2.25 s. The third, at 0.5 + 2
    // = 2.5 s, adds just 12 of its 100, because the emitter may have no more than 20.
    bursts->setKeyCounts({ 0, 0, 0.5f }, { 5, 3, 100 });
    emitter.setRate(std::move(bursts));
    emitter.maxParticles = 20;
    emitter.startDelay = 1;
    emitter.getParticleOption().life.setValue(100, 100);
    emitter.active();
    for (auto [time, count] : { std::pair { 1.75, 0 }, { 2.0, 5 }, { 2.25, 8 }, { 2.5, 20 }, { 4.0, 20 } }) {
        while (emitter.getActiveTime() < time)
            emitter.run(0.25f);
        EXPECT_EQ(emitter.getParticleCount(), count) << time;
    }
}

TEST_F(ParticleTest, ParticlesOfTheWorldStayWhereTheyWereBorn)
{
    for (bool inWorld : { true, false }) {
        // Declared before the emitter, which keeps a pointer to it, so that it's destroyed after
        // the emitter.
        Q5NTransform node;
        node.setLocalPosition(100, 0);
        node.setLocalRotate(90);
        TestEmitter emitter;
        emitter.worldSpace = inWorld;
        emitter.getTransform().setParentTransform(&node);
        // The two velocities are factors of the particle's direction, not a vector of their own.
        // The direction (1, 0) becomes (10, 0), and the node's turn of 90 degrees makes it (0,
        // 10). A vector (10, 10) would have led to x = 90.
        emitter.getParticleOption().affector[VelocityX].setValue(10, 10);
        emitter.getParticleOption().affector[VelocityY].setValue(10, 10);
        emitter.active();
        emitter.run(1);
        auto born = emitter.seen->particle(0);
        EXPECT_NEAR(born.x, 100, 0.01);
        EXPECT_NEAR(born.y, 10, 0.01) << "to the right, as the node is turned";
        node.setLocalPosition(200, 0);
        // No time passes in this run, so a change of x can only come from the node's move.
        emitter.run(0);
        EXPECT_NEAR(emitter.seen->particle(0).x, inWorld ? 100 : 200, 0.01);
    }
}

TEST_F(ParticleTest, GravityPullsDownHoweverTheEmitterIsTurned)
{
    Q5NTransform node;
    node.setLocalRotate(60);
    TestEmitter emitter;
    emitter.worldSpace = false;
    emitter.getTransform().setParentTransform(&node);
    emitter.getParticleAffector().gravity.setValue(100, 100);
    emitter.getParticleOption().affector.alignToDirection = true;
    emitter.active();
    emitter.run(0.5f, 2);
    auto& corners = emitter.seen->corners;
    EXPECT_NEAR(emitter.seen->particle(0).x, 0, 0.01);
    // Gravity acts from the second frame on: the speed becomes 100 * 0.5 = 50, and 0.5 s at this
    // speed are 25 downwards.
    EXPECT_NEAR(emitter.seen->particle(0).y, -25, 0.01);
    EXPECT_NEAR(corners[1].y - corners[0].y, -32, 0.01) << "its right side leads";
}

TEST_F(ParticleTest, LivesEndOrBeginAgain)
{
    for (bool again : { false, true }) {
        TestEmitter emitter;
        emitter.getParticleOption().loopParticle = again;
        emitter.getParticleOption().life.setValue(1, 1);
        // At the age of 1.2 s the curve is past its end, where its last point, 0.5, stays in
        // force.
        emitter.getParticleAffector().alphaCurve.curve = { 1, 0.5f };
        emitter.active();
        emitter.run(0.4f, 4); // the particle is now 1.2 s old, longer than its life of 1 s, but is drawn once more
        EXPECT_EQ(emitter.seen->particle(0).a, 0.5f);
        emitter.run(0.4f);
        EXPECT_EQ(emitter.getParticleCount(), int(again));
        EXPECT_EQ(emitter.seen->count(), size_t(again));
    }
}

// Files may contain durations and counts of 0. These mustn't cause a crash, or a write beyond the buffer.
TEST_F(ParticleTest, LengthsOfNothingAreHarmless)
{
    TestEmitter emitter;
    emitter.duration = 0;
    emitter.loop = true;
    emitter.getParticleOption().life = { 0, 0, true, { 1, 2 } };
    // The curve's points are factors: the first gives 5 * 1 = 5, the second would give 10.
    emitter.getParticleOption().affector[PositionX] = { 5, 5, true, { 1, 2 } };
    emitter.seen->frameCount = emitter.seen->columns = 0;
    emitter.seen->frameRate = 0;
    emitter.seen->animationMode = 1;
    emitter.active();
    emitter.run(0);
    EXPECT_EQ(emitter.seen->count(), 1u);
    EXPECT_EQ(emitter.seen->particle(0).x, 5) << "the first point of the curve";
    EXPECT_EQ(emitter.seen->particle(0).r, 1);

    TestEmitter bare;
    // An emitter without a rate can't be started, so active() leaves it idle, and the update has
    // to cope with that.
    bare.setRate(nullptr);
    bare.active();
    bare.update(1);
    EXPECT_FALSE(bare.isActive());
}

TEST_F(ParticleTest, TheBufferHoldsSoManyParticlesWithTheirIndices)
{
    TestEmitter emitter(1000);
    // Above the burst of 1000, so that only the pool, which also has 1000, and the buffer set
    // limits.
    emitter.maxParticles = 2000;
    emitter.active();
    emitter.run(0.1f);
    EXPECT_EQ(emitter.getParticleCount(), 1000);
    // A particle takes four vertices of 32 bytes and six indices of 2 bytes, 140 bytes in all.
    // 128000 / 140 is 914.3, so the other 86 particles exist but aren't drawn.
    EXPECT_EQ(emitter.seen->count(), 914u);
    auto& corners = emitter.seen->triangleCorners;
    ASSERT_EQ(corners.size(), 914u * 6);
    // The last particle is number 913, so its corners begin at 913 * 4 = 3652.
    EXPECT_EQ(
        std::vector(corners.end() - 6, corners.end()), (std::vector<uint16_t> { 3652, 3653, 3654, 3652, 3654, 3655 }));
}

TEST_F(ParticleTest, ThePoolGivesWhatItHasAndTakesBack)
{
    Q5NParticleSystem::SetParticlePoolSize(3);
    auto *a = Q5NParticlePool::Takeout(), *b = Q5NParticlePool::Takeout();
    Q5NParticlePool::Takeout();
    EXPECT_EQ(Q5NParticlePool::Takeout(), nullptr);
    Q5NParticlePool::Takein(b);
    Q5NParticlePool::Takein(a);
    // The pool is a queue: b was given back first, so it's the first to come out again.
    EXPECT_EQ(Q5NParticlePool::Takeout(), b);
    EXPECT_EQ(Q5NParticlePool::Takeout(), a);

    // Sets up a full pool again, since all three particles of the previous one are in use.
    Q5NParticleSystem::SetParticlePoolSize(3);
    {
        TestEmitter greedy(10);
        greedy.active();
        greedy.update(0.1f);
        EXPECT_EQ(greedy.getParticleCount(), 3);
    }
    EXPECT_NE(Q5NParticlePool::Takeout(), nullptr) << "an emitter that goes gives its particles back";
}
