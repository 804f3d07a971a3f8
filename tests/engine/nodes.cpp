/*
 * Tests the node tree: z-order, entering and leaving the stage, changes of parent, running
 * actions, conversion between coordinates and the cascade of opacity and colour. The fixture gives
 * each test a new scene, lets the director take it up in a first step and then clears the story.
 * Actors append their events to this one static string, so a test can read the order of events
 * across several nodes, and it clears the string between phases. Tests advance time by calling
 * step().
 */
#include "engine/action/action.h"
#include "engine/app/director.h"
#include "engine/app/main_queue.h"
#include "engine/base/random.h"
#include "engine/input/keys.h"
#include "engine/node/layer.h"

#include <algorithm>
#include <functional>
#include <gtest/gtest.h>

using namespace engine;

namespace {
// Records the events of a node. Tests can set functions that are called on these events.
struct Actor : Node {
    static Actor* create(const std::string& name)
    {
        auto* actor = make<Actor>();
        actor->setName(name);
        return actor;
    }
    // Shows when the last reference to a node is gone, which can be later than its removal from
    // the tree.
    ~Actor() override { story += "~" + getName() + " "; }
    void onEnter() override
    {
        // The base class brings in the children first, so a parent's "+" stands after those of its
        // children. The callback comes last and may change the tree.
        Node::onEnter();
        story += "+" + getName() + " ";
        if (entered)
            entered();
    }
    void onExit() override
    {
        Node::onExit();
        story += "-" + getName() + " ";
        if (exited)
            exited();
    }

    std::function<void()> entered, exited;
    static inline std::string story;
};

class Nodes : public testing::Test {
protected:
    Nodes()
    {
        Director::get().replaceScene(scene);
        step();
        // The story is static and outlives a test. It's cleared after the step, because nodes of
        // the previous test may write their "~" until then.
        Actor::story.clear();
    }
    void step(double seconds = 0.1) { Director::get().step(seconds); }
    // Joins the names from back to front: "cbad" means that c is behind the others and d is in
    // front.
    std::string order(const Node* parent)
    {
        std::string names;
        for (auto& child : parent->getChildren())
            names += child->getName();
        return names;
    }
    Node* add(const std::string& name, int z = 0)
    {
        auto* node = Actor::create(name);
        scene->addChild(node, z);
        return node;
    }

    Ref<Scene> scene { Scene::create() };
};

struct Slide : IntervalAction { // moves the node to the right by 100 points
    static Slide* create(float duration) { return make<Slide>(duration); }
    void startWithTarget(Node* target) override
    {
        IntervalAction::startWithTarget(target);
        // Read when the action starts and not when it's created, so each run moves on from where
        // its target stands then.
        start = target->getPositionX();
    }
    // t is the part of the duration that has passed, so the place doesn't depend on the number of
    // frames: halfway, it's start + 50.
    void update(float t) override { getTarget()->setPositionX(start + 100 * t); }
    Action* copyWithZone() const override { return copied(create(m_duration)); }
    float start = 0;
};
}

TEST_F(Nodes, StandByZOrderThenArrival)
{
    auto* a = add("a", 1);
    auto* b = add("b");
    add("c", -1);
    add("d", 1);
    EXPECT_EQ(order(scene), "cbad");
    a->setZOrder(1); // a changed node moves in front of the others with the same z-order
    EXPECT_EQ(order(scene), "cbda");
    b->setZOrder(5);
    EXPECT_EQ(scene->getLastChild(), b);
    a->setTag(7);
    EXPECT_EQ(scene->getChildByTag(7), a);
    scene->removeChildByTag(7);
    // The tag is gone by now, and a second removal must do nothing.
    scene->removeChildByTag(7);
    EXPECT_EQ(order(scene), "cdb");
    scene->addChild(nullptr);
    b->addChild(scene); // refused, because a node can't be its own descendant
    EXPECT_EQ(scene->getParent(), nullptr);
}

