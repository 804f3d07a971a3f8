/*
 * Runs actions on nodes of a test stage and moves the time by hand, so each result depends only on
 * the steps taken. A test builds an action, gives it to runAction and calls step with a length
 * and, if needed, a number of frames. Then it compares the node's properties, or the letters that
 * callbacks have added to a shared story. The order of those letters shows which callbacks ran,
 * how often and in what sequence. Tests with several rounds must clear the story and end the
 * running actions between them.
 */
#include "engine/action/actions.h"
#include "engine/base/log.h"
#include "engine/draw/progress_timer.h"
#include "tests/support/stage.h"

#include <cmath>

using namespace engine;

namespace {
class ActionTest : public StageTest {
protected:
    // add() runs while the members are still being initialized. It may use the scene of the base
    // class, but not story, which is constructed after node.
    ActionTest()
        : node(add())
    {
    }

    // The caller gets a plain pointer. The scene keeps the node alive, so the pointer is valid
    // until the node is removed from it.
    Node* add()
    {
        auto* added = Node::create();
        scene->addChild(added);
        return added;
    }

    // Returns an action without duration that adds its letter to the story. It refers to the
    // fixture, so it mustn't outlive the test.
    Call* say(char letter)
    {
        return Call::create([this, letter] { story += letter; });
    }

    Ref<Node> node;
    std::string story;
};

// Allows for the rounding of many added steps. Tests of values that must be hit exactly use
// EXPECT_EQ instead.
void expectNear(Point actual, Point expected)
{
    EXPECT_NEAR(actual.x, expected.x, 1e-3);
    EXPECT_NEAR(actual.y, expected.y, 1e-3);
}
}

TEST_F(ActionTest, ByActionsAddUp)
{
    node->setScale(2);
    node->setColor({ 100, 100, 100 });
    node->runAction(MoveBy::create(1, { 100, 0 }));
    node->runAction(EaseOut::create(MoveBy::create(0.7f, { 0, 60 }), 3));
    node->runAction(JumpBy::create(0.5f, { -10, 0 }, 40, 2));
    node->runAction(RotateBy::create(1, 90));
    node->runAction(RotateBy::create(0.3f, -30));
    node->runAction(ScaleBy::create(1, 3));
    node->runAction(ScaleBy::create(0.5f, 0.5f));
    node->runAction(TintBy::create(1, 50, -50, 0));
    node->runAction(TintBy::create(1, 50, 0, 7));
    // After these 0.5 s, the shorter actions on rotation, scale and jump are over, while the ones
    // that last a second are halfway.
    step(0.1, 5);
    node->setPositionY(node->getPositionY() + 1000); // other code may move the node while the action runs
    step(0.1, 5);
    // x is 100 from the move and -10 from the jump. y is 60 from the eased move and 1000 from the
    // line above, as the jump's height of 40 is gone again when it lands.
    expectNear(node->getPosition(), { 90, 1060 });
    EXPECT_NEAR(node->getRotation(), 60, 1e-3);
    // Factors multiply: 2 * 3 * 0.5 = 3. The rotation above is a sum: 90 - 30 = 60.
    EXPECT_NEAR(node->getScale(), 3, 1e-4);
    EXPECT_EQ(node->getColor(), (Color { 200, 50, 107 }));
    EXPECT_EQ(node->getRunningActionCount(), 0);
}

TEST_F(ActionTest, ToActionsEndExactly)
{
    // With such fractions, adding the difference to the start can miss the target by a rounding
    // error. The exact comparisons below only hold if the target itself is set at the end.
    node->setPosition(0.1f, 7.7f);
    node->setRotation(350);
    node->setOpacity(3);
    auto* all = Spawn::create(BounceOut::create(MoveTo::create(0.9f, { 33.3f, 1e-3f })),
        BackIn::create(ScaleTo::create(0.9f, 0.3f, 1.7f)), ExpOut::create(RotateTo::create(0.9f, 10.1f)),
        FadeTo::create(0.9f, 201), TintTo::create(0.9f, 1, 2, 3));
    node->runAction(all);
    step(0.45);
    EXPECT_GT(node->getRotation(), 350); // the rotation takes the shorter way round
    // 0.45 s and 14 frames of 1/30 s make about 0.917 s, a little more than the 0.9 s of the
    // actions.
    step(1 / 30.0, 14);
    EXPECT_EQ(node->getPosition(), (Point { 33.3f, 1e-3f }));
    EXPECT_EQ(node->getScaleX(), 0.3f);
    EXPECT_EQ(node->getScaleY(), 1.7f);
    // On its way the angle passes 360 and approaches 370.1, but at the end it must be the number
    // that was asked for.
    EXPECT_EQ(node->getRotation(), 10.1f);
    EXPECT_EQ(node->getOpacity(), 201);
    EXPECT_EQ(node->getColor(), (Color { 1, 2, 3 }));

    // The first point of the curve is its end, as the expected position below shows. The other two
    // only shape the way.
    std::vector<Ref<Action>> ways { JumpTo::create(0.7f, { 5.5f, 6.6f }, 30, 3),
        BezierTo::create(0.7f, { { 5.5f, 6.6f }, { 100, 0 }, { 0, 100 } }) };
    for (auto& way : ways) {
        node->setPosition(1.1f, 2.2f);
        node->runAction(way);
        step(0.1, 7);
        EXPECT_EQ(node->getPosition(), (Point { 5.5f, 6.6f }));
    }
}

