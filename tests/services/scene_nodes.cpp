/*
 * Checks the nodes that are built from scene files, with their members, handlers and timelines,
 * and also lists, sprite sheets and delayed sounds. The tests of scene files load kPanel, which
 * the fixture stores as publish/panel.ccbi, and put it on the stage. Time passes only with step(),
 * which also lets go of nodes that nobody holds. Flaws that a test causes on purpose are announced
 * with expectFlaw.
 */
#include "Base/AudioManager.h"
#include "Battle/render/CardCCBNode.h"
#include "engine/action/actions.h"
#include "engine/draw/frame.h"
#include "engine/input/input.h"
#include "Extensions/ZQControlButton.h"
#include "Extensions/ZQGraySprite.h"
#include "Extensions/ZQPlistManager.h"
#include "Extensions/ZQSoundNode.h"
#include "Framework/SceneOwner.h"
#include "GameUI/common/Placeholders.h"
#include "tests/support/stage.h"
#include "tests/support/test_folder.h"
#include "tests/support/void_audio.h"

using namespace engine;

namespace {

// The tests rely on its peculiarities: two labels share a name, the lamp is both red and grey, and
// there are two timelines of one second each.
constexpr const char* kPanel = R"({ "root": { "class": "Layer", "contentSize": [200, 100], "children": [
    { "class": "Label", "name": "title", "string": "first" },
    { "class": "Label", "name": "title", "string": "second" },
    { "class": "Button", "name": "ok", "position": [100, 50], "preferedSize": [100, 50] },
    { "class": "Sprite", "name": "picture", "displayFrame": "gallery/gallery.plist#star.png" },
    { "class": "ZQGraySprite", "name": "lamp", "position": [20, 20], "displayFrame": "gallery/gallery.plist#medal_2.png",
      "color": [255, 0, 0], "gray": true },
    { "class": "Particles", "name": "particle01" } ] },
    "timelines": { "Default Timeline": { "length": 1 }, "other": { "length": 1 } } })";

class SceneNodesTest : public StageTest {
protected:
    SceneNodesTest() { m_folder.put("publish/panel.ccbi", kPanel); }

private:
    TestFolder m_folder;
};

class Panel : public SceneOwner<Layer> {
public:
    static Panel* create() { return make<Panel>(); }
    bool init() override
    {
        loadScene("publish/panel.ccbi");
        // `ok` is bound twice, for the release, which is the default event, and for the touch.
        // `missing` has no node, which must be logged but not disturb the other bindings.
        bind({ { "ok", &Panel::onOk }, { "ok", &Panel::onDown, kTouchDown }, { "missing", &Panel::onOk } });
        return true;
    }
    void onOk() { heard += "up "; }
    void onDown(Object* sender, int event) { heard += scene()->checkSender("ok", sender) ? "down " : "? "; }

    std::string heard;
};

}

// Screens keep pointers to nodes that they have added to a file's placeholders. If a downloaded file lacks a
// placeholder, the node must still exist.
TEST_F(SceneNodesTest, WhatAFileHasNoPlaceForLivesAsLongAsTheFile)
{
    expectFlaw("panel.ccbi has no member \"nowhere\"");
    Ref<ZQCCBNode> file = ZQCCBNode::create("publish/panel.ccbi");
    // Nobody but the file can hold this node. The weak reference shows whether it outlives the
    // next step.
    WeakRef<Node> thing = fillPlaceholder(*file, "nowhere", Node::create());
    step();
    EXPECT_TRUE(thing);
    auto& held = fileInPlaceholder(*file, "nowhere", "publish/panel.ccbi");
    step();
    EXPECT_EQ(&held, &fileInPlaceholder(*file, "nowhere", "publish/panel.ccbi")) << "others keep a reference to it";

    bool hasEnded = false;
    // `held` has no place in the tree, yet its actions must run once the file is on the stage.
    held.runAction(Sequence::create(Delay::create(0.1f), Call::create([&] { hasEnded = true; })));
    scene->addChild(file);
    step(0.1, 3);
    EXPECT_TRUE(hasEnded) << "somebody may wait for it";
    file->removeFromParent();
    // The scene let go of the file one line above, so this was the last reference, and the
    // homeless nodes must go with it.
    file.reset();
    step();
    EXPECT_FALSE(thing);
}

