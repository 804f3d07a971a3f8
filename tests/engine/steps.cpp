/*
 * Tests scripts of steps that operate the program like a user. Steps are separated by semicolons,
 * and play() carries them out in order until they are done or one fails, which failure() then
 * describes. The fixture's buttons add their names to taps when a touch ends inside them, so this
 * string shows which taps arrived.
 */
#include "engine/app/steps.h"
#include "engine/ui/button.h"
#include "tests/support/stage.h"

using namespace engine;

namespace {

class StepsTest : public StageTest {
protected:
    Button* addButton(const std::string& name, float x)
    {
        auto* button = Button::create();
        button->setName(name);
        button->setPreferredSize({ 100, 50 });
        button->setPosition(x, 500);
        button->addTarget(Callback([this, name](Object*, int) { taps += name; }), kTouchUpInside);
        scene->addChild(button);
        return button;
    }

    std::string taps;
};

}

TEST_F(StepsTest, TapsOnlyWhatAFingerCouldTap)
{
    addButton("a", 100);
    addButton("b", 300)->setEnabled(false);
    auto* cover = addButton("cover", 500);
    addButton("c", 500);
    scene->addChild(cover); // in front
    int frames = 0;
    Steps::define("free b", [&](auto&) {
        as<Button>(findMember("b"))->setEnabled(true);
        return Steps::State::Done;
    });
    // Playing makes the script call the step again, so the cover stays for four calls and goes on
    // the fifth.
    Steps::define("free c", [&](auto&) {
        if (++frames < 5)
            return Steps::State::Playing;
        findMember("cover")->removeFromParent();
        return Steps::State::Done;
    });
    // The second tap hits "a" by its position, hence "aa". The empty step in ";;" is skipped.
    EXPECT_TRUE(Steps("tap a ; tap 100,500; free b; tap b;; free c; tap c").play());
    EXPECT_EQ(taps, "aabc");
    EXPECT_EQ(frames, 5);
}

TEST_F(StepsTest, TapOnceWhateverTheTouchDownDoes)
{
    // Each handler takes away something that the tap still needs after the touch has begun. The
    // tap must neither fail nor start a second touch.
    const std::function<void(Button*)> handlers[] = { [](Button* button) { button->removeFromParent(); },
        [](Button* button) { button->setVisible(false); }, [](Button* button) { button->setHighlighted(false); },
        [](Button* button) { button->removeAllTargets(); } };
    for (auto& handler : handlers) {
        // Some handlers leave the button in the scene, and the next round needs a single "a".
        newScene();
        int calls = 0;
        addButton("a", 100)->addTarget([&](Object* sender, int) { ++calls, handler(as<Button>(sender)); }, kTouchDown);
        EXPECT_TRUE(Steps("tap a").play()) << &handler - handlers;
        EXPECT_EQ(calls, 1) << &handler - handlers;
    }
}

TEST_F(StepsTest, SayWhatCantBeDone)
{
    addButton("covered", 100);
    addButton("lid", 100);
    addButton("away", -100);
    addButton("exit", 300)->addTarget([](Object*, int) { Director::get().end(); }, kTouchDown);
    // "lid" lies on "covered", and "away" is outside the stage. The wait of 61 s succeeds, so the
    // 60 s apply to a step that can't be done and not to the whole script.
    for (auto [text, failure] : {
             std::pair { "tap covered", "\"tap covered\" couldn't be done within 60 s" },
             { "tap away", "\"tap away\" couldn't be done within 60 s" },
             { "type for nobody", "\"type for nobody\" couldn't be done within 60 s" },
             { "tap exit; wait 1; back; quit", "The program ended before \"back\"" },
             { "wait 61; until member later", "\"until member later\" couldn't be done within 60 s" },
             { "shot /no/such/folder/a.png", "\"shot /no/such/folder/a.png\" failed" },
             { "tap lid; dance", "There is no step \"dance\"" },
         }) {
        Steps steps(text);
        EXPECT_FALSE(steps.play());
        EXPECT_EQ(steps.failure(), failure);
    }
    EXPECT_EQ(taps, "exit") << "nothing is played when a step is unknown";
}