TEST_F(ActionTest, TimeLeftOverGoesToTheNextStep)
{
    // The null pointer in the list is skipped and doesn't end it, since 'b' and 'c' are still
    // expected.
    node->runAction(Sequence::create(Delay::create(0.25f), say('a'), MoveBy::create(0.5f, { 100, 0 }), (Action*)nullptr,
        say('b'), Place::create({ 7, 7 }), say('c')));
    step(0.2);
    EXPECT_EQ(story, "");
    step(0.3);
    EXPECT_EQ(story, "a");
    // Of the 0.5 s that have passed, the delay took 0.25 s. The move got the other half, which is
    // half of its own duration: 50 of 100.
    expectNear(node->getPosition(), { 50, 0 });
    step(0.25);
    EXPECT_EQ(story, "abc");
    EXPECT_EQ(node->getPosition(), (Point { 7, 7 }));

    // A single long frame covers the whole sequence.
    story.clear();
    node->runAction(Sequence::create(Delay::create(0.3f), say('a'),
        Repeat::create(Sequence::create(Delay::create(0.1f), say('b')), 3),
        Spawn::create(say('c'), Sequence::create(Delay::create(1), say('d'))), say('e')));
    // The parts last 0.3 + 3 * 0.1 + 1 = 1.6 s. In one frame of 100 s, each callback must still
    // come once and in order, with 'e' after the longer branch of the group.
    step(100);
    EXPECT_EQ(story, "abbbcde");
}

// The times of callbacks are computed as fractions of the whole sequence. Rounding mustn't delay a callback to the next
// frame.
TEST_F(ActionTest, CallsComeInTheFrameInWhichTheirTimeEnds)
{
    for (int parts = 1; parts <= 12; ++parts) {
        story.clear();
        std::vector<Action*> steps;
        for (int i = 0; i < parts; ++i) {
            steps.push_back(Delay::create(0.1f));
            steps.push_back(say(char('a' + i)));
        }
        // This delay makes the fractions uneven. With three parts the whole lasts 0.67 s, so the
        // first call is due at 0.1 / 0.67, about 0.149 of it.
        steps.push_back(Delay::create(0.37f));
        node->runAction(Sequence::create(steps));
        for (int i = 1; i <= parts; ++i) {
            step(0.1);
            EXPECT_EQ(story.size(), size_t(i)) << parts;
        }
        // The last delay is still running here, and would otherwise go on into the next round.
        node->stopAllActions();
    }
}

TEST_F(ActionTest, WithoutDurationItActsAtOnce)
{
    node->runAction(Sequence::create(say('a'), MoveBy::create(0, { 5, 5 }), FadeOut::create(0), say('b')));
    // Repeating zero times must not call even once, so there is no 'x' in the story.
    node->runAction(Repeat::create(say('x'), 0));
    node->runAction(Repeat::create(say('y'), 3));
    // A frame without any time is enough for actions without duration.
    step(0);
    EXPECT_EQ(story, "abyyy");
    EXPECT_EQ(node->getPosition(), (Point { 5, 5 }));
    EXPECT_EQ(node->getOpacity(), 0);
    EXPECT_EQ(node->getRunningActionCount(), 0);
}

TEST_F(ActionTest, ACallMayStopItsOwnSequence)
{
    // Makes a callback that stops all actions of its node while one of them is still being run.
    // Whatever follows in the same group mustn't be called any more.
    auto stop = [&] {
        return Call::create([this](Node* target) {
            story += '!';
            target->stopAllActions();
        });
    };
    // The table holds functions rather than finished actions, so each action is made just before
    // it is run.
    struct {
        const char* name;
        std::function<Action*()> make;
    } cases[] = {
        { "sequence", [&] { return Sequence::create(say('a'), stop(), say('b')); } },
        { "nested", [&] { return Sequence::create(Sequence::create(say('a'), stop(), say('b')), say('c')); } },
        { "spawn", [&] { return Spawn::create(say('a'), stop(), say('b')); } },
        { "repeat", [&] { return Repeat::create(Sequence::create(say('a'), stop()), 5); } },
        { "for ever", [&] { return RepeatForever::create(Sequence::create(say('a'), stop(), say('b'))); } },
        { "eased", [&] { return EaseIn::create(Sequence::create(say('a'), stop(), say('b')), 2); } },
    };
    for (auto& [name, make] : cases) {
        story.clear();
        node->runAction(make());
        // Further frames show that nothing comes back, which matters most for the repeated cases.
        step(1, 3);
        EXPECT_EQ(story, "a!") << name;
        EXPECT_EQ(node->getRunningActionCount(), 0) << name;
    }
}

