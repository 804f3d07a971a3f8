// Tests of particle effects in the game, including all effects of the bundle.
#include "engine/file/files.h"
#include "ParticleSystem/ZQParticleNode.h"
#include "ParticleSystem/ZQParticleSystem.h"
#include "tests/paths.h"
#include "tests/support/stage.h"

#include <cstdlib>
#include <filesystem>
#include <new>

using namespace engine;

namespace {

// Each thread has its own pair, so the work of other threads doesn't disturb the numbers that a
// test compares.
thread_local long living = 0, made = 0; // numbers of allocations: those not freed yet, and all so far

Ref<ZQParticleNode> load(const std::string& name)
{
    return ZQParticleSystem::Instance()->Load("particles/" + name + ".ptx");
}

// Nodes of other kinds count as 0, but their children are still visited.
int particlesOf(Node& node)
{
    auto* particles = as<ZQParticleNode>(&node);
    int count = particles && particles->getEmitter() ? particles->getEmitter()->getParticleCount() : 0;
    for (auto& child : node.getChildren())
        count += particlesOf(*child);
    return count;
}

struct Undrawn : Q5NParticles::Q5NTextureRenderer {
    void setTexture(const std::string&) override { }
    void onDraw(unsigned char*, unsigned) override { }
};

// Every node of the tree must be a particle node, because the cast's result is used at once. The
// list doesn't own the emitters, so the effect has to live as long as the list is used.
void collectEmitters(Node& node, std::vector<Q5NParticles::Q5NEmitter*>& emitters)
{
    if (auto* emitter = as<ZQParticleNode>(&node)->getEmitter())
        emitters.push_back(emitter);
    for (auto& child : node.getChildren())
        collectEmitters(*child, emitters);
}

class Effects : public StageTest {
protected:
    Effects()
    {
        ZQParticleSystem::Instance();
        Q5NParticles::Q5NParticleSystem::SetParticlePoolSize(1000);
        Q5NParticles::Q5NParticleSystem::SetRenderBuffer(128000);
    }
};

}