TEST_F(Nodes, KeepTheirOrderThroughManyChanges)
{
    // The nodes in the order in which they were added or last changed. Of nodes with the same z-order, the last is in
    // front.
    std::vector<Node*> arrived;
    // A fixed seed makes the run repeatable, so the index printed on a failure leads to the same
    // state again.
    Random::seed(1);
    for (int i = 0; i < 2000; ++i) {
        int z = Random::next() % 7 - 3;
        // Without nodes, there is nothing to choose and the remainder would divide by zero. end()
        // then leads to the branch that adds a node.
        auto chosen = arrived.empty() ? arrived.end() : arrived.begin() + Random::next() % arrived.size();
        int action = Random::next() % 5;
        if (chosen == arrived.end() || action == 0)
            arrived.push_back(add("", z));
        else if (action == 1) {
            (*chosen)->removeFromParent();
            arrived.erase(chosen);
        } else {
            (*chosen)->setZOrder(z);
            // A changed node counts as the last to arrive, even if its z-order stays the same.
            // Choosing 2 from 1 2 3 4 gives 1 3 4 2.
            std::rotate(chosen, chosen + 1, arrived.end());
        }
        if (Random::next() % 3)
            continue; // makes more changes before the next check
        auto expected = arrived;
        std::ranges::stable_sort(expected, {}, &Node::getZOrder);
        ASSERT_TRUE(std::ranges::equal(scene->getChildren(), expected, {}, &Ref<Node>::get)) << i;
    }
}

TEST_F(Nodes, EnterAndExitOnce)
{
    auto* parent = Actor::create("p");
    auto* first = Actor::create("1");
    auto* second = Actor::create("2");
    auto* third = Actor::create("3");
    parent->addChild(first);
    parent->addChild(second);
    parent->addChild(third);
    // All this happens while the parent is bringing in its children. 4 enters at once, 5 waits for
    // its parent 2, and 3 is gone before its turn, so it gets neither "+" nor "-".
    first->entered = [&] {
        parent->addChild(Actor::create("4"));
        second->addChild(Actor::create("5"));
        third->removeFromParent();
    };
    second->entered = [&] { second->removeFromParent(); };
    scene->addChild(parent);
    EXPECT_EQ(Actor::story, "+1 +4 +5 +2 -5 -2 +p ");
    EXPECT_EQ(order(parent), "14");
    Actor::story.clear();
    step();
    // Removed nodes live until the next step. 2 writes its "~" before its base class releases 5.
    EXPECT_EQ(Actor::story, "~3 ~2 ~5 ");

    Actor::story.clear();
    first->exited = [&] { parent->removeAllChildren(); };
    scene->removeAllChildren();
    EXPECT_EQ(Actor::story, "-1 -4 -p "); // all nodes were removed, but none is destroyed yet
    step();
    // Compares just the lengths, which leaves the order of destruction open.
    EXPECT_EQ(Actor::story.size(), strlen("-1 -4 -p ~1 ~4 ~p "));
}

TEST_F(Nodes, AViewThatAChildClosesOnEnteringIsOffStageWhole)
{
    struct View : Layer {
        void keyBackClicked() override { Actor::story += "back "; }
    };
    Ref<View> view = make<View>();
    view->setKeysEnabled(true);
    auto* first = Actor::create("1");
    first->entered = [&] { view->removeFromParent(); };
    view->addChild(first);
    view->addChild(Actor::create("2"));
    scene->addChild(view);
    // The view left the stage while its first child was entering. So 2 must not enter any more,
    // and the view must not receive the key, or "back " would be in the story.
    Keys::back();
    EXPECT_EQ(Actor::story, "+1 -1 ");
}

TEST_F(Nodes, MoveToAnotherParentWithoutCleanup)
{
    auto* left = add("l");
    auto* right = add("r");
    auto* child = Actor::create("c");
    left->addChild(child);
    child->runAction(Slide::create(1));
    // Half of the slide puts the child at 50. The quarter after the move must bring it to 75.
    step(0.5);
    right->addChild(child);
    EXPECT_EQ(left->getChildrenCount(), 0);
    EXPECT_EQ(child->getParent(), right);
    step(0.25); // the action continues without a break under the new parent
    EXPECT_EQ(child->getPositionX(), 75);
}

TEST_F(Nodes, CleanupEndsWhatFreezingKeeps)
{
    Ref<Node> parent(add("p"));
    Ref<Node> child(Actor::create("c"));
    parent->addChild(child);
    child->runAction(Slide::create(1));
    step(0.25);
    // Without cleanup, the child's slide is kept but stands still at 25 while its parent is off
    // the stage. The references above keep both nodes alive meanwhile.
    parent->removeFromParent(false);
    step(0.25);
    EXPECT_EQ(child->getPositionX(), 25);
    scene->addChild(parent);
    step(0.25);
    EXPECT_EQ(child->getPositionX(), 50);
    parent->removeFromParent();
    EXPECT_EQ(child->getRunningActionCount(), 0);
}

