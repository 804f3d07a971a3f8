/*
 * Checks how timelines read from a .ccbi file change the properties of nodes, when they report
 * their end, and how particles are limited, coloured and placed. The fixture shows one small panel
 * before each test and collects the reported ends in a string. The tests move time on by hand with
 * step() and then compare property values, this string or pixels of the drawn frame. The expected
 * values follow from the keys in the file and the sum of the steps.
 */
#include "engine/scene/timelines.h"

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/scene/particles.h"
#include "tests/engine/scene_file.h"

#include <functional>

using namespace engine;

namespace {
class TimelineTest : public SceneFileTest {
protected:
    TimelineTest()
    {
        // Each key is a pair of time and value. "in" gives no length and ends with its last keys,
        // at 1 s, while "move" lasts 2 s although its last key is at 1.5 s. "first" and "loop"
        // lead to "loop", and "empty" leads to itself, so these go on until something stops them.
        write("panel.ccbi", R"({
            "root": { "name": "root", "children": [
                { "name": "panel", "position": [10, 20], "opacity": 100 }, { "name": "hint", "visible": false } ] },
            "timelines": {
                "in": { "tracks": { "panel": { "scale": [[0, 0.5], [1, 1.5]], "opacity": [[0.5, 0], [1, 200]] } } },
                "move": { "length": 2, "tracks": {
                    "panel": { "position": [[0, [0, 0]], [1, [100, 50]]] },
                    "hint": { "visible": [[0.5, true], [1.5, false]] } } },
                "loop": { "next": "loop", "length": 0.4, "tracks": { "panel": { "rotation": [[0, 0], [0.4, 40]] } } },
                "first": { "next": "loop", "length": 0.3 },
                "empty": { "next": "empty" } } })");
        root = show("panel");
        panel = findMember("panel");
        timelines = Timelines::of(root);
        // `completed` is called last, after the name is in the story, because it may remove the
        // node or release the object that contains the timelines.
        timelines->setCompleted([this](Node* node, const std::string& name) {
            EXPECT_EQ(node, root);
            story += name + " ";
            if (completed)
                completed(name);
        });
    }

    Ref<Node> root;
    Node* panel = nullptr;
    Timelines* timelines = nullptr;
    std::string story;
    std::function<void(const std::string&)> completed;
};
}

TEST_F(TimelineTest, RunSetsTheStartAtOnceAndBringsBackTheRest)
{
    EXPECT_EQ(timelines->run("in"), 0);
    EXPECT_EQ(panel->getScale(), 0.5f);
    // The first opacity key is at 0.5 s, yet its value 0 shows from the start.
    EXPECT_EQ(panel->getOpacity(), 0);
    step(0.75);
    // The scale is three quarters of the way from 0.5 to 1.5. The opacity is halfway between its
    // keys at 0.5 and 1 s, so it's 100.
    EXPECT_NEAR(panel->getScale(), 1.25f, 1e-4);
    EXPECT_EQ(panel->getOpacity(), 100);
    step(0.25);
    EXPECT_EQ(panel->getScale(), 1.5f);

    EXPECT_EQ(timelines->run("move"), 1);
    EXPECT_EQ(panel->getScale(), 1); // a timeline starts with the values from the file
    EXPECT_EQ(panel->getOpacity(), 100);
    EXPECT_EQ(panel->getPosition(), (Point { 0, 0 }));
    auto* hint = findMember("hint");
    // Unlike the opacity above, a visible track doesn't show its first key early: the `true` of
    // 0.5 s isn't seen at 0 s.
    EXPECT_FALSE(hint->isVisible());
    step(0.5);
    EXPECT_TRUE(hint->isVisible());
    hint->setVisible(false); // a constant value is set only once, so other code can change it afterwards
    step(0.5);
    EXPECT_FALSE(hint->isVisible());
    EXPECT_EQ(panel->getPosition(), (Point { 100, 50 }));
}

TEST_F(TimelineTest, ATweenLeadsFromWhatIsSeen)
{
    panel->setScale(3);
    panel->setPosition(30, 20);
    timelines->run("in", 0.5f);
    EXPECT_EQ(panel->getScale(), 3);
    step(0.25);
    // Halfway through the tween, the scale is halfway between the 3 that was seen and the first
    // key: (3 + 0.5) / 2 = 1.75.
    EXPECT_NEAR(panel->getScale(), 1.75f, 1e-4);
    step(0.5);
    // The timeline's own time starts after the tween, so it's now at 0.75 - 0.5 = 0.25 s.
    EXPECT_NEAR(panel->getScale(), 0.75f, 1e-4);
    step(0.74);
    EXPECT_EQ(story, "");
    step(0.02);
    EXPECT_EQ(story, "in ");

    timelines->run("in", 1.1920929e-7f); // a tween that is this short counts as no tween
    EXPECT_EQ(panel->getScale(), 0.5f);
}

