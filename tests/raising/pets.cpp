/*
 * Plays the screens where pets are raised, and changes the player's silver, souls and pets from
 * the server's side while a screen is open, so the screen has to follow. Each test is one
 * continuous session: a PLAY starts with the screen and the stock that the one before it left, so
 * its steps can't be reordered. PetManager is used directly only for a pet's stage, once to check
 * an evolution and once to force the last stage.
 */
#include "ModelManager/pets/PetManager.h"
#include "tests/support/play.h"

namespace {

class RaisingTest : public PlayTest {
protected:
    RaisingTest()
        : PlayTest(160, 240)
    {
    }
};

TEST_F(RaisingTest, ARowOfSoulsOffersWhatTheySufficeFor)
{
    // Counts above 999 are shortened to "999+". Taking one of the 1000 souls away leaves 999,
    // which is still written in full.
    PLAY("server give petsoul \"Lumen\" 1000; goto Pets; tap \"Souls\"; expect list_table_01[0].fight_num 999+/40");
    PLAY("server give petsoul \"Lumen\" -1; expect list_table_01[0].fight_num 999/40");
    PLAY(
        "server give pet \"Lumen\" 1; expect list_table_01[0].content_str \"Evolve\"; tap list_table_01[0].action_btn");
    PLAY("until view PetEvolution; expect petjie +0; expect add0 +0; tap backbtn");
    PLAY("expect list_table_01[4].fight_num 12/50; not tap list_table_01[4].action_btn");
}

TEST_F(RaisingTest, FeedingHandlesMissingSilverSoulsAndPets)
{
    PLAY("server push player silver=0; show my pet \"Button\"; tap \"Level Up\"; tap auto; tap mix; "
         "until text \"short of silver\"");
    PLAY("server push player silver=900; expect goldnum 900; expect costgoldnum 500");
    // Souls that were already chosen disappear from the stock, so the choice and its price must
    // shrink with them: from 500 to 200, and then to 0, where nothing is left to mix.
    PLAY("server give petsoul \"Button\" -21; expect costgoldnum 200; expect tablesource[1].numLabel01 0");
    PLAY("server give petsoul \"Button\" -2; expect costgoldnum 0; not tap mix");
    // The pet is gone before the tap on mix, so the silver must stay at 900.
    PLAY("server give pet \"Button\" -1; tap auto; tap mix; until idle; expect goldnum 900; tap backbtn; until view "
         "PetDetail");
}

TEST_F(RaisingTest, ValuableThingsAreAskedAbout)
{
    PLAY("server push player silver=100000; show my pet \"Puddle\"; tap \"Level Up\"; "
         "tap tablesource[5].iconButton; tap mix");
    PLAY("until text $ReallyFeedValuables; tap \"OK\"; until text \"Well fed!\"; tap backbtn");
    PLAY("server give pet \"Lumen\" 1; show my pet \"Lumen\"; tap \"Rebirth\"; tap button; until text "
         "$ReallyStartPetOver; tap \"Yes\"");
    PLAY("until text \"as young as\"; tap button; tap \"Cancel\"; until view PetRebirth");
}

TEST_F(RaisingTest, EvolutionHandlesRefusalsLossesAndDoubleTaps)
{
    PLAY("server push player silver=0; show my pet \"Puddle\"; tap \"Evolve\"; tap do_evolution; "
         "until text \"short of\"");
    PLAY("server push player silver=100000; server refuse PET_JINJIE No.; tap do_evolution; until text No.");
    // This copies the number, because the evolution changes the stage in the manager. Two taps
    // 0.33 seconds apart must raise it by one, not by two.
    const int stage = PetManager::Instance()->getPetGridByPetID(4)->stage;
    PLAY("doubletap do_evolution 0.33; until text \"Evolved!\"; wait 1");
    EXPECT_EQ(PetManager::Instance()->getPetGridByPetID(4)->stage, stage + 1);
    PLAY("tap do_evolution; until idle; server give pet \"Puddle\" -1; until gone do_evolution; tap backbtn");
}

TEST_F(RaisingTest, TheLastStageAsksForNothingMore)
{
    PLAY("show my pet \"Puddle\"; tap \"Evolve\"; until member do_evolution");
    // This writes into the manager's own data, which the open screen doesn't notice. The gift in
    // the next step makes it refresh.
    const_cast<CProto::PetGrid*>(PetManager::Instance()->getPetGridByPetID(4))->stage = 5;
    PLAY("server give \"Moon Milk\" 1; until member last_stage; until gone returntable; not tap do_evolution");
}

TEST_F(RaisingTest, ComposingSurvivesWantRefusalAndLoss)
{
    // The price is 1000: 999 is one too little, and 1000 leaves exactly 0 at the end.
    PLAY("server push player silver=999; goto Compose; tap auto; tap mix; until text \"short of silver\"");
    PLAY("server push player silver=1000; server give 4420341 -2; until gone icon1.iconSprite");
    PLAY("until member icon2.iconSprite; tap sort0; tap auto; tap mix; expect goldnum 0");
}

}
