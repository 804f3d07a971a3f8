/*
 * Tests how the game changes scenes, opens and closes popups and dialogs, and fits its 640 x 960
 * area onto displays of other shapes. The screens are mainly TestViews, which count presses,
 * claimed touches and calls, so answers() can tell whether a screen still gets its touches. The
 * tests share singletons such as the game, so setInGame() and setBars() are set back at the end of
 * the tests that use them.
 */
#include "Base/FileManager.h"
#include "engine/base/random.h"
#include "engine/draw/frame.h"
#include "Extensions/ZQPlistManager.h"
#include "Framework/ViewIds.h"
#include "tests/shell/game.h"

using namespace engine;

namespace {
class ScreensTest : public GameTest { };

bool isDimmed(ZQView* view)
{
    return view->getChildByTag(kMaskLayerTag)->isVisible();
}
}

TEST_F(ScreensTest, OnlyTheTopPopupTakesTouchesAndDimsWhatIsBehind)
{
    auto* home = view(kHome);
    EXPECT_TRUE(answers(home));
    auto* a = popup(kPopupA);
    auto* b = popup(kPopupB);
    auto* c = popup(kPopupC);
    step();
    // The views lie on top of one another with their buttons in the same place, so each tap goes
    // to c, whichever view is asked.
    EXPECT_TRUE(!answers(home) && !answers(a) && !answers(b) && answers(c));
    EXPECT_TRUE(!isDimmed(a) && !isDimmed(b) && isDimmed(c));
    EXPECT_EQ(game->TopView(), c);

    game->ClosePopup(kPopupB);
    EXPECT_EQ(c->foregrounds, 1) << "told again, though it was on top already";
    game->ClosePopup(kPopupA);
    auto* next = popup(kPopupA);
    step();
    EXPECT_GT(next->getZOrder(), c->getZOrder()) << "closing lower ones leaves room only on top";
    EXPECT_TRUE(answers(next));

    // The number 777 belongs to no open popup and changes nothing. The two calls after it close
    // the new popup and c, and home is told once, when the last has gone.
    game->ClosePopup(777);
    game->ClosePopup();
    game->ClosePopup();
    EXPECT_EQ(home->foregrounds, 1);
    game->ClosePopup();
    EXPECT_EQ(home->foregrounds, 1) << "nothing was open";
    EXPECT_TRUE(answers(home));
}

TEST_F(ScreensTest, ChangingTheView)
{
    expectFlaw("No screen has the number 47");
    auto* home = view(kHome);
    game->ChangeView(kGameScene, kHome);
    EXPECT_EQ(view(kHome), home) << "it's open already";
    game->ChangeView(kGameScene, 47);
    EXPECT_EQ(game->CurViewID(), kHome) << "nothing stands behind 47";
    game->ChangeView(kBattleScene, 47);
    EXPECT_EQ(game->CurSceneID(), kGameScene);
    EXPECT_EQ(game->ShowPopup(47), nullptr);
    EXPECT_TRUE(answers(home));

    popup(kPopupA);
    game->ClosePopupsAndChangeView(kGameScene, kFeature);
    EXPECT_EQ(game->TopView(), view(kFeature));
    popup(kPopupA);
    game->ClosePopupsAndChangeView(kLoginScene, kTitleScreenView);
    step();
    EXPECT_EQ(game->CurSceneID(), kLoginScene);
    EXPECT_EQ(game->CurViewID(), unsigned(kTitleScreenView));
    EXPECT_TRUE(answers(view(kTitleScreenView)));
    // withView() runs the function if that view is there and returns whether it did. The home view
    // went with its scene, so the second call must not reach FAIL().
    EXPECT_TRUE(withView<TestView>(kTitleScreenView, [](auto& title) { title.presses = 7; }));
    EXPECT_EQ(view(kTitleScreenView)->presses, 7);
    EXPECT_FALSE(withView<TestView>(kHome, [](auto&) { FAIL(); }));
}

TEST_F(ScreensTest, OneBackKeyDoesOneThing)
{
    game->ChangeView(kGameScene, kFeature);
    popup(kPopupA);
    popup(kPopupB);
    back();
    EXPECT_EQ(game->CurViewID(), kPopupA);
    back();
    EXPECT_EQ(game->CurViewID(), kFeature);
    back();
    EXPECT_EQ(game->CurViewID(), kHome);
    back();
    EXPECT_TRUE(findMember("tips_android_exit_button")) << "home has nowhere to go back to";
    EXPECT_FALSE(answers(view(kHome)));
    shot("exit");
    back();
    EXPECT_FALSE(findMember("tips_android_exit_button"));
    EXPECT_TRUE(answers(view(kHome)));

    game->ChangeView(kGameScene, kStory);
    back();
    EXPECT_EQ(game->CurViewID(), kStory) << "a story has its own way out";
    popup(kPopupA);
    popup(kStory);
    back();
    EXPECT_TRUE(view(kStory)) << "nor does what lies below close it";
    game->ChangeView(kLoginScene, kTitleScreenView);
    step();
    back();
    EXPECT_TRUE(findMember("tips_android_exit_button"));
}

