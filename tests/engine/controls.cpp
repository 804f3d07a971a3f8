/*
 * Sends touches to a button and a menu through Input and checks which events, callbacks and
 * highlights come out. The fixture puts a 100 x 40 button on a panel and collects the codes that
 * the button reports in `events`. Its helpers queue a touch and then run a frame, which delivers
 * it. Several tests depend on elapsed time, so the lengths of their steps and the taps between
 * them belong together. Cases of one test share the same button and panel, and therefore have to
 * undo what they changed.
 */
#include "tests/support/stage.h"

#include "engine/base/clock.h"
#include "engine/input/input.h"
#include "engine/ui/button.h"
#include "engine/ui/menu.h"
#include "engine/ui/tap.h"

using namespace engine;

namespace {
// kOn is the middle of the button, which reaches from (270, 460) to (370, 500). kOff lies well
// outside.
constexpr Point kOn { 320, 480 }, kOff { 10, 10 };

class ControlTest : public StageTest {
protected:
    ControlTest()
        : panel(Node::create())
        , button(Button::create())
    {
        button->setPreferredSize({ 100, 40 });
        button->setPosition(kOn);
        // In the tests below, 1 arrives when the finger goes down, 32 when it is lifted on the
        // button, and 64 when it is lifted elsewhere or the touch is cancelled.
        button->addTarget([this](Object*, int event) { events.push_back(event); }, 1 | 32 | 64);
        panel->addChild(button);
        scene->addChild(panel);
    }
    void press(int finger = 0)
    {
        input([=] { Input::press(kOn, finger); });
    }
    void move(Point place)
    {
        input([=] { Input::move(place); });
    }
    void release(Point place = kOn, int finger = 0)
    {
        input([=] { Input::release(place, finger); });
    }
    // Input only queues a touch, and the nodes get it in the next frame. Without step(), the
    // expectations after a call would still see the old state.
    void input(const std::function<void()>& action)
    {
        action();
        step();
    }

    // These references keep both nodes alive when a test takes the panel out of the scene.
    Ref<Node> panel;
    Ref<Button> button;
    std::vector<int> events;
};
}

TEST_F(ControlTest, AGestureGivesItsEvents)
{
    // A press that the system cancels or that an ancestor forbids ends with 64. If code changes
    // the button itself, or hides or removes its panel, the press ends silently: only the 1
    // remains, and the later release reports nothing.
    struct {
        const char* gesture;
        std::function<void()> act; // what happens between touching and releasing
        Point end;
        std::vector<int> events;
    } cases[] = {
        { "tap", [] {}, kOn, { 1, 32 } },
        { "slip off", [] {}, kOff, { 1, 64 } },
        { "off and back", [&] { move(kOff), move(kOn); }, kOn, { 1, 32 } },
        { "the system takes it away", [&] { input([] { Input::cancel(); }); }, kOn, { 1, 64 } },
        { "a second finger", [&] { press(1), release(kOff, 1); }, kOn, { 1, 32 } },
        { "highlight cleared by code", [&] { button->setHighlighted(false); }, kOn, { 1 } },
        { "hidden, and back", [&] { button->setVisible(false), button->setVisible(true); }, kOn, { 1 } },
        { "disabled", [&] { button->setEnabled(false); }, kOn, { 1 } },
        { "touch switched off", [&] { button->setTouchEnabled(false); }, kOn, { 1 } },
        { "a popup comes over its panel", [&] { panel->setAllowTouch(false); }, kOn, { 1, 64 } },
        { "its panel hidden", [&] { panel->setVisible(false); }, kOn, { 1 } },
        { "its panel removed", [&] { panel->removeFromParent(); }, kOn, { 1 } },
    };
    for (auto& [gesture, act, end, expected] : cases) {
        press();
        EXPECT_TRUE(button->isHighlighted()) << gesture;
        act();
        release(end);
        // The highlight must be gone whichever way the press ended, even where no second event was
        // reported.
        EXPECT_FALSE(button->isHighlighted()) << gesture;
        EXPECT_EQ(events, expected) << gesture;

        // Undo whatever a case may have done, so that the next one starts from the same state. The
        // panel lacks a parent only after the case that removes it.
        events.clear();
        button->setEnabled(true);
        button->setVisible(true);
        button->setTouchEnabled(true);
        panel->setVisible(true);
        panel->setAllowTouch(true);
        if (!panel->getParent())
            scene->addChild(panel);
    }
}

