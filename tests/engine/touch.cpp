/*
 * Checks which layers are asked about a touch, in which order, and who hears of its moves and its
 * end. Probes cover the stage and write what they get into one list that belongs to the test. Each
 * input goes through after(), which empties the list, sends the input and runs one frame, so the
 * result holds only what this input has caused.
 */
#include "tests/support/stage.h"

#include "engine/input/input.h"
#include "engine/ui/scroll_view.h"

using namespace engine;

namespace {
using Names = std::vector<std::string>;

// A layer that covers the whole stage and records its touches.
class Probe : public Layer {
public:
    static Probe* create(const std::string& name, Names& heard) { return make<Probe>(name, heard); }
    bool init(const std::string& name, Names& heard)
    {
        setName(name);
        m_heard = &heard;
        setTouchEnabled(true);
        return Layer::init();
    }

    // The dispatcher gets the value that `swallows` has at this moment. A test that changes it for
    // a probe on the stage must call this method again, which replaces the earlier registration.
    // `claims` needs no such call, because it's read at each touch.
    void registerWithTouchDispatcher() override { TouchDispatcher::get().add(this, getTouchPriority(), swallows); }
    bool ccTouchBegan(Touch*) override
    {
        m_heard->push_back(getName());
        if (onDown)
            onDown();
        return claims;
    }
    void ccTouchMoved(Touch*) override { m_heard->push_back(getName() + " moved"); }
    void ccTouchEnded(Touch* touch) override
    {
        // A touch that is taken away from a layer also arrives here, but with a negative x. This
        // tells it from a real release.
        m_heard->push_back(getName() + (touch->getLocation().x < 0 ? " lost" : " ended"));
    }

    bool claims = true;
    bool swallows = true;
    std::function<void()> onDown;

private:
    Names* m_heard = nullptr;
};

class TouchTest : public StageTest {
protected:
    Probe* add(const std::string& name, Node* parent = nullptr, int z = 0)
    {
        auto* probe = Probe::create(name, heard);
        (parent ? parent : scene.get())->addChild(probe, z);
        return probe;
    }
    Names after(const std::function<void()>& input)
    {
        heard.clear();
        input();
        step();
        return heard;
    }
    // The finger is never lifted here, so a second press finds the first touch still open and its
    // holders report "lost" before anyone is asked.
    Names press()
    {
        return after([] { Input::press({ 100, 100 }); });
    }

    Names heard;
};

struct Receiver {
    const char* name;
    const char* parent = "";
    int z = 0;
    int priority = 0;
    bool claims = true;
    bool swallows = true;
};
}

TEST_F(TouchTest, AsksByPriorityAndThenFrontFirst)
{
    // In the last row `d` is in front but claims nothing, `c` claims without swallowing, and `b`
    // claims and swallows, so `a` is no longer asked. In the row about priorities the lowest
    // number wins, even against a higher z-order.
    struct {
        const char* rule;
        std::vector<Receiver> receivers;
        Names asked;
    } cases[] = {
        { "the last one added is in front", { { "a" }, { "b" } }, { "b" } },
        { "unless its z-order is lower", { { "a", "", 1 }, { "b" } }, { "a" } },
        { "a child is in front of its parent", { { "a" }, { "b", "a" } }, { "b" } },
        { "unless it's drawn behind it", { { "a" }, { "b", "a", -1 } }, { "a" } },
        { "the branch decides before the place in it", { { "a" }, { "b" }, { "c", "a", 9 } }, { "b" } },
        { "priority comes before all that", { { "a", "", 0, -1 }, { "b", "", 5 }, { "c", "", 9, 2 } }, { "a" } },
        { "who claims nothing or doesn't swallow lets the touch on",
            { { "a" }, { "b" }, { "c", "", 0, 0, true, false }, { "d", "", 0, 0, false } }, { "d", "c", "b" } },
    };
    for (auto& [rule, receivers, asked] : cases) {
        newScene();
        std::map<std::string, Probe*> probes;
        for (auto& receiver : receivers) {
            auto* probe = Probe::create(receiver.name, heard);
            probe->setTouchPriority(receiver.priority);
            probe->claims = receiver.claims;
            probe->swallows = receiver.swallows;
            probes.emplace(receiver.name, probe);
            // A parent must be listed before its children. The empty name isn't in the map, so the
            // lookup adds a null pointer for it, and the probe goes to the scene.
            Node* parent = probes[receiver.parent];
            (parent ? parent : scene.get())->addChild(probe, receiver.z);
        }
        EXPECT_EQ(press(), asked) << rule;
    }
}

