/*
 * Plays short scripts of steps against small scenes and compares two things: the message that play
 * returns, which is empty on success, and the string `taps`, to which the buttons and rows append
 * as they are touched. The fixture's helpers fill the scene, and `after` changes it while a script
 * is running, so that waiting can be tested. Since `taps` grows in the order of the touches, one
 * comparison covers which things were hit, how often and in what order.
 */
#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "engine/base/log.h"
#include "engine/draw/nine_slice.h"
#include "engine/text/bitmap_label.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "Extensions/ListSpec.h"
#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQText.h"
#include "Framework/ZQView.h"
#include "tests/support/stage.h"
#include "walk/visible_nodes.h"
#include "walk/walk.h"

#include <array>

using namespace engine;

namespace {

Button* makeButton(const std::string& name, Point place)
{
    auto* button = Button::create();
    button->setName(name);
    button->setPreferredSize({ 100, 50 });
    button->setPosition(place);
    return button;
}

// A list row with a label and a button. The button's name is what steps such as `tap list[30].btn`
// look up, while the label has no name and is found by its text.
struct PetRow : TableCell {
    static PetRow* create() { return make<PetRow>(); }
    bool init() override
    {
        name->setPosition(100, 50);
        addChild(name);
        addChild(button);
        return true;
    }
    Ref<Label> name = Label::create("", "", 20);
    Ref<Button> button = makeButton("btn", { 300, 50 });
};

// Blocks all touches. A walk can find that out only by touching.
struct Veil : Layer {
    bool ccTouchBegan(Touch*) override { return true; }
};

// A screen for these tests, because walks find texts only on the game's screens.
struct BareScreen : ZQView {
    // Calls the Layer's onEnter directly and so skips whatever ZQView does on entering.
    void onEnter() override { Layer::onEnter(); }
};

// Holds one Walk for the whole test, so a finger that one play leaves down is still down in the
// next.
class StepsTest : public StageTest {
protected:
    Button* addButton(const std::string& name, float x)
    {
        auto* button = makeButton(name, { x, 500 });
        // Logs when the finger lifts inside the button, so a press that ends elsewhere leaves no
        // name in `taps`.
        button->addTarget([this, name](Object*, int) { taps += name; }, kTouchUpInside);
        scene->addChild(button);
        return button;
    }
    Label* addLabel(const std::string& name, const std::string& text, Point place)
    {
        auto* label = Label::create(text, "", 20);
        label->setName(name);
        label->setPosition(place);
        scene->addChild(label);
        return label;
    }
    // Rows are 100 high in a window of 300, so about three are in view at a time and the others
    // must be scrolled to.
    TableView* addPets(int count)
    {
        auto* list = TableView::create(nullptr, { 400, 300 });
        list->setName("list");
        scene->addChild(list);
        auto fill = [this](PetRow& row, int i) {
            row.name->setString(format("Pet %d", i));
            // A row can be filled again for another index. Without this it would keep the old
            // target too, and one tap would log both numbers.
            row.button->removeAllTargets();
            row.button->addTarget([this, i](Object*, int) { taps += format("btn%d ", i); }, kTouchUpInside);
        };
        showList(list,
            ListSpec<PetRow> { .cellSize = { 400, 100 },
                .count = [=] { return count; },
                .fill = fill,
                .touched = [this](PetRow&, int i) { taps += format("row%d ", i); } });
        return list;
    }
    // Runs the action once, after the given delay; the two zeros are the interval and the number
    // of repeats.
    void after(float seconds, std::function<void()> action)
    {
        scene->scheduleCallback([action](float) { action(); }, 0, 0, seconds);
    }

    walk::Walk walk;
    std::string taps;
};

}

TEST_F(StepsTest, ATapWaitsUntilAFingerCould)
{
    addButton("a", 100);
    auto* off = addButton("b", 300);
    off->setEnabled(false);
    auto* panel = Node::create(); // holds a button and, in front of it, a caption that isn't part of the button
    panel->addChild(off);
    panel->addChild(addLabel("", "Buy; now", { 300, 500 }));
    scene->addChild(panel);
    addButton("c", 500);
    auto* cover = addButton("cover", 500);
    after(2, [=] { off->setEnabled(true); });
    after(4, [=] { cover->removeFromParent(); });
    // Semicolons and line ends separate steps, except inside quotes; empty steps are skipped, and
    // '#' hides the rest of its line. The taps give a, a by its position, b through its caption,
    // c, then aa and bb. The taps on b and c have to wait for the two changes above.
    EXPECT_EQ(walk.play("tap a ; tap 100,500 # tap a\n tap \"Buy;*\";; tap c; doubletap a; repeat 2 tap b"), "");
    EXPECT_EQ(taps, "aabcaabb");
}

