/*
 * Checks progress bars, particles of scene files, horizontal swipes and the change from one
 * formation to another. The fixture writes a small scene into a temporary folder, builds it from
 * there and puts it on the stage. Its tests then change a widget, let frames pass with step and
 * compare what the widget shows or reports. Time moves only as far as step is told, so the
 * percentages in between can be worked out exactly. The formation test needs no stage and works on
 * plain objects.
 */
#include "engine/input/input.h"
#include "engine/scene/particles.h"
#include "engine/ui/tap.h"
#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQProgressView.h"
#include "Formation/Formation.h"
#include "GameUI/common/TouchLayer.h"
#include "tests/support/stage.h"
#include "tests/support/test_folder.h"

using namespace engine;

namespace {

// Two children are there for their mistakes: "empty" names a picture that doesn't exist, and "odd"
// asks for position type 2, which the particles test expects to end up as 1.
constexpr const char* kBars = R"({ "root": { "class": "Layer", "contentSize": [640, 200], "children": [
    { "class": "ZQProgressView", "name": "bar", "color": [255, 255, 0], "opacity": 100, "position": [320, 100],
      "spriteFrame": "gallery/gallery.plist#bar.png", "preferedSize": [10, 10], "flip": [true, false] },
    { "class": "ZQProgressView", "name": "empty", "position": [320, 50], "displayFrame": "nowhere.png" },
    { "class": "Node", "name": "spark", "visible": false },
    { "class": "Particles", "name": "follows", "texture": "gallery/light/spark.png" },
    { "class": "ZQParticleSystemQuad", "name": "stays", "custom": { "setPositionType": 0 } },
    { "class": "ZQParticleSystemQuad", "name": "odd", "custom": { "setPositionType": 2 } } ] } })";

class BarTest : public StageTest {
protected:
    BarTest()
    {
        // Announced before the scene is built, because building it is what meets the missing
        // picture. As this is the constructor, it holds for each test of the fixture.
        expectFlaw("bars.ccbi, empty: Picture nowhere.png is missing");
        m_folder.put("publish/bars.ccbi", kBars);
        m_folder.put("publish/rider.ccbi", R"({ "root": { "class": "Node" } })");
        bars = ZQCCBNode::create("publish/bars.ccbi");
        bar = bars->member<ZQProgressView>("bar");
        scene->addChild(bars);
    }

    ZQCCBNode* bars;
    ZQProgressView* bar;

private:
    TestFolder m_folder;
};

}

TEST_F(BarTest, SomethingRidesOnTheEndOfAPartlyFilledBar)
{
    expectFlaw("nowhere.ccbi");
    EXPECT_EQ(bar->getPercentage(), 0);
    // The size isn't the 10 by 10 that the scene file asks for.
    EXPECT_EQ(bar->getContentSize(), (Size { 300, 26 }));
    EXPECT_EQ(bar->getColor(), (Color { 255, 255, 0 }));
    EXPECT_EQ(bar->getOpacity(), 100);
    // A rider whose file is missing must leave the bar without a child.
    bar->AddParticle("publish/nowhere.ccbi");
    EXPECT_EQ(bar->getChildrenCount(), 0);
    bar->AddParticle("publish/rider.ccbi");
    auto* rider = bar->getChildren().front().get();
    EXPECT_FALSE(rider->isVisible());
    // The rider sits at width * percent / 100, so 25 gives 300 * 0.25 = 75 and 0.5 gives 1.5. It
    // shows only strictly between empty and full. Values outside 0 to 100 are limited first: 150
    // puts it at 300 and -5 at 0, hidden both times. Its height of 13 is half of the bar's 26.
    for (auto [percent, shown, x] : { std::tuple { 25.0f, true, 75.0f }, { 0.5f, true, 1.5f }, { 0.0f, false, 0.0f },
             { 100.0f, false, 300.0f }, { 150.0f, false, 300.0f }, { -5.0f, false, 0.0f } }) {
        bar->setPercentage(percent);
        EXPECT_EQ(rider->isVisible(), shown) << percent;
        EXPECT_EQ(rider->getPosition(), (Point { x, 13 })) << percent;
    }
    auto* empty = bars->member<ZQProgressView>("empty"); // a bar without a picture
    empty->AddParticle("publish/rider.ccbi");
    empty->setPercentage(50);
    step();
    bars->removeFromParent();
    EXPECT_EQ(bar->getChildrenCount(), 0);
}