TEST_F(TouchTest, OrderFollowsChangesBetweenTouches)
{
    auto* a = add("a");
    auto* b = add("b");
    a->setZOrder(1);
    EXPECT_EQ(press(), Names { "a" });
    b->setTouchPriority(-128);
    EXPECT_EQ(press(), (Names { "a lost", "b" })); // the second press ends the touch that `a` got from the first
}

TEST_F(TouchTest, HiddenOnesAreNotAsked)
{
    auto* panel = Node::create();
    auto* group = Node::create();
    scene->addChild(panel);
    panel->addChild(group);
    add("a");
    auto* b = add("b", group);
    // With this priority `b` would be asked before `a`, so the next press shows that a hidden
    // grandparent is enough to leave it out.
    b->setTouchPriority(-1);
    panel->setVisible(false);
    EXPECT_EQ(press(), Names { "a" });
    panel->setVisible(true);
    EXPECT_EQ(press(), (Names { "a lost", "b" }));

    // If a layer hides or removes another layer while handling a touch, the other layer doesn't get this touch.
    b->swallows = false;
    b->registerWithTouchDispatcher();
    auto* c = add("c");
    b->onDown = [&] { c->setVisible(false); };
    // `c` is in front of `a` and swallows touches, so `a` can hear this one only if `c` was really
    // passed over.
    EXPECT_EQ(press(), (Names { "b lost", "b", "a" }));
    c->setVisible(true);
    b->onDown = [&] { c->removeFromParent(); };
    EXPECT_EQ(press(), (Names { "b lost", "a lost", "b", "a" }));
}

TEST_F(TouchTest, RowsOutOfSightDontTakeTouches)
{
    add("below");
    auto* view = ScrollView::create({ 200, 200 });
    view->setPosition(300, 300);
    view->setTouchEnabled(false); // even then, rows outside the view mustn't get touches
    scene->addChild(view);
    add("row", view);
    EXPECT_EQ(press(), Names { "below" });
    EXPECT_EQ(after([] { Input::press({ 400, 400 }); }), (Names { "below lost", "row" }));
}

TEST_F(TouchTest, OnlyClaimingLayersGetMovesAndReleases)
{
    add("deaf")->claims = false;
    auto* a = add("a");
    auto* b = add("b");
    b->swallows = false;
    b->registerWithTouchDispatcher();
    EXPECT_EQ(press(), (Names { "b", "a" }));
    // All moves within a frame are reported as one. Another finger's moves don't belong to this touch.
    EXPECT_EQ(after([] {
        Input::move({ 110, 100 });
        Input::move({ 120, 100 });
    }),
        (Names { "b moved", "a moved" }));
    EXPECT_EQ(after([] { Input::move({ 1, 1 }, 1); }), Names {});

    // A layer that leaves the stage loses its touch, even if it returns at once.
    b->removeFromParent(false);
    scene->addChild(b);
    // `b` isn't told about the cancelled touch, because it lost it when it left the stage.
    EXPECT_EQ(after([] { Input::cancel(); }), Names { "a lost" });
    EXPECT_EQ(after([] { Input::release({ 100, 100 }); }), Names {});

    // A layer may close itself when it's touched. That ends its touch.
    a->onDown = [&] { a->removeFromParent(); };
    b->claims = false;
    // `a` still claims and swallows the touch after removing itself, so "deaf" behind it isn't
    // asked. Nobody hears of the release.
    EXPECT_EQ(after([] { Input::tap(Point { 100, 100 }); }), (Names { "b", "a" }));
}