TEST_F(ScreensTest, AnExitDialogGivesWayWithoutLeavingTheScreenDead)
{
    scene()->showExitDialog();
    // Called twice to show that the dialog doesn't pile up: one CloseDialog() below must be enough
    // to make the home screen answer.
    scene()->showExitDialog();
    tips->ShowConfrimDialog("Kicked");
    step();
    EXPECT_FALSE(findMember("tips_android_exit_button")) << "one modal dialog at a time";
    scene()->showExitDialog();
    EXPECT_FALSE(findMember("tips_android_exit_button"));
    tips->CloseDialog();
    EXPECT_TRUE(answers(view(kHome)));

    tips->ShowWaitingLayer();
    scene()->showExitDialog();
    EXPECT_FALSE(findMember("tips_android_exit_button")) << "not while the game waits for the server";
    tips->CloseWaitingLayer();
    tick();
    EXPECT_TRUE(answers(view(kHome)));
}

// Opens and closes screens, dialogs and tips in random order. When all are closed, the home screen must react to taps.
TEST_F(ScreensTest, NoOrderOfOpeningAndClosingLeavesAScreenDead)
{
    // With a fixed seed the same orders come in each run, and `played` shows the one that failed,
    // a character for each action; "8a" means back() and then tick().
    Random::seed(7);
    std::string played;
    int waiting = 0;
    for (int round = 0; round < 25; ++round) {
        played.clear();
        for (int i = 0; i < 12; ++i) {
            int what = Random::next() % 11;
            played += "0123456789a"[what];
            switch (what) {
            case 0: popup(kPopupA); break;
            case 1: game->ShowPopup(kPopupB, true); break;
            case 2: game->ClosePopup(kPopupA); break;
            case 3: game->ClosePopup(); break;
            case 4: scene()->showExitDialog(); break;
            case 5: tips->ShowConfrimDialog("Dialog"); break;
            case 6: tips->CloseDialog(); break;
            case 7: tips->ShowWaitingLayer(), ++waiting; break;
            case 8: back(); break;
            case 9: game->ClosePopupsAndChangeView(kGameScene, Random::next() % 2 ? kHome : kFeature); break;
            case 10: tick(); break;
            }
        }
        // Each ShowWaitingLayer() needs its own CloseWaitingLayer(), so the loop makes up for as
        // many as were shown. It also brings the count to 0 for the next round.
        for (; waiting; --waiting)
            tips->CloseWaitingLayer();
        tips->CloseDialog();
        scene()->closeModal();
        game->ClosePopups();
        tick();
        ASSERT_TRUE(game->isCloseEnable()) << played;
        // The actions may have ended at kFeature or at home, so the top view is asked instead of a
        // fixed one.
        ASSERT_TRUE(answers(as<TestView>(game->TopView()))) << played;
    }
}

TEST_F(ScreensTest, ThousandPopupsLeaveNothingBehind)
{
    auto open = [&](int times) {
        for (int i = 0; i < times; ++i) {
            game->ShowPopup(kInfoView);
            game->ClosePopup();
            step(0);
        }
        return ZQCCBNode::getAllCount();
    };
    // The first opening may load things that are meant to stay, so the count is taken after it and
    // not before.
    int before = open(1);
    EXPECT_EQ(open(1000), before);
}