TEST_F(ControlTest, WhatMustNotHappenTwiceTakesAWholeTap)
{
    int paid = 0;
    // consumeTap() decides whether the event counts. The handler listens for releases outside too,
    // so a press that slips off also asks, and must get nothing.
    button->addTarget([&](Object*, int) { paid += consumeTap(); }, kTouchUpInside | kTouchUpOutside);
    auto tapAt = [&](Point place) { input([=] { Input::tap(place); }); };
    press(), release(kOff);
    press(), input([] { Input::cancel(); });
    EXPECT_EQ(paid, 0);

    tapAt(kOn);
    step(0.3);
    tapAt(kOn + Point { 20, 10 }); // ignored as the second tap of a double tap
    EXPECT_EQ(paid, 1);
    // The ignored tap doesn't start the wait anew. Only about 0.1 seconds pass after it, but about
    // 0.4 since the tap that counted, and that is enough.
    step(0.1);
    tapAt(kOn);
    EXPECT_EQ(paid, 2);

    button->setPosition(kOn + Point { 200, 0 }); // a tap elsewhere isn't a double tap, so it works at once
    tapAt(button->getPosition());
    EXPECT_EQ(paid, 3);
    Clock::step(-3600); // after the clock was set back, a tap works immediately
    tapAt(button->getPosition());
    EXPECT_EQ(paid, 4);
    step(0.4); // after this time, the next tap doesn't count as a double tap
}

TEST_F(ControlTest, WhatDoesSomethingElseNowTakesNoDoubleTap)
{
    auto* next = Button::create();
    next->setPreferredSize({ 100, 40 });
    // The second button covers y from 520 to 560, so it doesn't overlap the first one, which ends
    // at 500.
    next->setPosition(kOn + Point { 0, 60 });
    panel->addChild(next);
    int taps = 0, tapsOnNext = 0;
    button->addTarget([&](Object*, int) { ++taps, debounceTaps(*button); }, kTouchUpInside);
    next->addTarget([&](Object*, int) { ++tapsOnNext; }, kTouchUpInside);
    auto tap = [&](Button* which) { input([=] { Input::tap(which); }); };
    tap(button), step(0.2), tap(button);
    EXPECT_EQ(taps, 1);
    // The pause belongs to the button that was passed to debounceTaps(), so another button takes
    // two quick taps.
    tap(next), tap(next);
    EXPECT_EQ(tapsOnNext, 2);
    step(0.4), tap(button);
    EXPECT_EQ(taps, 2);
    // These taps come about 0.2, 0.4, 0.6 and 0.8 seconds after the accepted one. They are ignored
    // and prolong the pause, though 0.4 seconds without a tap were enough before. The tap after
    // about 1 second gets through.
    for (int more = 0; more < 4; ++more)
        step(0.2), tap(button);
    EXPECT_EQ(taps, 2) << "if the player taps on and on, the pause lasts longer";
    step(0.2), tap(button);
    EXPECT_EQ(taps, 3) << "but not forever";

    // Here the pause starts without a tap. After holdTaps(), the taps at about 0.1 and 0.8 seconds
    // are ignored, and the one at about 1.0 works.
    step(1), holdTaps(*button);
    step(0.1), tap(button), step(0.7), tap(button);
    EXPECT_EQ(taps, 3);
    step(0.2), tap(button);
    EXPECT_EQ(taps, 4);
}