TEST_F(SceneNodesTest, HandlersHangOnTheButtonsWhileTheScreenIsOnStage)
{
    expectFlaw("panel.ccbi has no member \"missing\"");
    auto* screen = Panel::create();
    // Without this, the screen would be freed when it leaves the stage for the first time.
    Ref<Node> keep(screen);
    auto* ok = screen->scene()->member<Control>("ok");
    ok->sendEvents(kTouchUpInside);
    EXPECT_EQ(screen->heard, "") << "not on stage yet";
    // The second round shows that the handlers return with the screen and aren't attached twice,
    // as the text would otherwise have more than two pairs.
    for (int i = 0; i < 2; ++i) {
        scene->addChild(screen);
        step();
        Input::tap(ok);
        step();
        screen->removeFromParent();
    }
    ok->sendEvents(kTouchUpInside);
    EXPECT_EQ(screen->heard, "down up down up ");
    EXPECT_TRUE(as<ZQControlButton>(ok)) << "every button of a scene file clicks";
}

TEST_F(SceneNodesTest, MembersAreFoundByNameAndKind)
{
    expectFlaw("nowhere.");
    expectFlaw("panel.ccbi has no member \"missing\"");
    expectFlaw("\"title\" is a Label, not a BitmapLabel");
    // Only the difference counts, as other scene files may be alive.
    int before = ZQCCBNode::getAllCount();
    auto* node = ZQCCBNode::create("publish/panel.ccbi");
    EXPECT_EQ(ZQCCBNode::getAllCount(), before + 1);
    EXPECT_EQ(ZQCCBNode::create("publish/nowhere.ccbi"), nullptr);
    EXPECT_EQ(node->getContentSize(), (Size { 200, 100 }));

    auto* title = node->member<Label>("title");
    EXPECT_EQ(title->getString(), "second") << "the later of two with one name";
    node->setLableTTF("title", 0);
    EXPECT_EQ(title->getString(), "0");
    node->setLableTTF("title", "text");
    // A call for the wrong kind of label is logged and leaves the text alone.
    node->setLableBMFont("title", "of another kind");
    EXPECT_EQ(title->getString(), "text");

    auto size = node->getChildContentSize("picture");
    EXPECT_GT(size.width, 0);
    // Unknown pictures must leave the old one in place, which its unchanged size shows.
    node->setSpriteFrame("picture", "nowhere.png");
    node->setSprite("picture", "nowhere.png");
    EXPECT_EQ(node->getChildContentSize("picture"), size);
    // A name in the form sheet#frame loads the sheet by itself.
    node->setSpriteFrame("picture", "Common/UI/common_m.plist#titlebg.png");
    EXPECT_EQ(node->getChildContentSize("picture"), (Size { 420, 64 })) << "from a sheet that nobody holds";

    node->setChildVisible("missing", false);
    EXPECT_EQ(node->getChildTag("missing"), -1);
    EXPECT_EQ(node->getChildContentSize("missing"), Size {});
    // Neither the member nor the sender exists, but two null pointers must not pass for a match.
    EXPECT_FALSE(node->checkSender("missing", nullptr));
}

TEST_F(SceneNodesTest, TellsOfEndedTimelinesOnlyWhileItIsSeen)
{
    expectFlaw("panel.ccbi has no timeline \"unknown\"");
    auto* node = ZQCCBNode::create("publish/panel.ccbi");
    scene->addChild(node);
    std::string ended;
    node->setAnimationCompletedCallback([&](ZQCCBNode*, const std::string& timeline) { ended += timeline + ' '; });
    EXPECT_EQ(node->runAnimationByName("other"), 1);
    step(1.1, 2);
    EXPECT_EQ(ended, "other ");
    // The caller is told -1, but the callback still comes in a later step, so a screen that waits
    // for the end goes on.
    EXPECT_EQ(node->runAnimationByName("unknown"), -1);
    step(0.1, 2);
    EXPECT_EQ(ended, "other unknown ") << "nobody waits for ever";
    node->runAnimationByName("other");
    // The timeline runs out within the next steps, but a hidden node must not report it.
    node->setVisible(false);
    step(1.1, 2);
    EXPECT_EQ(ended, "other unknown ");
}

TEST_F(SceneNodesTest, AGreySpriteShowsNoTint)
{
    auto* node = ZQCCBNode::create("publish/panel.ccbi");
    node->setPosition(100, 50);
    scene->addChild(node);
    step();
    auto grey = pixel(20, 36);
    EXPECT_EQ(grey.r, grey.g);
    EXPECT_GT(grey.g, 30);
    // Without the grey, the tint [255, 0, 0] applies and removes all green.
    node->setSpriteGray("lamp", false);
    step();
    EXPECT_GT(pixel(20, 36).r, 30);
    EXPECT_EQ(pixel(20, 36).g, 0);
}