TEST_F(ScreensTest, EveryScreenHasItsPlaceOnEveryDevice)
{
    // The offset is where the 640 x 960 area of the game starts. 88 with as much again on the
    // other side turns 960 into 1136, and 40 turns 640 into 720, which gives 720 x 960 for the 3:4
    // tablets.
    struct {
        int width, height;
        eBorderType type;
        Point offset;
    } devices[] = { { 640, 960, kPlainBorder, {} }, { 800, 1280, kPlainBorder, {} }, { 1136, 640, kPlainBorder, {} },
        { 1080, 1920, kTallPhone, { 0, 88 } }, { 720, 1560, kTallPhone, { 0, 88 } },
        { 1536, 2048, kTablet, { 40, 0 } } };
    for (auto& device : devices) {
        SCOPED_TRACE(device.width);
        setFrame(device.width, device.height);
        GameApplication::fitToDevice();
        // Changing the scene twice builds the screens anew, so they pick up the new layout.
        game->ChangeView(kLoginScene, kTitleScreenView);
        game->ChangeView(kGameScene, kHome);
        auto* popup = as<TestView>(game->ShowPopup(kPopupA, true));
        step();
        EXPECT_EQ(game->getBorderType(), device.type);
        EXPECT_EQ(game->getScreenScale(), device.offset);
        EXPECT_EQ(game->GetGameSize(), (Size { 640, 960 }));
        EXPECT_EQ(popup->getPosition(), device.offset);
        EXPECT_EQ(popup->getTickerPosition(), device.offset + Point(320, 960));
        EXPECT_TRUE(answers(popup));
        // Both taps land just inside the corners, beside the button. The popup itself has to claim
        // them, which gives 2; the tap on its button before isn't counted there.
        for (Point corner : { Point(1, 1), Point(639, 959) })
            Input::tap(device.offset + corner);
        step();
        EXPECT_EQ(popup->claims, 2) << "no touch on the screen gets behind a popup";
        auto* border = popup->getLastChild();
        EXPECT_EQ(border->getZOrder() == 101, device.type != kPlainBorder);
        tips->ShowConfrimDialog("In the middle");
        tips->ShowTopTip("News from the front");
        step(0.3, 10);
        shot("device_" + std::to_string(device.width));
        tips->CloseDialog();
        for (bool login : { false, true }) {
            login ? tips->ShowLoginWaitingLayer() : tips->ShowWaitingLayer();
            EXPECT_FALSE(answers(popup));
            shot("device_" + std::to_string(device.width) + (login ? "_login" : "_waiting"));
            tips->CloseWaitingLayer();
            tips->UpdateWaitingLayer();
        }
    }
}

TEST_F(ScreensTest, TheShapeOfTheDisplayChoosesTheLayout)
{
    // The ratio of height to width decides. 1136 / 640 = 1.775 and the longer shapes here are tall
    // phones, 1024 / 768 = 1.33 is a tablet, and 2000 / 1200 = 1.67, 2176 / 1812 = 1.2 and
    // displays wider than high stay plain.
    struct {
        eBorderType type;
        Point offset;
        std::vector<std::pair<int, int>> displays;
    } layouts[] = {
        { kTallPhone, { 0, 88 },
            { { 640, 1136 }, { 720, 1280 }, { 750, 1334 }, { 1080, 1920 }, { 1080, 2400 }, { 1242, 2208 } } },
        { kTablet, { 40, 0 }, { { 768, 1024 }, { 1536, 2048 }, { 1620, 2160 }, { 2048, 2732 } } },
        { kPlainBorder, {}, { { 320, 480 }, { 1200, 2000 }, { 1812, 2176 }, { 1024, 768 }, { 2400, 1080 } } },
    };
    for (auto& layout : layouts)
        for (auto [width, height] : layout.displays) {
            setFrame(width, height);
            GameApplication::fitToDevice();
            EXPECT_EQ(game->getBorderType(), layout.type) << width << " x " << height;
            EXPECT_EQ(game->getScreenScale(), layout.offset) << width << " x " << height;
        }
}

TEST_F(ScreensTest, InSplitScreenTheWholeGameStaysInReach)
{
    constexpr std::pair<int, int> kLaunches[] { { 768, 1024 }, { 640, 1386 }, { 640, 960 }, { 1024, 768 } };
    for (auto [width, height] : kLaunches) {
        setFrame(width, height);
        GameApplication::fitToDevice();
        const std::pair<int, int> shapes[] { { width / 2, height }, { width, height / 2 }, { height, width },
            { width, height } };
        for (auto [nextWidth, nextHeight] : shapes) {
            auto& director = Director::get();
            // fitToDevice() isn't called again here: the layout chosen at launch has to stay, and
            // the director alone must fit it into the new window.
            director.setFrameSize(nextWidth, nextHeight);
            for (Point corner : { Point(0, 0), Point(640, 960) }) {
                const Point pixel = director.toWindow(game->getScreenScale() + corner);
                // The rectangle reaches one pixel beyond the window on each side, which leaves
                // room for rounding: for a width of 384 it runs from -1 to 385.
                EXPECT_TRUE(Rect({ -1, -1 }, { float(nextWidth + 2), float(nextHeight + 2) }).contains(pixel))
                    << width << " x " << height << " becomes " << nextWidth << " x " << nextHeight;
            }
        }
    }
}

TEST_F(ScreensTest, AForegroundReachesTheTopViewWithTheNextTick)
{
    auto* home = view(kHome);
    for (bool inGame : { false, true }) {
        game->setInGame(inGame);
        app->onEnterBackground();
        app->onEnterForeground();
        // The return to the foreground is passed on by the next tick and not at once. Two ticks
        // follow to show that the view is told once, and not at all while the game isn't marked as
        // in game.
        EXPECT_EQ(home->foregrounds, 0);
        tick();
        tick();
        EXPECT_EQ(home->foregrounds, int(inGame));
    }
    game->setInGame(false);
}