// A roll takes one second. From 20 to 60 it stands at 30 after a quarter. A falling value without
// wrap starts again from 0, so 80 to 40 gives 10 and then 30. With wrap, half a second goes to 80
// up to 100 and the other half to 0 up to 40, which gives 90 and 20. Equal ends, or a start of
// 120, set the target at once.
TEST_F(BarTest, RollsFromHereToThereOrOverTheTop)
{
    expectFlaw("\"spark\" is a Node, not a ZQProgressView");
    struct {
        int from, to;
        bool wrap;
        float early, late; // the percentages after a quarter and three quarters of a second
    } cases[] = {
        { 20, 60, false, 30, 50 },
        { 80, 40, false, 10, 30 },
        { 80, 40, true, 90, 20 },
        { 50, 50, false, 50, 50 },
        { 120, 30, false, 30, 30 },
    };
    auto* spark = bars->FindNodeByName("spark");
    for (auto& [from, to, wrap, early, late] : cases) {
        spark->setVisible(false);
        bars->runProgress("bar", from, to, "spark", 5, wrap);
        // Equal percentages at both moments mark the cases that don't roll, and there the spark
        // must stay hidden.
        bool rolls = early != late;
        EXPECT_EQ(spark->isVisible(), rolls) << from;
        step(0); // the animation starts at the end of this frame
        step(0.25);
        EXPECT_NEAR(bar->getPercentage(), early, 0.01) << from;
        step(0.5);
        EXPECT_NEAR(bar->getPercentage(), late, 0.01) << from;
        // Together the steps make 1.05 seconds, just past the end of the roll, so the value must
        // be exactly the target.
        step(0.3);
        EXPECT_EQ(bar->getPercentage(), float(to));
        // The spark's x counts from the middle of the bar's width: for 60 percent it is 300 * (0.6
        // - 0.5) = 30.
        EXPECT_TRUE(!rolls || spark->getPosition() == (Point { 300 * (float(to) / 100 - 0.5f), 105 })) << from;
        step(0.5);
        EXPECT_FALSE(spark->isVisible()) << from;
    }
    bars->setProgress("bar", 7);
    // The name belongs to a node of another class. That is reported as the flaw announced above,
    // and the bar keeps its 7.
    bars->setProgress("spark", 7);
    EXPECT_EQ(bar->getPercentage(), 7);
}

// Equal ends set the value without a roll, but the roll begun before must stop as well. Otherwise
// the next 1.5 seconds would carry the bar on to 90.
TEST_F(BarTest, ABarThatIsSetAtOnceStopsRolling)
{
    bars->runProgress("bar", 0, 90, "", 0, false);
    step(0.25);
    bars->runProgress("bar", 40, 40, "", 0, false);
    step(0.5, 3);
    EXPECT_EQ(bar->getPercentage(), 40);
}

TEST_F(BarTest, ParticlesOfSceneFilesFollowTheirNode)
{
    // Particles without a setting get type 1, and an explicit 0 is kept.
    for (auto [name, type] : { std::pair { "follows", 1 }, { "stays", 0 }, { "odd", 1 } })
        EXPECT_EQ(bars->member<Particles>(name)->getPositionType(), type) << name;
}