TEST_F(TimelineTest, CompletionIsToldAtEachEndAndNeverInsideTheCall)
{
    expectFlaw("panel.ccbi has no timeline \"nothing\"");
    struct {
        const char* name;
        std::function<void()> act; // what happens between the first and the second frame
        const char* told;
    } cases[] = {
        { "in", [] {}, "in " }, { "first", [] {}, "first loop loop " }, // "first" for 0.3 s, "loop" twice for 0.4 s
        { "empty", [] {}, "empty empty empty " }, // a timeline of length 0 takes one frame
        // There's no timeline "nothing". It's reported as ended all the same, and doesn't replace "move".
        { "nothing", [] {}, "nothing " }, { "move", [&] { timelines->run("nothing"); }, "nothing move " },
        { "in", [&] { timelines->run("move"); }, "move " }, // "in" is replaced, so its end isn't reported
        { "in", [&] { timelines->run("in"); }, "in " }, { "in", [&] { timelines->stop(); }, "" },
        { "nothing", [&] { timelines->stop(); }, "nothing " }, // the end was already reported before the stop
        { "in", [&] { root->cleanup(); }, "" },
        { "in", [&] { timelines->setCompleted({}); }, "" }, // must be the last case, because it removes the listener
    };
    for (auto& [name, act, told] : cases) {
        story.clear();
        timelines->run(name);
        EXPECT_EQ(story, "") << name;
        step(0.1);
        act();
        step(0.1);
        // The frames add up to 1.1 s. "first" ends at 0.3 s and "loop" at 0.7 and 1.1 s, all
        // within this last frame, so one frame must be able to report several ends.
        step(1.1 - 0.2);
        if (std::string(told).find("move") != std::string::npos)
            step(1.2);
        EXPECT_EQ(story, told) << name;
        // An unknown name doesn't replace what is running. Without this stop, "empty" would go on
        // into the case "nothing" and add its name there.
        timelines->stop();
    }
}

TEST_F(TimelineTest, TheCallbackMayStartTheNextOrCloseTheView)
{
    completed = [&](const std::string& name) {
        if (name == "in")
            timelines->run("move");
        else
            root->removeFromParent();
    };
    timelines->run("in");
    // "in" ends after 1 s. If "move" got the remaining 0.5 s, the panel would already be at (50,
    // 25).
    step(1.5);
    EXPECT_EQ(story, "in ");
    // The callback has started the timeline "move" during this long frame. Its time begins only with the next frame.
    EXPECT_EQ(panel->getPosition(), (Point { 0, 0 }));
    step(2);
    EXPECT_EQ(story, "in move ");
    EXPECT_FALSE(root->getParent());

    // The callback may even release the object that contains the timelines.
    scene->addChild(root);
    completed = [&](const std::string&) { root->setUserObject(nullptr); };
    timelines->run("loop");
    step(0.5);
    EXPECT_EQ(story, "in move loop ");
}

TEST_F(TimelineTest, LoopsDontDrift)
{
    timelines->run("loop");
    step(1 / 30.0, 3001); // 100 seconds and one frame
    // 250 loops of 0.4 s fill the 100 seconds. The one frame left turns the panel at 40 / 0.4 =
    // 100 degrees per second for 1/30 s.
    EXPECT_NEAR(panel->getRotation(), 100 / 30.0, 0.1);
    EXPECT_EQ(story.size(), 250 * 5u);
}

TEST_F(TimelineTest, WaitsForTheStage)
{
    write("auto.ccbi", R"({ "autoPlay": "in", "root": { "name": "root", "opacity": 0 },
        "timelines": { "in": { "tracks": { "root": { "opacity": [[0, 10], [1, 110]] } } } } })");
    Ref<Node> late = read("auto");
    Timelines::of(late)->setCompleted([&](Node*, const std::string& name) { story += name; });
    // Reading the file already applies the start of the autoPlay timeline, 10 instead of the
    // root's own 0, but its time stands still until the node is on the stage.
    EXPECT_EQ(late->getOpacity(), 10);
    step(5);
    EXPECT_EQ(late->getOpacity(), 10);
    scene->addChild(late);
    step(0.5);
    EXPECT_EQ(late->getOpacity(), 60);
    late->removeFromParent(false); // pauses the node's timelines
    step(5);
    scene->addChild(late);
    step(0.25);
    EXPECT_EQ(late->getOpacity(), 85);
    step(0.25);
    EXPECT_EQ(story, "in");
    step(5); // the end is reported only once
    EXPECT_EQ(story, "in");
}