// Each handler upsets the button while the finger is still down. The walk must neither fail nor
// try again because of that, so the touch-down is counted exactly once.
TEST_F(StepsTest, ATapComesOnceWhateverTheTouchDownDoes)
{
    const std::function<void(Button*)> handlers[] = { [](Button* button) { button->removeFromParent(); },
        [](Button* button) { button->setVisible(false); }, [](Button* button) { button->setHighlighted(false); },
        [](Button* button) { button->removeAllTargets(); } };
    for (auto& handler : handlers) {
        newScene();
        int calls = 0;
        addButton("a", 100)->addTarget([&](Object* sender, int) { ++calls, handler(as<Button>(sender)); }, kTouchDown);
        // The pointer difference is the index of the handler, which tells the cases apart in a
        // failure.
        EXPECT_EQ(walk.play("tap a"), "") << &handler - handlers;
        EXPECT_EQ(calls, 1) << &handler - handlers;
    }
}

TEST_F(StepsTest, ListsScrollToTheRowsThatAreNamed)
{
    auto* list = addPets(40);
    // Pet 30 isn't in view at first, so waiting for its text must fail until a tap on its row has
    // scrolled there. Index -1 means the last row, 39 of 0 to 39, and a quoted index picks the row
    // by its text. Tapping the text "Pet 5" lands on the row that holds it.
    EXPECT_EQ(walk.play("not until text Pet 30; tap list[30].btn; until text Pet 30; tap list[-1]; tap list[0].btn;"
                        "tap list[\"Pet 17\"].btn; expect list[5] Pet 5; tap \"Pet 5\""),
        "");
    EXPECT_EQ(taps, "btn30 row39 btn0 btn17 row5 ");

    auto before = list->getContentOffset().y;
    EXPECT_EQ(walk.play("drag list by 0,100; wait 1"), "");
    EXPECT_NEAR(list->getContentOffset().y, before + 100, 20) << "without a flick";
    // The log above is 28 characters long, so the same length means that the drag didn't count as
    // a tap on a row.
    EXPECT_EQ(taps.size(), 28u);
}

TEST_F(StepsTest, AFingerStaysAndMoves)
{
    auto* button = addButton("a", 100);
    addButton("b", 300);
    button->addTarget([this](Object*, int) { taps += "outside"; }, kTouchUpOutside);
    EXPECT_EQ(walk.play("hold a; wait 1"), "");
    EXPECT_TRUE(button->isPressed());
    // The release completes the first hold and logs "a". A hold with a number lifts the finger by
    // itself, which logs "b". The drag presses a but lifts over b, so only a's "outside" is added.
    EXPECT_EQ(walk.play("release; hold b 2; drag a to b"), "");
    EXPECT_EQ(taps, "aboutside");
}

TEST_F(StepsTest, TextsAreReadAsAPlayerReadsThem)
{
    // The sentence is split over three parts with a colour and an extra tag. The steps below
    // expect it as one running text without the markup, and "found three" spans two parts.
    auto* rich =
        ZQText::Create("<S>You have found </S><S><C>0xff0000</C>three red foxes<A>x</A></S><S>.</S>", 200, 24, 0);
    rich->setName("news");
    rich->setPosition(100, 800);
    scene->addChild(rich);
    auto* gold = addLabel("gold", "1500", { 100, 100 });
    addLabel("update", StringManager::Format(kTextPatchReady, 4), { 300, 300 });
    addLabel("", "faded", { 100, 200 })->setOpacity(0);
    // Gold turns to 5 only after 20 s, so `not expect gold 5` passes first and `within 30` leaves
    // enough time for the change. Hiding the label later counts as gone.
    after(20, [=] { gold->setString("5"); });
    after(30, [=] { gold->setVisible(false); });
    EXPECT_EQ(
        walk.play("expect news You have found three red foxes.; until text found three; expect update $PatchReady\n"
                  "not until text faded; not expect gold 5; within 30 expect gold 5; until gone gold"),
        "");
}