TEST_F(Nodes, RunActions)
{
    auto* node = add("n");
    auto* other = add("o");
    auto* slide = Slide::create(1);
    slide->setTag(3);
    EXPECT_EQ(node->runAction(slide), slide);
    auto* copy = other->runAction(slide); // the other node runs a copy, because an action belongs to only one node
    EXPECT_NE(copy, slide);
    EXPECT_EQ(other->getActionByTag(3), copy);
    // Pausing affects one node's actions. After 0.5 s, the original has moved to 50 and the copy
    // is still at 0; then the original is stopped, and the copy makes up its first half.
    other->pauseActions();
    step(0.5);
    EXPECT_EQ(node->getPositionX(), 50);
    EXPECT_EQ(other->getPositionX(), 0);
    other->resumeActions();
    node->stopActionByTag(3);
    step(0.5);
    EXPECT_EQ(node->getPositionX(), 50);
    EXPECT_EQ(other->getPositionX(), 50);
    step(0.5);
    EXPECT_EQ(other->getRunningActionCount(), 0);

    // If an action starts during a slow frame, the length of that frame doesn't count.
    node->setPositionX(0);
    // The queued function runs within the slow step of 20 s. The slide without duration ends at
    // once at 100, while the slide of one second must still be at its start, 10.
    runOnMain([&] { node->runAction(Slide::create(0)), other->runAction(Slide::create(1)); });
    other->setPositionX(10);
    step(20);
    EXPECT_EQ(node->getPositionX(), 100);
    EXPECT_EQ(other->getPositionX(), 10);
}

TEST_F(Nodes, KnowTheirPlace)
{
    auto* parent = add("p");
    auto* node = Actor::create("n");
    parent->addChild(node);
    parent->setPosition(100, 50);
    parent->setScale(2);
    node->setContentSize({ 10, 20 });
    node->setAnchorPoint({ 0.5f, 0.5f });
    node->setPosition(30, 40);
    auto near = [](Point a, Point b) { return a.distance(b) < 0.001f; };
    // The lower left corner is at (30 - 5, 40 - 10) = (25, 30) in the parent, which doubles it and
    // adds (100, 50). The anchor itself, at (30, 40), gives (160, 130).
    EXPECT_TRUE(near(node->toWorldSpace({ 0, 0 }), { 150, 110 }));
    EXPECT_TRUE(near(node->toWorldSpaceAR({ 0, 0 }), { 160, 130 }));
    node->setRotation(90); // a clockwise rotation moves the lower left corner up
    EXPECT_TRUE(near(node->toWorldSpace({ 0, 0 }), { 140, 140 }));
    EXPECT_TRUE(near(node->toNodeSpace({ 140, 140 }), { 0, 0 }));
    // Turned, the box is 20 wide and 10 high around (30, 40), so it begins at (30 - 10, 40 - 5).
    EXPECT_TRUE(near(node->getBoundingBox().origin, { 20, 35 }));
    node->setRotation(0);
    node->setIgnoreAnchor(true); // the position now refers to the lower left corner, but scaling still uses the anchor
    node->setScale(2);
    // The anchor is now at (30 + 5, 40 + 10) = (35, 50), and the doubled size reaches 10 to the
    // left of it and 20 below.
    EXPECT_TRUE(near(node->getBoundingBox().origin, { 25, 30 }));
    node->setScale(1);
    node->setSkew(45, 0);
    node->setAnchorPoint({ 0, 0 });
    EXPECT_TRUE(near(node->nodeToParent().apply(Point { 0, 20 }), { 50, 60 }));
}

TEST_F(Nodes, CascadeTheirLookOnRequest)
{
    auto* parent = add("p");
    parent->setOpacity(51);
    parent->setColor({ 255, 0, 51 });
    auto* child = Actor::create("c");
    parent->addChild(child);
    EXPECT_EQ(child->getDisplayedOpacity(), 255);
    parent->setCascadeOpacityEnabled(true);
    parent->setCascadeColorEnabled(true);
    child->setOpacity(100);
    // 100 * 51 / 255 = 20. Before the parent's flag was set, the child showed its own opacity.
    EXPECT_EQ(child->getDisplayedOpacity(), 20);
    EXPECT_EQ(child->getDisplayedColor(), (Color { 255, 0, 51 }));
    child->removeFromParent();
    EXPECT_EQ(child->getDisplayedOpacity(), 100);
}