TEST_F(TimelineTest, ManyTracksOfManyTimelinesTakeNoMemory)
{
    expectFlaw("opacity of n101 can't be animated");
    std::string nodes, tracks, others;
    // The bound is included, so there are 102 nodes and as many tracks, in a file of 1000
    // timelines. The last track is refused with a message, but the file is still read.
    for (int i = 0; i <= 101; ++i) {
        nodes += format(R"(%s{ "name": "n%d" })", i ? "," : "", i);
        tracks += format(R"(%s"n%d": { "opacity": [] })", i ? "," : "", i);
    }
    for (int i = 0; i < 999; ++i)
        others += format(R"(, "t%d": {})", i);
    write("many.ccbi",
        R"({ "root": { "children": [)" + nodes + R"(] }, "timelines": { "all": { "tracks": {)" + tracks + "} }" + others
            + "} }");
    EXPECT_TRUE(read("many"));
}

TEST_F(TimelineTest, ParticlesShareOneLimit)
{
    expectFlaw("10000 particles exceed the limit");
    Particles::Config config;
    config.rate = 1e6;
    config.max = 1e6;
    int count = 0;
    for (int i = 0; i < 6; ++i) {
        auto* particles = Particles::create(config);
        scene->addChild(particles);
        step(0.1);
        // At this rate an emitter could make 100000 particles in a frame of 0.1 s. The total fits
        // 10000 for each of the first five emitters and none for the sixth.
        count += particles->particleCount();
    }
    EXPECT_EQ(count, 50000);
}

TEST_F(TimelineTest, ParticlesOfWildColoursAreDrawn)
{
    write("dot.png", encodePng({ 1, 1, { 255, 255, 255, 255 } }));
    write("wild.ccbi", R"({ "root": { "class": "Particles", "texture": "publish/ui/dot.png", "position": [100, 100],
        "startColor": [1e300, 0, 0, 1e300], "endColor": [-1e300, 0, 0, -1e300] } })");
    show("wild");
    step(0.1, 3);
    EXPECT_EQ(pixel(100, 100), (Pixel { 255, 0, 0 }));
}

TEST_F(TimelineTest, ParticlesFollowWhatTheyShould)
{
    // The particle is born at (100, 100). A free one stays there, a relative one moves only with
    // the parent, and a grouped one with both parent and emitter. `type` is an int so that an
    // unknown value can be tried, which must behave like Free.
    struct {
        int type;
        // Where the particle is after the emitter has moved 100 points to the right, and its parent 100 points up.
        Point seen;
    } cases[] = { { Particles::Free, { 100, 100 } }, { Particles::Relative, { 100, 200 } },
        { Particles::Grouped, { 200, 200 } }, { 1000000000, { 100, 100 } } };
    Ref<Texture> white = Texture::fromPixels(1, 1, { 255, 255, 255, 255 });
    write("dot.png", encodePng({ 1, 1, { 255, 255, 255, 255 } }));
    for (auto& [type, seen] : cases) {
        auto* parent = Node::create();
        scene->addChild(parent);
        Particles::Config config;
        config.texture = "publish/ui/dot.png";
        // 10 particles per second for 0.1 s make exactly one.
        config.rate = 10;
        config.life = { 1, 0 };
        config.duration = 0.1f;
        config.startSize = config.endSize = { 20, 0 };
        config.autoRemove = true;
        auto* particles = Particles::create(config);
        particles->setPositionType(type);
        particles->setPosition(100, 100);
        parent->addChild(particles);
        step(0.1);
        EXPECT_EQ(particles->particleCount(), 1);
        EXPECT_FALSE(particles->isRunning());
        particles->setPositionX(200);
        parent->setPositionY(100);
        // Draws the moved nodes without letting the particle grow older.
        step(0);
        for (Point place : { Point { 100, 100 }, { 100, 200 }, { 200, 200 } })
            EXPECT_EQ(pixel(place.x, place.y).r > 200, place == seen) << type << " " << place.x << " " << place.y;
        EXPECT_EQ(Director::get().drawCalls(), 1);
        step(1.5);
        EXPECT_EQ(parent->getChildrenCount(), 0);
    }
}