TEST_F(ControlTest, AButtonThatAppearsUnderTheFingerTakesNoTapAtOnce)
{
    // Hides the button for a while, taps at `lastTap` before it returns, and tells whether a tap
    // works right after it is back. `wait` is the time between the earlier tap and the return.
    auto tapAfterHiding = [&](double seconds, Point lastTap, double wait = 0) {
        button->setVisible(false);
        step(seconds);
        input([=] { Input::tap(lastTap); });
        step(wait);
        button->setVisible(true);
        step();
        // Drop the events that the previous call's last tap may have left, or the result could be
        // true without a new one.
        events.clear();
        input([] { Input::tap(kOn); });
        return !events.empty();
    };
    step();
    // A tap is refused only when three things come together: a long absence, the same place and a
    // recent tap. Each of the calls below changes one of them.
    EXPECT_FALSE(tapAfterHiding(3, kOn));
    EXPECT_TRUE(tapAfterHiding(3, kOn + Point { 0, 100 })) << "the finger was elsewhere";
    EXPECT_TRUE(tapAfterHiding(1, kOn)) << "the player remembers the button";
    EXPECT_TRUE(tapAfterHiding(3, kOn, 1)) << "the player has waited for the button";
}

TEST_F(ControlTest, TakesNoTouchWhere)
{
    struct {
        const char* what;
        std::function<void(bool)> set;
    } cases[] = {
        { "an ancestor doesn't allow it", [&](bool on) { panel->setAllowTouch(!on); } },
        { "it's scaled to nothing", [&](bool on) { panel->setScale(on ? 0 : 1); } },
        { "it's disabled", [&](bool on) { button->setEnabled(!on); } },
        { "it's covered",
            [cover = Ref(Button::create()), this](bool on) {
                // The cover is a button too, and it's in front because it joins the scene after
                // the panel. The captured Ref keeps it alive while it has no parent.
                cover->setContentSize({ 2000, 2000 });
                on ? scene->addChild(cover) : cover->removeFromParent();
            } },
    };
    // Each condition is set and then lifted, and the second tap must work. This shows that the
    // condition itself stopped the first tap and leaves nothing behind.
    for (auto& [what, set] : cases) {
        set(true);
        input([&] { Input::tap(button); });
        EXPECT_EQ(events, std::vector<int> {}) << what;
        set(false);
        input([&] { Input::tap(button); });
        EXPECT_EQ(events, (std::vector { 1, 32 })) << what;
        events.clear();
    }
}

TEST_F(ControlTest, TouchAreaFollowsTheScaleAbove)
{
    panel->setScale(2);
    // The panel doubles (160, 240) to kOn and the button to 200 x 80. So the touch area ends 100
    // to the side and 40 above the middle: (99, 39) is inside, and (101, 0) is outside.
    button->setPosition(kOn / 2);
    input([] { Input::tap(kOn + Point { 99, 39 }); });
    EXPECT_EQ(events.size(), 2u);
    input([] { Input::tap(kOn + Point { 101, 0 }); });
    EXPECT_EQ(events.size(), 2u);
}

TEST_F(ControlTest, HighlightOfCodeStaysAndThatOfTheFingerIsGoneInTheHandler)
{
    // Starts as true, so the test also fails if the handler doesn't run.
    bool inHandler = true;
    button->addTarget([&](Object*, int) { inHandler = button->isHighlighted(); }, 32);
    input([&] { Input::tap(button); });
    EXPECT_FALSE(inHandler);
    button->addTarget([&](Object*, int) { button->setHighlighted(true); }, 32); // as tabs do in their handlers
    input([&] { Input::tap(button); });
    EXPECT_TRUE(button->isHighlighted());
    press();
    // cancelPress() takes away only the finger's highlight. The one that the handler set remains.
    button->cancelPress();
    EXPECT_TRUE(button->isHighlighted());
}

namespace {
// A dialog with a button that closes the dialog. The button's handler still uses the button after the dialog is closed.
class Dialog : public Layer {
public:
    static Dialog* create(int& closed) { return make<Dialog>(closed); }
    bool init(int& closed)
    {
        // Points at the test's own counter, which must outlive the dialog.
        m_closed = &closed;
        m_button = Button::create();
        m_button->setContentSize({ 100, 40 });
        m_button->setPosition(kOn);
        m_button->addTarget(Callback(this, &Dialog::onClose), 32);
        // Ignored, because the same target can be added only once.
        m_button->addTarget(Callback(this, &Dialog::onClose), 32);
        m_button->addTarget(Callback(this, &Dialog::onAfter), 32);
        addChild(m_button);
        return Layer::init();
    }

private:
    void onClose(Object* sender, int)
    {
        // The dialog leaves the scene first, yet the lines below still use its members and the
        // sender. Both objects must therefore stay alive until the handlers of this tap are done.
        removeFromParent();
        // Removes onClose(), which is running right now, and onAfter(), which is still to come.
        // The list of targets changes while the button is going through it.
        m_button->removeTargets(this);
        m_button->addTarget(Callback(this, &Dialog::onAfter), 32);
        m_button = nullptr;
        EXPECT_TRUE(as<Button>(sender)->getChildrenCount());
        ++*m_closed;
    }
    void onAfter(Object*, int) { *m_closed += 10; }