// Replaces the allocation of the whole test program, not just of the tests here. The array forms
// of new count too, as by default they call the single ones.
void* operator new(size_t size, const std::nothrow_t&) noexcept
{
    ++living;
    ++made;
    // malloc(0) may return null, which would look like a failure, so at least one byte is
    // requested.
    return std::malloc(size ? size : 1);
}
void* operator new(size_t size)
{
    if (void* memory = operator new(size, std::nothrow))
        return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept
{
    // Deleting null is allowed and frees nothing, so it must not lower the number.
    living -= memory != nullptr;
    std::free(memory);
}
void operator delete(void* memory, size_t) noexcept
{
    operator delete(memory);
}

TEST_F(Effects, OfTheGameShowAndEnd)
{
    int found = 0;
    for (auto& file : std::filesystem::directory_iterator(bundlePath() + "/particles")) {
        if (file.path().extension() != ".ptx")
            continue;
        ++found;
        auto name = file.path().stem().string();
        auto effect = load(name);
        ASSERT_TRUE(effect) << name;
        EXPECT_EQ(effect->getChildrenCount(), 4) << name << ": the battle hangs four layers among its cards";
        effect->setPosition(320, 480);
        scene->addChild(effect);
        effect->play(0);
        int most = 0, brightest = 0;
        // The limit of 90 frames stops effects that go on too long; the expectation of an end
        // after the loop then fails.
        for (int frame = 0; frame < 90 && !effect->isFinished(); ++frame) {
            // Draws only some frames, because drawing takes most of the time.
            bool looking = frame % 5 == 0 && brightest <= 10;
            engine::Director::get().setDrawing(looking);
            step();
            most = std::max(most, particlesOf(*effect));
            if (looking) {
                // A square of 200 around the effect's place, (320, 480). The strongest channel
                // counts, so a purely blue effect can pass as well as a white one.
                auto light = average({ 220, 380, 200, 200 });
                brightest = std::max({ brightest, light.r, light.g, light.b });
            }
        }
        engine::Director::get().setDrawing(true);
        EXPECT_TRUE(effect->isFinished()) << name;
        EXPECT_GT(brightest, 10) << name;
        // Five effects of 200 particles use up the pool of 1000 that the fixture sets.
        EXPECT_LE(most, 200) << name << ": five of them may play at once";
        effect->removeFromParent();
    }
    EXPECT_GT(found, 20);
}

TEST_F(Effects, WaitForTheirDelayAndTellTheirEnd)
{
    auto effect = load("hit_none");
    int ends = 0;
    effect->setFinishedCallback([&](Node* node) {
        EXPECT_EQ(node, effect);
        ++ends;
    });
    scene->addChild(effect);
    effect->play(0.5f);
    // Five steps of 0.1 s only just use up the delay of 0.5 s, so nothing is emitted yet. Two
    // steps later there are particles.
    step(0.1, 5);
    EXPECT_EQ(particlesOf(*effect), 0);
    step(0.1, 2);
    EXPECT_GT(particlesOf(*effect), 0);
    EXPECT_EQ(ends, 0);
    step(0.1, 30);
    // The callback comes again in later frames, as long as the finished effect stays on the stage.
    EXPECT_GT(ends, 1) << "until somebody takes it off the stage";
    effect->removeFromParent();
    ends = 0;
    step(0.1, 3);
    EXPECT_EQ(ends, 0);
}

TEST_F(Effects, StandWhereTheNodesAboveThemAre)
{
    auto* above = Node::create();
    above->setPosition(100, 50);
    above->setRotation(90); // clockwise
    above->setScale(2);
    auto* effect = ZQParticleNode::create();
    auto* child = ZQParticleNode::create();
    effect->setPosition(10, 0);
    effect->setRotation(30);
    child->setPosition(0, 10);
    effect->addParticleNode(child);
    above->addChild(effect);
    scene->addChild(above);
    step(0.1, 2);
    // The clockwise 90 of the node above counts as -90 here, and the effect's own 30 is added: -90
    // + 30 = -60.
    EXPECT_NEAR(effect->getWorldRotate(), -60, 1e-3);
    // The offset (10, 0) is doubled to (20, 0) and turned clockwise to (0, -20), which leads to
    // (100, 50 - 20).
    EXPECT_NEAR(effect->getWorldPosition().x, 100, 1e-3);
    EXPECT_NEAR(effect->getWorldPosition().y, 30, 1e-3);
    EXPECT_EQ(child->getWorldScale().x, 2);
    EXPECT_EQ(child->getLocalPosition().y, 10);
}

TEST_F(Effects, LayersLiveOnWithoutTheirRoot)
{
    expectFlaw("particles/nothing.ptx");
    // The root is only a temporary object in this line, so the layers have to live by the
    // references in the list.
    auto layers = ZQParticleSystem::Instance()->GetChildren(load("heal"));
    ASSERT_EQ(layers.size(), 4u);
    for (auto& layer : layers) {
        layer->setPosition(320, 480);
        scene->addChild(layer);
        layer->play(0);
    }
    step(0.1, 6);
    EXPECT_GT(particlesOf(*layers[1]) + particlesOf(*layers[2]), 10);
    EXPECT_GT(average({ 260, 400, 120, 120 }).g, 10);
    EXPECT_FALSE(load("nothing"));
}

// Computes the particles but doesn't draw them, because the graphics driver would allocate memory, too.
TEST_F(Effects, TakeNoMemoryInAFrame)
{
    auto effect = load("meteors_up");
    std::vector<Q5NParticles::Q5NEmitter*> emitters;
    collectEmitters(*effect, emitters);
    for (auto* emitter : emitters)
        emitter->setRenderer(std::make_unique<Undrawn>());
    effect->play(0);
    // Read after the renderers are replaced and the effect is started, as both may allocate.
    // `made` never falls, so even memory that is freed within the same frame is noticed.
    long before = made;
    int most = 0;
    for (int frame = 0; frame < 90; ++frame) {
        for (auto* emitter : emitters) {
            emitter->update(1 / 30.0f);
            emitter->draw();
        }
        most = std::max(most, particlesOf(*effect));
    }
    EXPECT_EQ(made, before);
    EXPECT_GT(most, 50);
    EXPECT_TRUE(effect->isFinished());
}

TEST_F(Effects, GiveAllTheirMemoryBack)
{
    auto play = [&] {
        auto effect = load("hit_fire");
        scene->addChild(effect);
        effect->play(0);
        step(0.1, 24);
        EXPECT_TRUE(effect->isFinished());
        effect->removeFromParent();
        effect = nullptr;
        step(0.1, 2);
        return living;
    };
    // The first run may fill caches that stay, so its number is ignored, and those of the second
    // and third are compared.
    play();
    long before = play();
    EXPECT_EQ(play(), before);
}