// Moves to the right are reported as left and moves to the left as right. A move of 45 is fast
// enough, one of exactly 40 isn't, and a single fast move the other way spoils the whole swipe.
TEST_F(BarTest, OnlyAFastSwipeCounts)
{
    struct Map : TouchLayerDelegate {
        void onTouchLeft() override { heard += "left "; }
        void onTouchRight() override { heard += "right "; }
        std::string heard;
    } map;
    struct {
        const char* what;
        std::vector<Point> moves;
        std::string heard;
    } cases[] = {
        { "too short", { { 10, 0 }, { 10, 0 }, { 10, 0 } }, "" },
        { "begins slowly", { { 25, 0 }, { 25, 0 }, { 45, 0 } }, "left " },
        { "two fast moves", { { -45, 0 }, { -45, 0 } }, "right " },
        { "exactly 40", { { 40, 0 }, { 1, 0 }, { 40, 0 } }, "" },
        { "back again", { { 45, 0 }, { 45, 0 }, { -45, 0 }, { 45, 0 }, { 45, 0 } }, "" },
        { "mostly down", { { 45, -50 }, { 1, 50 }, { 45, 0 } }, "left " },
    };
    auto* layer = TouchLayer::create();
    layer->setDelegate(&map);
    scene->addChild(layer);
    step();
    // Leaves the finger down, so that the caller decides between release and cancel. A frame
    // passes before each move, which keeps the moves from falling together into one.
    auto swipe = [&](const std::vector<Point>& moves) {
        Point finger { 320, 480 };
        Input::press(finger);
        for (auto& move : moves) {
            step();
            Input::move(finger += move);
        }
        step();
    };
    for (auto& [what, moves, heard] : cases) {
        map.heard.clear();
        swipe(moves);
        // The finger is lifted where it was pressed, so the answer must come from the moves and
        // not from the distance between both ends.
        Input::release({ 320, 480 });
        step();
        EXPECT_EQ(map.heard, heard) << what;
    }
    map.heard.clear();
    swipe({ { 45, 0 }, { 45, 0 } });
    Input::cancel();
    step();
    EXPECT_EQ(map.heard, "");

    debounceTaps(*scene); // taps are ignored for a moment, but a swipe must work at once
    swipe({ { 45, 0 }, { 45, 0 } });
    Input::release({ 320, 480 });
    step();
    EXPECT_EQ(map.heard, "left ");
}

// Places count along rows of 5, so 1 and 6 share a column, as do 2, 7 and 12. Anna goes from 1 to
// 6. Berta goes from 7 to 2, which was added before 12, and 12 stays empty. Carla's place 4 has no
// partner in the new formation.
TEST(Formation, MembersMoveToTheFirstPlaceOfTheirColumn)
{
    FormationMember anna, berta, carla;
    Formation old(3), next(3);
    // The order of adding gives the index for setMember: index 0 is place 1, index 1 is place 7
    // and index 2 is place 4.
    for (int number : { 1, 7, 4 })
        old.AddFormationPosition(number, 0, 0);
    old.setMember(0, &anna);
    old.setMember(1, &berta);
    old.setMember(2, &carla);
    next.SetFormationPosition(100, 10);
    next.AddFormationPosition(6, 5, 5); // in the same column as place 1, because a row has 5 places
    next.AddFormationPosition(2, -5, 5); // in the same column as place 7
    next.AddFormationPosition(12, 0, 0);
    next.TransformFromAnotherFormation(&old);
    EXPECT_EQ(next.member(0), &anna);
    EXPECT_EQ(next.member(1), &berta);
    EXPECT_EQ(next.member(2), nullptr);
    EXPECT_EQ(old.member(2), &carla) << "no column for her: she stays";
    // A member is moved and not copied, so her old place is empty afterwards.
    EXPECT_EQ(old.member(0), nullptr);
    // The formation's own position is added to the place: 100 - 5 = 95 and 10 + 5 = 15.
    EXPECT_EQ(berta.position(), (Point { 95, 15 }));
}