    Ref<Button> m_button;
    int* m_closed = nullptr;
};
}

TEST_F(ControlTest, AHandlerMayCloseItsOwnView)
{
    int closed = 0;
    scene->addChild(Dialog::create(closed));
    input([] { Input::tap(kOn); });
    // onClose() adds 1. It also removes onAfter() and registers it again, so the same tap calls onAfter(), which adds
    // 10.
    EXPECT_EQ(closed, 11);
    // The first tap gave the fixture's button no events, since the dialog was in front. So the
    // list holds one pair after two taps.
    input([] { Input::tap(kOn); });
    EXPECT_EQ(events, (std::vector { 1, 32 })); // the second tap reaches the button below the dialog
}

TEST_F(ControlTest, StatesWithoutALookUseTheNormalOne)
{
    button->setTitle("Buy");
    button->setTitle("Sold", kDisabled);
    button->setTitleColor({ 255, 0, 0 }, kHighlighted);
    button->setTitleFont("", 30, kHighlighted);
    button->getTitleLabel()->setStroke(2, { 0, 0, 0 });
    auto look = [&] {
        return std::pair(button->getTitleLabel()->getString(), button->getTitleLabel()->getFillColor());
    };
    press();
    // The highlighted state has no title of its own, so it shows the normal "Buy", but in its own
    // red.
    EXPECT_EQ(look(), std::pair(std::string("Buy"), (Color { 255, 0, 0 })));
    release();
    EXPECT_EQ(look(), std::pair(std::string("Buy"), Color()));
    button->setEnabled(false);
    EXPECT_EQ(look(), std::pair(std::string("Sold"), Color()));
    EXPECT_EQ(button->getTitleLabel()->getStrokeSize(), 2);
    // The 30 belongs to the highlighted state. The disabled state has no font of its own and uses
    // the normal size.
    EXPECT_EQ(button->getTitleLabel()->getFontSize(), 20);
    EXPECT_EQ(button->getContentSize(), (Size { 100, 40 })); // the title doesn't change the button's size
}

TEST_F(ControlTest, AMenuTakesOnlyTouchesOnItsItems)
{
    std::vector<std::string> chosen;
    auto item = [&](const char* name, float y) {
        auto* entry = TextMenuItem::create(name, "", 20, [&chosen](Object* sender) {
            // The item removes itself within its own callback, so the menu loses a child while it
            // handles the tap.
            chosen.push_back(as<TextMenuItem>(sender)->getLabel()->getString());
            as<Node>(sender)->removeFromParent();
        });
        entry->setContentSize({ 300, 60 }); // larger than its text
        entry->setPosition(320, y);
        return entry;
    };
    // Item "two" covers y from 670 to 730 and "three" from 690 to 750, so 715 hits both. The later
    // item is in front. Once it has removed itself, the second tap reaches "two".
    scene->addChild(Menu::create({ item("one", 800), item("two", 700), item("three", 720) }));
    input([&] { Input::tap(Point { 200, 715 }); }); // two items overlap here, and the front one gets the tap
    input([&] { Input::tap(Point { 200, 715 }); });
    EXPECT_EQ(chosen, (std::vector<std::string> { "three", "two" }));
    // The menu lets a tap that misses its items through to the button.
    input([&] { Input::tap(button); });
    EXPECT_EQ(events, (std::vector { 1, 32 }));
    input([] { Input::press({ 320, 800 }); });
    release(kOff);
    EXPECT_EQ(chosen.size(), 2u);
}
