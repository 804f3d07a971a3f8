// Dragging generals on the formation's map. One screen shows them as portraits, another as figures.

#include "Extensions/ZQCCBNode.h"
#include "GameUI/BattleArray/PortraitBoard.h"
#include "tests/formation/formation.h"

using namespace engine;

namespace {

// Uses a frame size with which screen coordinates differ from world coordinates.
class BoardTest : public FormationTest {
protected:
    BoardTest()
        : FormationTest(768, 1024)
    {
    }
};

constexpr Point kChest { 0, 100 }; // where a figure can be touched, relative to its feet

}

TEST_F(BoardTest, AHeadFollowsAfterSixteenPointsAndStaysOnItsMap)
{
    PLAY("goto Formation");
    const auto home = placeOf("piece2");
    press(home);
    // This is about 15.6 points away (the root of 100 + 144), just short of 16, so the head stays.
    // The next move, 18 points away, picks it up.
    move(home + Point { 10, -12 });
    EXPECT_EQ(placeOf("piece2"), home);
    move(home + Point { 18, 0 });
    EXPECT_NEAR(placeOf("piece2").x, home.x + 18, 1);
    // The finger leaves the map at the bottom. Only the height is held at the edge, while x still
    // follows the finger.
    move(home + Point { 30, -400 });
    EXPECT_NEAR(shown("piece2")->getPosition().y, 96 * 0.4, 0.01);
    EXPECT_NEAR(placeOf("piece2").x, home.x + 30, 1) << "it slides along the edge";

    press(placeOf("piece0"), 1); // a second finger can't pick up a figure
    release(placeOf("piece0"), 1);
    // There is no other head here to swap with, so the head returns home and nothing is sent. The
    // press alone is enough to select the general.
    release(home + Point { 30, -400 });
    EXPECT_EQ(placeOf("piece2"), home);
    EXPECT_EQ(shown("piece2")->getZOrder(), 0);
    EXPECT_TRUE(shown("piece2.chose_light"));
    EXPECT_FALSE(uploaded());
}

TEST_F(BoardTest, ASwapTakesTheWholeColumnAlongAndARefusalUndoesIt)
{
    PLAY("goto Formation");
    // The weapon in column 1 before the swap. Afterwards the same id has to be in column 0.
    const int weapon = formation().getBattleGeneralEquipId(0, 1);
    // The general in column 1 has a slot for an assist, and the general in column 0 has none. When they swap places,
    // the slot moves with its general.
    PLAY("drag piece1 to piece0; until idle; expect generalName Aster");
    EXPECT_EQ(confirmed(), (Lineup { 125, 11, 85, 95, 15 }));
    EXPECT_EQ(formation().getAssistGeneralIndex(false), (Lineup { 13, kAssistLocked, 22, -1, kAssistLocked }));
    EXPECT_EQ(formation().getBattleGeneralEquipId(0, 0), weapon);
    EXPECT_FALSE(shown("equip1.aura")) << "nothing is new on him";

    // Without the refusal, this drag would swap 125 and 15. The edited formation has to return to
    // the one that the server confirmed before.
    PLAY("server refuse USERGENERAL_BATTLEARRAY_CHANGE; drag piece4 to piece0; until idle; expect generalName Aster");
    EXPECT_EQ(edited(), (Lineup { 125, 11, 85, 95, 15 }));
}

TEST_F(BoardTest, AMapOfThreeHasTheMiddleColumns)
{
    // Columns 0 and 4 don't exist on this map, so piece0 to piece2 stand for columns 1 to 3. Aster
    // (125) is in column 2 and therefore piece1.
    receive({ -1, -1, 125, 85, -1 }, kCampfire, { kCampfire });
    PLAY("goto Formation; expect generalName Aster; not until member piece3");
    EXPECT_TRUE(shown("piece1.chose_light")) << "the first who is there";
    PLAY("goto FormationMap");
    drag(placeOf("piece2") + kChest, placeOf("piece0") + kChest);
    // The drag went from column 3 to the empty column 1, so 85 moves there and leaves column 3
    // empty. That is the column for which the tap below asks.
    EXPECT_EQ(edited(), (Lineup { -1, 85, 125, -1, -1 }));
    press(placeOf("piece2") + kChest);
    release(placeOf("piece2") + kChest);
    EXPECT_EQ(game->CurViewID(), kGeneralsView) << "an empty place asks at once";
    EXPECT_EQ(formation().getCurrentChangeManColumIndex(), 3);
}

TEST_F(BoardTest, AFigureIsCarriedWhereItWasGrippedAndNoDragIsATap)
{
    PLAY("goto FormationMap");
    const auto feet = placeOf("piece0"), other = placeOf("piece2");
    PLAY("tap piece0.compareBtn; until member piece0.changeManBtn");
    // The figure is gripped at the chest and moved by the distance between the two places, so its
    // feet have to arrive at the other figure's feet. The figure below turns translucent until the
    // drag leaves it.
    press(feet + kChest);
    move(other + kChest);
    EXPECT_NEAR(placeOf("piece0").y, other.y, 1);
    EXPECT_EQ(shown("piece2.generalModel")->getOpacity(), 100);
    move(feet + kChest);
    EXPECT_EQ(shown("piece2.generalModel")->getOpacity(), 255);
    // The finger is back where it started, but it has dragged in between. So this is neither a
    // swap nor a tap, and the button from the earlier tap is gone.
    release(feet + kChest);
    EXPECT_FALSE(shown("changeManBtn"));

    // A cancelled touch counts neither as a tap nor as a drop.
    press(feet + kChest);
    Input::cancel();
    step();
    EXPECT_FALSE(shown("changeManBtn"));
    EXPECT_EQ(edited(), kAdvancedLineup);

    // The first tap on a figure shows its button and removes the one on the figure tapped before.
    // Another tap on the same figure opens the list of generals for its column.
    PLAY("tap piece1.compareBtn; tap piece3.compareBtn; not until member piece1.changeManBtn");
    PLAY("tap piece3.compareBtn; until view Generals");
    EXPECT_EQ(formation().getCurrentChangeManColumIndex(), 3);
    drag(feet + kChest, other + kChest);
    EXPECT_EQ(edited(), kAdvancedLineup) << "a popup covers the board";
}

TEST_F(BoardTest, TheFixedMapHasFiveEmptyHeads)
{
    auto* map = BattleArray_MapLayer::create(kCampfire);
    ASSERT_TRUE(map);
    EXPECT_TRUE(map->getHead(4));
    EXPECT_FALSE(map->isTouchEnabled());
}
