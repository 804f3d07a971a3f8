/*
 * Checks how the state bits of a place decide its open level, its mark and what the stage screen
 * says. tellFirstPlace gives the manager a record for place 0, also while the screen is open, so
 * that a level can close under the player's hands.
 */
#include "Framework/CGame.h"
#include "ModelManager/AdventureIds.h"
#include "ModelManager/adventures/YouliManager.h"
#include "ModelManager/adventures/YunyouManager.h"
#include "tests/support/play.h"

using namespace CProto;

namespace {

class WanderingTest : public PlayTest {
protected:
    void tellFirstPlace(uint32_t state)
    {
        ZQCMD_CSC_YUNYOU_ONE_STAGE_INFOSC one;
        one.stage = { 0, state, 4001, 4002, 4003 };
        road->parse_ZQCMD_CSC_YUNYOU_ONE_STAGE_INFOSC(one);
    }

    YunyouManager* road = YunyouManager::Instance();
};

TEST_F(WanderingTest, TheFirstKnownBitDecides)
{
    // 6 is 4 + 2 and goes by the 4, 12 is 8 + 4 and goes by the 8. 9 is 8 + 1: the level is 3 as
    // for 12, but the 1 changes the mark.
    for (auto [state, level, mark] : { std::tuple { 0, 1, "icon_pt_c" }, { 2, 1, "icon_pt" }, { 6, 2, "icon_kn" },
             { 12, 3, "icon_em" }, { 9, 3, "icon_tg" } }) {
        tellFirstPlace(state);
        EXPECT_EQ(road->getCurStageOpenLevel(), level) << state;
        EXPECT_STREQ(YunyouManager::progressOf(road->getYunyouDataDynamicById(0)).mark, mark);
    }
    EXPECT_FALSE(road->getCurStageInfo(4));
}

TEST_F(WanderingTest, ALevelThatClosesUnderItsTabSaysWhy)
{
    tellFirstPlace(8);
    PLAY("open WanderingStage; expect titlename \"Ditch Inn 3\"; tap prop_tab.yeqian_btn");
    // Level 3 was open with 8 and isn't with 4. The change comes while another tab is shown, so it
    // must be noticed on the way back.
    tellFirstPlace(4);
    PLAY("tap xianyuan_tab.yeqian_btn; until text $WinOnNormalFirst; expect titlename \"Ditch Inn 1\"");
}

TEST_F(WanderingTest, APlaceWithoutARecordIsClosed)
{
    // An empty message leaves the manager without a record for the place that is tapped.
    road->parse_ZQCMD_CSC_YUNYOU_ALL_STAGE_INFOSC({});
    YouliManager::Instance()->select(kWanderingAdventure);
    PLAY("goto Adventure; tap place1.scenebtn; until text $StageClosed");
}

}