// Both scenes use the same sheet of pictures. The old scene is destroyed only after the new one has loaded the sheet,
// and mustn't remove it.
TEST_F(ScreensTest, ASheetStaysForTheNextSceneThatUsesIt)
{
    overlookFlaws("Frame"); // the test requests a frame that no longer exists
    constexpr static const char* kSheet = "publish/Common/UI/common_m.plist";
    class SheetView : public ZQView {
    public:
        static SheetView* create() { return make<SheetView>(); }
        SheetView() { ZQPlistManager::AddSpriteFrameWithFile(kSheet); }
        ~SheetView() override { ZQPlistManager::RemoveSpriteFrameWithFile(kSheet); }
    };
    ViewRegistry::add(904, SheetView::create);
    for (int id : { kLoginScene, kGameScene, kLoginScene }) {
        game->ChangeView(id, 904);
        // Gives the old scene time to be destroyed, since its view then asks for the removal of
        // the sheet that the new view has just loaded.
        step(0, 3);
        EXPECT_TRUE(FrameCache::frame("panel.png"));
    }
    // No view needs the sheet any more, so now it must really go.
    game->ChangeView(kGameScene, kHome);
    step(0, 3);
    EXPECT_FALSE(FrameCache::frame("panel.png"));
}

TEST_F(ScreensTest, TheGameSceneHasItsBars)
{
    struct Bar : SceneBar {
        static Bar* create() { return make<Bar>(); }
        void enableButtons(bool enable) override { enabled = enable; }
        bool enabled = true;
    };
    ZQScene::setBars(Bar::create, Bar::create);
    setFrame(1080, 1920);
    GameApplication::fitToDevice();
    // Goes through another scene, because the game scene that is open was made without bars.
    game->ChangeView(kLoginScene, kTitleScreenView);
    game->ChangeView(kGameScene, kHome);
    // The scene's second child holds the button bar, the top bar and the pictures, in this order.
    auto* bars = scene()->getChildren()[1].get();
    ASSERT_EQ(bars->getChildrenCount(), 3) << "two, and the pictures around them";
    EXPECT_EQ(bars->getPosition(), (Point { 0, 88 }));
    auto* buttons = as<Bar>(bars->getFirstChild());
    auto* top = bars->getChildren()[1].get();
    scene()->enableButtonBar(false);
    EXPECT_FALSE(buttons->enabled);
    for (auto [id, shown] : { std::pair { kFeature, false }, { kHome, true }, { kStory, false } }) {
        game->ChangeView(kGameScene, id);
        EXPECT_EQ(top->isVisible(), shown) << id;
        EXPECT_TRUE(buttons->isVisible());
    }
    game->ChangeView(kLoginScene, kTitleScreenView);
    EXPECT_EQ(scene()->getChildren()[1]->getChildrenCount(), 0);
    ZQScene::setBars(nullptr, nullptr);
}

TEST_F(ScreensTest, WhatLiesBehindAPopupShowsAsThroughFrostedGlass)
{
    step();
    Rect sun { 270, 760, 40, 40 };
    auto clear = average(sun);
    game->ShowPopup(kInfoView, true);
    // Weak references don't keep the pictures alive, so they are empty as soon as the last owner
    // has let go, which the end of the test checks.
    WeakRef sharp(FileManager::Instance()->getScreenShotImage()),
        blurred(FileManager::Instance()->getScreenShotBlurImage());
    EXPECT_TRUE(sharp.get()) << "the popup may show it, too";
    step();
    shot("blurred");
    auto behind = average(sun);
    EXPECT_LT(behind.r, clear.r) << "dimmed";
    // The sun must still be brighter than the place at y = 100, low on the screen; in a picture
    // turned upside down it wouldn't be.
    EXPECT_GT(behind.r, average({ 270, 100, 40, 40 }).r + 30) << "upright";
    game->ClosePopup();
    step();
    EXPECT_FALSE(sharp.get() || blurred.get()) << "5 MB that nobody needs any more";
}

TEST_F(ScreensTest, WhatAFullScreenHidesIsNotDrawn)
{
    auto drawCalls = [this] { return step(), Director::get().drawCalls(); };
    const auto alone = drawCalls();
    auto* window = popup(kPopupA);
    // If the home screen were still drawn behind the popup, the number would be higher.
    EXPECT_EQ(drawCalls(), alone);
    window->setScale(0.8f);
    EXPECT_GT(drawCalls(), alone) << "the home screen shows around it";
}
