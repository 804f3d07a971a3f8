/*
 * Checks the layer that a guide puts over the screen: where it lets touches through, when it
 * begins to accept them, and how it looks. The fixture fills in one row of the guide's table, and
 * each test changes that row and calls `show` to build a new layer from it. `touch` then taps and
 * reports whether the guide went on and whether the view below was pressed. The last two tests
 * play scripts on the real home screen instead, with a guide that the server pushes.
 */
#include "engine/base/log.h"
#include "GameUI/Guide/GuideMainLayer.h"
#include "Model/guide.pb.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/generals/GeneralManager.h"
#include "tests/shell/game.h"

using namespace engine;

namespace {

// Simulates a tall phone, on which the screens begin 88 points above the bottom.
class OverlayTest : public GameTest {
protected:
    // The frame is 1136 high, which is 176 more than 960, and half of that is the 88 below the
    // screens. The row describes a step with a hole, a pointer and no text.
    OverlayTest()
        : GameTest(640, 1136)
    {
        row.set_penetrate_click_area(true);
        row.set_penetrate_top_left_x(290); // this rectangle is inside the view's button
        row.set_penetrate_top_left_y(110);
        row.set_penetrate_bottom_right_x(350);
        row.set_penetrate_bottom_right_y(90);
        row.set_image_name("guide_hole_96x96");
        row.set_image_x(320);
        row.set_image_y(100);
        row.set_jumpy_ptr(true);
        row.set_jumpy_ptr_name("guide_pointer");
        row.set_guide_style(1);
        ViewRegistry::add(kPopupA, TestView::create);
        game->ChangeView(kGameScene, kPopupA);
        step();
    }

    // Removes the previous layer first, because two layers would both take the touches. Changes to
    // `row` have no effect on these tests until this is called.
    void show()
    {
        scene()->getGuideLayer()->removeAllChildren();
        layer = GuideMainLayer::showOnScene(row);
        step();
    }
    struct Touched {
        bool leadsOn, getsThrough;
        bool operator==(const Touched&) const = default;
    };
    // Takes a point in the view's coordinates and adds the 88 points below it. The log is cleared
    // before the tap, so that only a step caused by this tap counts.
    Touched touch(float x, float y)
    {
        int before = view(kPopupA)->presses;
        clearRecentLog();
        Input::tap(Point { x, y + 88 });
        step();
        return { std::ranges::any_of(
                     recentLog(), [](auto& line) { return line.starts_with("GuideManager::nextStep"); }),
            view(kPopupA)->presses > before };
    }
    // The press and the guide's step are independent results: kRead means that the guide goes on,
    // but the button below gets nothing.
    static constexpr Touched kSwallowed { false, false }, kPressed { true, true }, kRead { true, false };

    guide::guideinfo row;
    GuideOverlay* layer = nullptr;
};

}

TEST_F(OverlayTest, OnlyTheRectangleGetsThrough)
{
    show();
    EXPECT_EQ(touch(290, 110), kPressed) << "without a text at once, and on the edges too";
    EXPECT_EQ(touch(350, 90), kPressed);
    // Each point is one outside a different edge of the rectangle, which reaches from 290 to 350
    // and from 90 to 110.
    for (Point beside : { Point { 289, 100 }, { 351, 100 }, { 320, 111 }, { 320, 89 } })
        EXPECT_EQ(touch(beside.x, beside.y), kSwallowed) << beside.x << ", " << beside.y;

    // Without the pointer, a tap anywhere leads on, and even one inside the rectangle doesn't
    // reach the button.
    row.set_jumpy_ptr(false);
    show();
    step(0.4); // after this time, the next tap doesn't count as a double tap
    EXPECT_EQ(touch(10, 900), kRead);
    EXPECT_EQ(touch(320, 100), kRead);
    step(0.4); // after this time, the next tap doesn't count as a double tap
    // With a left edge of 0, the rectangle counts again although the pointer is still off: 320,100
    // lies within it, and 10,900 is far above.
    row.set_penetrate_top_left_x(0);
    show();
    EXPECT_EQ(touch(10, 900), kSwallowed);
    EXPECT_EQ(touch(320, 100), kPressed);
    row.set_penetrate_click_area(false);
    show();
    EXPECT_EQ(touch(320, 100), kSwallowed);
}

TEST_F(OverlayTest, ATextIsSeenBeforeTouchesCount)
{
    // These are surface coordinates. The hole's centre at 320,100 is at 320,188 here, which this
    // area contains.
    const Rect inHole { 300, 170, 40, 40 }, outside { 20, 900, 40, 40 };
    // Measured before the layer is shown, as the colours to compare with.
    auto hole = average(inHole), bright = average(outside);
    row.set_tip_text("<S>Press it.</S>");
    row.set_dialog_pos(3);
    row.set_delay(1000);
    show();
    // The delay is still in effect, so the screen must look untouched.
    step(1.3);
    EXPECT_TRUE(near(average(outside), bright));
    step(0.3);
    EXPECT_LT(average(outside).b, bright.b / 2);
    EXPECT_TRUE(near(average(inHole), hole, 10));
    // The screen is dark already, but the text has only just appeared, so even the right place
    // doesn't react yet.
    EXPECT_EQ(touch(320, 100), kSwallowed);
    step(0.5);
    EXPECT_EQ(touch(320, 100), kPressed);

    layer->setGuideVisible(false);
    step(1, 2);
    EXPECT_TRUE(near(average(outside), bright));
    EXPECT_EQ(touch(280, 100), kSwallowed) << "hidden, it still guards the screen";
    layer->setGuideVisible(true);
    step(0.2, 10);
    float y = findMember("arrow")->getPositionY();
    step(0.1);
    EXPECT_NE(findMember("arrow")->getPositionY(), y) << "the pointer bobs again, and goes on";
}

TEST_F(OverlayTest, WithoutItsFilesItStillLeadsOn)
{
    expectFlaw("is missing");
    Files::setSearchPaths({});
    row.set_tip_text("<S>Press it.</S>");
    // The name is also longer than the 255 bytes that common file systems allow.
    row.set_image_name(std::string(300, 'x'));
    show();
    step(1.1);
    EXPECT_EQ(touch(320, 100), kPressed);
}

TEST_F(TitleTest, TheGuidePointsAtTheHomeScreensButtons)
{
    // Selects another tab, so that the check at the end can tell that the house has opened its
    // list, which selects the first one.
    GeneralManager::Instance()->setGenerallistTabType(kDetailOfSoul);
    EXPECT_TRUE(play("until member btn_enter; server push guide progress=Practice; login; until member arrow"));
    shot("home_guide");
    // While the guide points at the house, neither the list's button nor the back key may work.
    EXPECT_TRUE(play("not tap btn_list; back; not until member tips_android_exit_button; tap btn_kapaipu; wait 1"));
    EXPECT_EQ(GeneralManager::Instance()->getGenerallistTabType(), kDetailOfGeneral) << "the house has acted";
    PLAY("server push guide progress=none");
}

// The guide must give way to a dialog from the server, or the player could never close it. The
// arrow disappears for that time and returns afterwards.
TEST_F(TitleTest, TheGuideLetsThePlayerAnswerThePopupOfAServer)
{
    PLAY("until member btn_enter; server push guide progress=Practice; login; until member arrow");
    PLAY("server push dialog reason=1 values=50,3,4,3,6; until view VipDialog; until gone arrow; tap btn_close; "
         "until member arrow");
    PLAY("server push guide progress=none");
}