TEST_F(SceneNodesTest, ACardPlaysOnceAfterItsDelayAndIsGone)
{
    expectFlaw("nowhere.ccbi");
    auto* card = CardCCBNode::create("publish/panel.ccbi", 0.5f);
    EXPECT_EQ(CardCCBNode::create("publish/nowhere.ccbi"), nullptr);
    // The file has this member, but a card is built without it.
    EXPECT_FALSE(card->hasMember("particle01"));
    scene->addChild(card);
    step(0.2, 2);
    EXPECT_FALSE(card->isPlayed());
    // Called after 0.4 of the 0.5 seconds. The card counts as played only when the delay is over,
    // which the next two steps achieve at 0.8 seconds.
    card->playTimeLine("other");
    step(0.2, 2);
    EXPECT_TRUE(card->isPlayed());
    step(0.5);
    EXPECT_EQ(card->getParent(), scene);
    step(0.6, 2);
    EXPECT_EQ(scene->getChildrenCount(), 0);

    auto* kept = CardCCBNode::create("publish/panel.ccbi");
    scene->addChild(kept);
    int told = 0;
    // With a callback, the card reports its end once and stays on the stage until freeMe is
    // called.
    kept->setTargetCallBack([&](Node* node) { told += node == kept; });
    step(0.6, 4);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(scene->getChildrenCount(), 1);
    kept->freeMe();
    EXPECT_EQ(scene->getChildrenCount(), 0);
    CardCCBNode::create("publish/panel.ccbi"); // never shown, but must be freed, which the sanitizer checks
}

TEST_F(SceneNodesTest, ASheetStaysAsLongAsSomebodyUsesIt)
{
    expectFlaw("Frame star.png is missing");
    constexpr const char* kSheet = "publish/gallery/gallery.plist";
    auto isThere = [] { return FrameCache::frame("star.png") != nullptr; };
    // Two holders of one sheet. The end of the inner one must not take the frames from the outer
    // one.
    LoadedSheets screen { kSheet };
    {
        LoadedSheets popup { kSheet };
    }
    EXPECT_TRUE(isThere());
    // Removes the sheet at once, although `screen` still holds it.
    ZQPlistManager::RemoveSpriteFrameWithFile(kSheet);
    EXPECT_FALSE(isThere());
    EXPECT_FALSE(ZQPlistManager::IsSpriteFrameLoaded(kSheet));
}

TEST_F(SceneNodesTest, AListIsDeclaredInOnePlace)
{
    struct Row : TableCell {
        int shown = -1;
    };
    int rows = 10000, made = 0, touched = -1;
    auto* table = TableView::create(nullptr, { 200, 500 });
    scene->addChild(table);
    showList(table,
        ListSpec<Row> { .cellSize = { 200, 50 },
            .count = [&] { return rows; },
            .fill =
                [&](Row& row, int i) {
                    // A new cell still has -1, so only cells that were created are counted, not
                    // those that are filled again.
                    made += row.shown < 0;
                    row.shown = i;
                },
            .touched = [&](Row& row, int i) { touched = row.shown == i ? i : -2; } });
    // The ids rise by one with each sound. If the probe after the tap is two higher than the one
    // before it, exactly one sound was played in between.
    auto soundId = [] {
        AudioManager::Instance()->StopAllEffect();
        return AudioManager::Instance()->PlayEffect("anniu");
    };
    const int before = soundId();
    step();
    // The view is 500 high and a row 50, so row 0 lies between 450 and 500. Further down, 425 hits
    // row 1.
    Input::tap({ 100, 475 });
    step();
    EXPECT_EQ(touched, 0) << "the first row is on top";
    EXPECT_EQ(soundId(), before + 2) << "it has clicked as a button does";
    // Each jump of 1000 points replaces all ten visible rows. Over about 400 jumps the cells must
    // be reused, or thousands would be made.
    for (int y = -400000; y <= 0; y += 1000)
        table->setContentOffset({ 0, float(y) });
    EXPECT_LE(made, 25);
    rows = 3;
    table->reloadData();
    EXPECT_EQ(table->getUsedCells().size(), 3u);

    ListSpec<Row> inner { .cellSize = { 200, 50 }, .count = [] { return 2; }, .fill = [](Row&, int) {} }, outer = inner;
    // The handler replaces the list that it belongs to and then still uses its captures. showList
    // must therefore keep the running handler alive.
    outer.touched = [&, table](Row&, int i) { // touching a row opens another list
        showList(table, inner);
        touched = i;
    };
    showList(table, outer);
    step();
    Input::tap({ 100, 425 });
    step();
    EXPECT_EQ(touched, 1);
}

TEST_F(SceneNodesTest, ADelayedSoundLeavesNothingBehind)
{
    ZQSoundNode::PlaySoundDelay(scene, "anniu", 0.5f);
    // After 0.4 seconds the node that waits is still a child of the scene. At 0.8 seconds the
    // delay of 0.5 is over and the node must have removed itself.
    step(0.2, 2);
    EXPECT_EQ(scene->getChildrenCount(), 1);
    step(0.2, 2);
    EXPECT_EQ(scene->getChildrenCount(), 0);
}
