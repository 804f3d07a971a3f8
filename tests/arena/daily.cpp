/*
 * Tests the daily fights: their badges, closed difficulties, layout and stage strengths, and the
 * treasure bowl's reply. State comes from replies parsed directly or from the scripted server, and
 * the screens are then played and read back. `enter` passes through Home first, so that the
 * adventure opens afresh with the mode just selected, even the second time in one test.
 */
#include "engine/node/node.h"
#include "GameUI/common/Hub.h"
#include "Model/stage.pb.h"
#include "ModelManager/AdventureIds.h"
#include "ModelManager/adventures/EnergyStageManager.h"
#include "ModelManager/adventures/TreasureBowlManager.h"
#include "ModelManager/adventures/YouliManager.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/NoticeManager.h"
#include "network/protocol/ActivityMessages.h"
#include "network/protocol/EnergyStageMessages.h"
#include "network/protocol/GodGeneralMessages.h"
#include "tests/support/play.h"

using namespace CProto;

namespace {

class DailyFightTest : public PlayTest {
protected:
    void enter(int mode)
    {
        PLAY("goto Home");
        YouliManager::Instance()->select(mode);
        PLAY("goto Adventure; until idle");
    }

    EnergyStageManager* stages = EnergyStageManager::Instance();
    TreasureBowlManager* bowl = TreasureBowlManager::Instance();
};

TEST_F(DailyFightTest, AllButTheBowlMarkTheButtonBarWhileFightsAreLeft)
{
    for (int mode : { kArenaAdventure, kEarthVeinsAdventure, kTrialCaveAdventure, kTreasureBowlAdventure }) {
        ZQCMD_SC_ACTIVITYS_SYNSC sync;
        // In the adventure `mode`, the player has one fight left today. In all others, none is left.
        for (uint16_t id : { 0, 1, 4, 5, 28 })
            sync.activities.push_back({ .type = id, .usedCount = uint8_t(id == mode ? 4 : 6), .totalCount = 5 });
        // Four used of five leaves a badge of 1. Six used of five must give 0, not a count below
        // zero.
        NoticeManager::Instance()->parseActivityRemainTime(sync);
        EXPECT_EQ(adventureMode(mode).marksButtonBar, mode != kTreasureBowlAdventure);
        for (int id : { 1, 4, 5, 28 })
            EXPECT_EQ(adventureMode(id).badge().count, id == mode) << mode << ' ' << id;
    }
}

TEST_F(DailyFightTest, FlagsCloseDifficultiesOfTheCaveOnly)
{
    stages->parseOpen(kTrialCaveAdventure, { 6, 5, { 1, 1, 1, 0, 1, 1 }, 7 });
    // A shorter list changes just the flags it has. The first reply leaves 1, 1, 1, 0 and its two
    // surplus flags are ignored; this one turns the first flag off, which gives 0, 1, 1, 0.
    stages->parseOpen(kTrialCaveAdventure, { 6, 5, { 0 }, 7 });
    EXPECT_EQ(stages->dayOf(kTrialCaveAdventure).isOpen, (std::array { false, true, true, false }));
    EXPECT_EQ(stages->dayOf(kTrialCaveAdventure).fightsLeft, 0);
    PLAY("open TrialCaveLevels; tap btn0; until text $DifficultyClosed; tap \"OK\"; tap btn_close");

    // The same flags don't close anything here: with all four at 0, the tap still reaches the
    // server, whose refusal text proves it.
    stages->parseOpen(kEarthVeinsAdventure, { 0, 5, { 0, 0, 0, 0 }, 7 });
    PLAY("open EarthVeinsLevels; server refuse DIMAI_CHALLENGE Asked all the same; tap btn3; "
         "until text \"Asked all the same\"");
}

TEST_F(DailyFightTest, TheSentenceMakesRoomForItsNumbers)
{
    // Three digits make the number wider than usual, so the words after it must move to 10 past
    // its right edge.
    PLAY("server attempts TrialCave 100");
    enter(kTrialCaveAdventure);
    auto* number = shown("lefttime");
    EXPECT_NEAR(shown("tips3")->getPosition().x, number->getPosition().x + number->getContentSize().width + 10, 1);
}

TEST_F(DailyFightTest, TheStagesAreAsStrongAsTheListsSay)
{
    auto powerOf = [](int stage) { return int(PveManager::Instance()->getStageById(stage)->npc_fight_ability()); };
    // The power is stored twice, in the stage table and in the global lists, so a change to one
    // needs the same change in the other.
    for (int difficulty = 0; difficulty < EnergyStageManager::kDifficulties; ++difficulty) {
        EXPECT_EQ(powerOf(7101 + difficulty), GlobalManager::Instance()->getDimaiZhanli(difficulty));
        EXPECT_EQ(powerOf(7201 + difficulty), GlobalManager::Instance()->getTormavenZhanli(difficulty));
    }
}

TEST_F(DailyFightTest, TheBowlsKeeperWaitsForTheServerUnlessHisStageIsUnknown)
{
    PLAY("server refuse ACTIVITY_TREASURE_BOWL_INFO");
    enter(kTreasureBowlAdventure);
    EXPECT_FALSE(shown("sprite_general"));

    ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_INFOSC reply;
    reply.alreadyCount = 5;
    // Subtracting the 5 used from this total would overflow an int, yet the label must say 0.
    // Stage -7 is unknown, and the keeper still has to appear.
    reply.totalCount = INT_MIN;
    reply.stageId = -7;
    bowl->parseOpen(reply);
    PLAY("server refuse ACTIVITY_TREASURE_BOWL_INFO");
    enter(kTreasureBowlAdventure);
    EXPECT_TRUE(shown("sprite_general"));
    PLAY("expect label_last_count 0; not tap button");
}

}