TEST_F(ActionTest, ACallMayStartItsOwnSequenceAgain)
{
    // The callback refers to this variable, which is only filled once the sequence exists. The Ref
    // also keeps the sequence alive when stopAction lets go of it in the middle of its own
    // callback.
    Ref<Action> sequence;
    sequence = Sequence::create(say('a'), Delay::create(1), Call::create([&] {
        if (story.size() < 3) {
            node->stopAction(sequence);
            node->runAction(sequence);
        }
    }),
        say('z'));
    node->runAction(sequence);
    step(1, 5);
    // With one and then two letters in the story, the callback starts the sequence again, and the
    // stopped run mustn't go on to 'z'. With three letters it does nothing, so 'z' follows once.
    EXPECT_EQ(story, "aaaz");
}

TEST_F(ActionTest, ANodeMayRemoveItselfOnTheWay)
{
    // A weak reference doesn't keep the node alive, so it tells whether removing the node from the
    // scene also destroyed it.
    WeakRef<Node> other = add();
    other->runAction(Sequence::create(Delay::create(0.1f), RemoveSelf::create(), say('a')));
    step(0.1);
    EXPECT_FALSE(other);
    EXPECT_EQ(story, "");
}

TEST_F(ActionTest, ForEverStartsOneRoundAFrame)
{
    // A round without duration uses up no time. Without the limit of one round a frame, the step
    // would never return.
    node->runAction(RepeatForever::create(say('a')));
    step(1, 3);
    EXPECT_EQ(story, "aaa");

    auto* turning = add();
    turning->runAction(RepeatForever::create(RotateBy::create(0.4f, 360)));
    // 4.1 s are 10.25 turns of 0.4 s, so a quarter turn is left: 90 degrees.
    step(0.1, 41);
    EXPECT_NEAR(std::remainder(turning->getRotation(), 360), 90, 0.1); // the rounding error doesn't grow with each turn
}

TEST_F(ActionTest, ReverseLeadsBack)
{
    node->setPosition(3, 4);
    node->setRotation(5);
    node->setOpacity(0);
    auto* there = Sequence::create(
        Spawn::create(MoveBy::create(0.3f, { 10, 20 }), RotateBy::create(0.2f, 70), FadeIn::create(0.1f)),
        ScaleBy::create(0.2f, 4, 2), EaseIn::create(JumpBy::create(0.2f, { 5, 5 }, 10, 1), 2),
        SkewBy::create(0.1f, 5, 6), TintBy::create(0.1f, -10, -20, -30));
    // The callback checks the turning point, where the node must be fully visible. After the way
    // back, the opacity has to be 0 again.
    node->runAction(
        Sequence::create(there, Call::create([&] { EXPECT_EQ(node->getOpacity(), 255); }), there->reverse()));
    // One way lasts 0.9 s, so 30 frames of 0.07 s, 2.1 s in all, cover the way there and back.
    // Their length doesn't divide the parts evenly, so frames cross from one part into the next.
    step(0.07, 30);
    expectNear(node->getPosition(), { 3, 4 });
    EXPECT_NEAR(node->getRotation(), 5, 1e-3);
    EXPECT_NEAR(node->getScaleX(), 1, 1e-4);
    EXPECT_NEAR(node->getSkewX(), 0, 1e-4);
    EXPECT_EQ(node->getOpacity(), 0);
    EXPECT_EQ(node->getColor(), Color());

    // Forwards, the rotation would fill the first 0.25 s of the second. Reversed, it must wait for
    // 0.75 s, so the angle is still 5 there and goes to 0 in the last quarter.
    node->runAction(Spawn::create(Delay::create(1), RotateBy::create(0.25f, 5))->reverse());
    step(0.75);
    EXPECT_NEAR(node->getRotation(), 5, 1e-3) << "what ended early begins late";
    step(0.25);
    EXPECT_NEAR(node->getRotation(), 0, 1e-3);

    clearRecentLog();
    // A move to a fixed point doesn't know where it came from. Its reverse is a MoveTo again, and
    // one line in the log tells of it.
    auto* copy = as<MoveTo>(MoveTo::create(1, { 9, 9 })->reverse());
    ASSERT_TRUE(copy);
    EXPECT_EQ(recentLog().size(), 1u);
}