TEST_F(StepsTest, AFailureSaysWhatWasInTheWay)
{
    addButton("covered", 100);
    // Added later at the same place, so it lies in front of "covered" and takes its touches.
    addButton("lid", 100);
    addButton("away", -100);
    addButton("hidden", 200)->setVisible(false);
    addButton("off", 400)->setEnabled(false);
    addButton("exit", 300)->addTarget([](Object*, int) { Director::get().end(); }, kTouchDown);
    addLabel("gold", "1500", { 100, 900 });
    addPets(2);
    // `within 1` cuts the wait to one second, and the message repeats the step as written,
    // followed by the reason.
    for (auto [steps, failure] : {
             std::pair { "tap covered", "covered is covered by lid" },
             { "tap away", "away is out of sight" },
             { "tap hidden", "hidden is hidden" },
             { "tap off", "off is disabled" },
             { "tap gold", "gold is not touchable" },
             { "tap list[2].btn", "there is no list[2] among 2 rows" },
             { "tap list[1].bnt", "there is no list[1].bnt" },
             { "tap \"Sell\"", "no text reads \"Sell\"" },
             { "expect gold 5", "gold reads \"1500\", not \"5\"" },
             { "until gone gold", "gold is still there" },
             { "type for nobody", "no text field is in use" },
             { "repeat back until text never", "the goal hasn't been reached" },
         })
        EXPECT_EQ(walk.play(format("within 1 %s", steps)), format("within 1 %s: after 1 s, %s", steps, failure));
    for (auto [steps, failure] : {
             std::pair { "until member later", "a:1: until member later: after 60 s, there is no later" },
             { "not until member lid", "a:1: not until member lid: it could be done, but shouldn't be possible" },
             { "tap exit; wait 1\nback; quit", "a:2: back: the game has already ended" },
             { "tap lid\n\ndance", "a:3: dance: unknown step; ./run --help lists all" },
             { "tap lid; wait long", "a:1: wait long: long should be a number" },
             { "open Nowhere", "a:1: open Nowhere: Nowhere should be a screen's name in ViewIds.h" },
             { "tap $Nobody", "a:1: tap $Nobody: Nobody should be a text's name in bundle/texts.txt" },
             { "tap lid now", "a:1: tap lid now: unexpected \"now\"; usage: tap THING" },
         })
        EXPECT_EQ(walk.play(steps, "a"), failure);
    // Several scripts above begin with a valid `tap lid`, yet "lid" isn't in the log: a script is
    // checked to its end before its first step is played.
    EXPECT_EQ(taps, "exit") << "nothing is played when a step is misspelt";

    auto stage = walk::describeStage();
    for (auto* line : { "  off: button at 400,500, disabled\n", "  gold: \"1500\"\n", "    [1]\n      \"Pet 1\"\n" })
        EXPECT_NE(stage.find(line), stage.npos) << line << stage;
    EXPECT_EQ(stage.find("hidden"), stage.npos);

    auto* veil = make<Veil>();
    veil->setTouchEnabled(true);
    scene->addChild(veil);
    EXPECT_EQ(walk.play("within 1 tap lid"), "within 1 tap lid: after 1 s, lid is covered by the Veil");
}

TEST_F(StepsTest, AFlawFailsTheWalkWithFileAndName)
{
    const std::string file = "publish/Common/UI/btn_02.ccbi";
    // Neither node is added to the scene, so these references keep them alive until the delayed
    // actions use them.
    Ref<ZQCCBNode> card = ZQCCBNode::create(file);
    Ref<ZQCCBNode> icon = ZQCCBNode::create("publish/Common/UI/tips_android.ccbi");
    const std::pair<std::function<void()>, std::string> cases[] = {
        { [&] { card->setChildVisible("compareBnt", true); }, file + " has no member \"compareBnt\"" },
        { [&] { card->setLableTTF("compareBtn", ""); },
            file + ": member \"compareBtn\" is a ZQControlButton, not a Label" },
        { [&] { card->runAnimationByName("dance"); }, file + " has no timeline \"dance\"" },
        { [&] { icon->setSprite("tips_android_boy_icon", "fox.png"); },
            icon->getFilePath() + ", tips_android_boy_icon: Picture fox.png is missing" },
        { [] { StringManager::GetString(30000); }, "texts.txt has no text 30000" },
    };
    for (auto& [action, flaw] : cases) {
        // The delay makes the flaw appear while the walk is playing. The step itself would
        // succeed, as there is no member x, so the failure can come only from the flaw.
        after(0.1f, action);
        EXPECT_EQ(walk.play("not until member x"), "not until member x: flaws were reported:\n  Flaw: " + flaw);
    }
    // Asking for the same misspelt name as optional gives null and reports nothing.
    EXPECT_FALSE(card->optionalMember("compareBnt"));
}

