// The screen that compares the player's formation with the enemy's before a fight.

#include "engine/base/log.h"
#include "Model/stage.pb.h"
#include "ModelManager/campaign/PveManager.h"
#include "tests/formation/formation.h"

using namespace engine;

namespace {

constexpr int kSomeStage = 107;

class CompareTest : public FormationTest {
protected:
    void openFromTower()
    {
        // Set before the screen opens. The kind decides where the screen leads when it's closed:
        // kind 0 to the stage, kind 1 to the home view.
        formation().setBattleArrayCmpDlgType(1, kSomeStage);
        PLAY("open FormationCompare; wait 0.2");
    }

    static bool fought() { return isLogged("CREATE DP CMD[1103]"); } // whether the game has requested the tower's fight
};

}

TEST_F(CompareTest, EveryPageShowsTheEditedFormationWhichTheFightSaves)
{
    receive({ 11, 125, -1, 95, 15 }, kLongTable, { kGooseFlight, kLongTable, kWindmill });
    openFromTower();
    PLAY("until member enemyNode.elementImg; not until member piece2; shot compare.png");
    // Column 2 is empty and shows no piece, so placeOf() can't find it. It lies halfway between
    // the first and the last column, and 11 is dropped there.
    drag(placeOf("piece0"), (placeOf("piece0") + placeOf("piece4")) * 0.5f);
    // Windmill is the last of the three maps, so the arrow to the right disappears. Up to the tap
    // on the fight's button, neither the swap nor the new map has been sent.
    PLAY("tap small_jt_r.commonArrowBtn; expect mymapname Windmill; not until member small_jt_r");
    EXPECT_TRUE(shown("piece2"));
    EXPECT_FALSE(shown("piece0"));
    EXPECT_FALSE(uploaded());
    PLAY("tap button; until view Home");
    EXPECT_TRUE(uploaded() && fought());
    EXPECT_EQ(edited(), (Lineup { -1, 125, 11, 95, 15 }));
    EXPECT_EQ(formation().getNewBattleMapId(), kWindmill);
}

TEST_F(CompareTest, AnyOtherWayOutForgetsMapAndSwaps)
{
    // Each round swaps two generals and pages from Long Table to Goose Flight, then leaves without
    // a fight. The next round can only start from Long Table again if the changes were dropped.
    for (auto [kind, way, view] :
        { std::tuple { 0, "tap closebtn", kStageView }, { 0, "back", kStageView }, { 1, "tap backbtn", kHomeView } }) {
        game->ClosePopups();
        formation().setBattleArrayCmpDlgType(kind, kSomeStage);
        PLAY("open FormationCompare; wait 0.2; drag piece0 to piece1; tap small_jt_l.commonArrowBtn");
        EXPECT_EQ(formation().getNewBattleMapId(), kGooseFlight);
        PLAY("%s; until view %d", way, view);
        EXPECT_FALSE(formation().isBattleArrayDataChanged()) << way;
    }
    EXPECT_FALSE(uploaded());
}

TEST_F(CompareTest, AMapThatIsNotOwnedStaysUntilThePlayerPages)
{
    // The formation uses Windmill, but the player owns only Long Table. Fighting without paging
    // changes nothing, so there is nothing to upload.
    receive(kAdvancedLineup, kWindmill, { kLongTable });
    openFromTower();
    EXPECT_FALSE(shown("commonArrowBtn"));
    PLAY("tap button; until view Home");
    EXPECT_TRUE(fought());
    EXPECT_FALSE(uploaded());
}

TEST_F(CompareTest, WithoutACurrentStageThereIsNoFight)
{
    // With no stage selected, a tap on the fight's button has to leave the screen open.
    PveManager::Instance()->setCurrentStageIndex(-1);
    formation().setBattleArrayCmpDlgType(0, -1);
    PLAY("open FormationCompare; tap button; wait 0.1; until view FormationCompare");
    EXPECT_FALSE(shown("elementImg"));
}