TEST_F(ActionTest, EasingChangesThePace)
{
    // Returns x after half of the action's second. The other half is run as well, because each
    // easing must end exactly at 100 and the next action needs a node without running actions.
    auto halfway = [&](Action* action) {
        node->setPosition(0, 0);
        node->runAction(action);
        step(0.5);
        float x = node->getPositionX();
        step(0.5);
        EXPECT_EQ(node->getPositionX(), 100);
        return x;
    };
    auto move = [] { return MoveBy::create(1, { 100, 0 }); };
    // The values follow from the curves at 0.5: EaseIn with 3 gives 0.5^3 = 0.125, EaseOut with 2
    // gives 0.5^(1/2) = 0.7071. Reversing EaseIn mirrors the curve: 1 - 0.125 = 0.875. In a group,
    // the time of the whole sequence is eased, so it is at 12.5 like a single move.
    struct {
        const char* name;
        Ref<Action> action;
        float half;
    } cases[] = {
        { "EaseIn", EaseIn::create(move(), 3), 12.5f },
        { "EaseOut", EaseOut::create(move(), 2), 70.7107f },
        { "ExpIn", ExpIn::create(move()), 3.125f },
        { "ExpOut", ExpOut::create(move()), 96.875f },
        { "BackIn", BackIn::create(move()), -8.76975f },
        { "BounceIn", BounceIn::create(move()), 23.4375f },
        { "BounceOut", BounceOut::create(move()), 76.5625f },
        { "reversed EaseIn", EaseIn::create(MoveBy::create(1, { -100, 0 }), 3)->reverse(), 87.5f },
        { "EaseIn of a group",
            EaseIn::create(Sequence::create(MoveBy::create(0.5f, { 50, 0 }), MoveBy::create(0.5f, { 50, 0 })), 3),
            12.5f },
    };
    for (auto& [name, action, half] : cases)
        EXPECT_NEAR(halfway(action), half, 1e-3) << name;
}

// An easing can run backwards for a while. Even then, a callback must be called only once, and not before its time.
TEST_F(ActionTest, EasedGroupsCallOnce)
{
    // Both groups last 0.7 s. BounceOut already touches the end of its range at 1 / 2.75 of the
    // time and then falls back, while BackIn starts below zero. Neither may trigger the callback
    // early.
    std::vector<Ref<Action>> groups { BounceOut::create(Sequence::create(MoveTo::create(0.7f, { 100, 0 }), say('a'))),
        BackIn::create(Sequence::create(MoveTo::create(0.5f, { 50, 0 }),
            Spawn::create(MoveTo::create(0.2f, { 100, 0 }), Delay::create(0.1f)), say('a'))) };
    for (auto& eased : groups) {
        story.clear();
        node->runAction(eased);
        // After 0.69 s the callback must still be waiting. The two frames that follow pass 0.7 s
        // with some room for rounding.
        step(0.01, 69);
        EXPECT_EQ(story, "");
        step(0.01, 2);
        EXPECT_EQ(story, "a");
        EXPECT_EQ(node->getPosition(), (Point { 100, 0 }));
    }

    // This easing first runs backwards. Even so, a callback at the very start must be called.
    story.clear();
    node->runAction(BackIn::create(Sequence::create(say('a'), Spawn::create(say('b'), Delay::create(1)))));
    step(0.1, 12);
    EXPECT_EQ(story, "ab");
}

TEST_F(ActionTest, AnActionBelongsToOneNode)
{
    auto* other = add();
    auto* move = MoveBy::create(1, { 10, 0 });
    node->runAction(move);
    // runAction returns the action that is really run. As this one already belongs to a node, the
    // other node gets a copy.
    EXPECT_NE(other->runAction(move), move);
    step(1);
    EXPECT_EQ(node->getPositionX(), 10);
    EXPECT_EQ(other->getPositionX(), 10);

    // Several actions can share one action, and run it at different times.
    auto* shared = MoveBy::create(1, { 0, 10 });
    auto* third = add();
    node->runAction(Sequence::create(Delay::create(0.5f), shared, Spawn::create(shared, shared)));
    other->runAction(EaseIn::create(shared, 2));
    other->runAction(shared);
    third->runAction(RepeatForever::create(shared));
    step(0.25, 12);
    // The node moves by 10 in the sequence and by 20 in the group that holds the shared action
    // twice. The other node gets 10 from each of its two actions, and the third makes three rounds
    // in the 3 s.
    expectNear(node->getPosition(), { 10, 30 });
    expectNear(other->getPosition(), { 10, 20 });
    expectNear(third->getPosition(), { 0, 30 });
}

TEST_F(ActionTest, ABlinkEndsAsItBegan)
{
    node->runAction(Blink::create(1, 4));
    step(0.05);
    EXPECT_FALSE(node->isVisible());
    // The blink is stopped while the node is hidden, and must give back the visibility it found.
    node->stopAllActions();
    EXPECT_TRUE(node->isVisible());
}