TEST_F(StepsTest, AShotMindsTextsThatRunOver)
{
    auto* layer = Layer::create();
    layer->addChild(make<BareScreen>());
    scene->addChild(layer);
    auto* panel = NineSlice::create();
    panel->setPreferredSize({ 300, 200 });
    panel->setPosition(200, 500);
    scene->addChild(panel);
    addLabel("value", "3000", { 250, 550 });
    auto* key = addLabel("key", "", { 60, 550 });
    // Anchored at its left edge, the key grows to the right, towards the value, as its text gets
    // longer.
    key->setAnchorPoint({ 0, 0.5f });
    auto* rule = addLabel("rule", "", { 200, 490 });
    rule->setAnchorPoint({ 0.5f, 1 });
    // A height of 0 lets the text wrap at 200 and grow downwards from its top edge, so the doubled
    // tale runs out of the panel. The fixed height of 30 further down cuts the text off instead.
    rule->setDimensions({ 200, 0 });
    const std::string tale = "Whoever wins here by night has earned his soup.", tales = tale + ' ' + tale;
    const std::array<std::string, 3> cases[] = {
        { "Enemy power", tale, "" },
        { "Enemy power by night", tale, "key \"Enemy power by night\" overlaps value \"3000\"" },
        { "Enemy power", tales, "rule \"" + tales + "\" overflows the NineSlice" },
    };
    for (auto& [name, words, flaw] : cases) {
        key->setString(name);
        rule->setString(words);
        EXPECT_EQ(walk.play("shot a.png"), flaw.empty() ? "" : "shot a.png: flaws were reported:\n  Flaw: " + flaw);
    }
    rule->setString(tale);
    rule->setDimensions({ 200, 30 });
    EXPECT_EQ(walk.play("shot a.png"), "shot a.png: flaws were reported:\n  Flaw: rule \"" + tale + "\" is cut off");
    // Moves the rule down by one in each frame. A text in motion isn't reported, though this one
    // is still cut off, and it keeps moving so that the last shot reports the caption alone.
    scene->scheduleCallback([=](float) { rule->setPositionY(rule->getPositionY() - 1); }, 0, kForever, 0);
    EXPECT_EQ(walk.play("shot a.png"), "") << "it only flies by";

    auto* caption = BitmapLabel::create("Fight", "publish/font/card_name2.fnt");
    caption->setPosition(200, 800);
    caption->setScale(0.6f); // the game also shrinks captions that are too long
    scene->addChild(caption);
    // The size is measured after scaling: 0.6 times the font's 26 gives 15.6.
    EXPECT_EQ(walk.play("shot a.png"),
        "shot a.png: flaws were reported:\n  Flaw: the BitmapLabel \"Fight\" is too small: 15.6 points");
}

TEST_F(StepsTest, TheMonkeyRepeatsItselfAndNoticesADeadScreen)
{
    // Builds the same scene and empties the log each time, so that only the seed can make two runs
    // differ.
    auto playWith = [&](int seed) {
        newScene();
        addButton("a", 100);
        addButton("b", 300);
        taps.clear();
        EXPECT_EQ(walk.play(format("monkey %d 40", seed)), "");
        return taps;
    };
    auto first = playWith(1);
    EXPECT_GT(first.size(), 20u);
    EXPECT_EQ(playWith(1), first);
    EXPECT_NE(playWith(2), first);
    // These buttons only write to `taps` and change nothing on the screen for long. Forty actions
    // end before that is noticed, a thousand don't.
    EXPECT_TRUE(walk.play("monkey 1 1000").starts_with("monkey 1 1000: the screen hasn't responded for two minutes\n"));
}
