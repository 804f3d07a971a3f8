#include "engine/ui/control.h"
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
    PLAY("server give petsoul 10 1000; goto 158; tap $795; expect list_table_01[0].fight_num 999+/40");
    PLAY("server give petsoul 10 -1; expect list_table_01[0].fight_num 999/40");
    PLAY("server give pet 10 1; expect list_table_01[0].content_str $780; tap list_table_01[0].action_btn");
    PLAY("until view 161; expect petjie +0; expect add0 +0; tap backbtn");
    PLAY("expect list_table_01[4].fight_num 12/50; not tap list_table_01[4].action_btn");
}

TEST_F(RaisingTest, FeedingSurvivesWantRefusalAndLoss)
{
    PLAY("server push 201 silver=0; show my pet 1; tap $779; tap auto; tap mix; until text \"short of silver\"");
    PLAY("server push 201 silver=900; expect goldnum 900; expect costgoldnum 500");
    PLAY("server give petsoul 1 -21; expect costgoldnum 200; expect tablesource[1].numLabel01 0");
    PLAY("server give petsoul 1 -2; expect costgoldnum 0; not tap mix");
    PLAY("server give pet 1 -1; tap auto; tap mix; until idle; expect goldnum 900; tap backbtn; until view 160");
}

TEST_F(RaisingTest, ValuableThingsAreAskedAbout)
{
    PLAY("server push 201 silver=100000; show my pet 4; tap $779; tap tablesource[5].iconButton; tap mix");
    PLAY("until text $792; tap $152; until text $800; tap backbtn");
    PLAY("server give pet 10 1; show my pet 10; tap $781; tap button; until text $784; tap $60");
    PLAY("until text \"as young as\"; tap button; tap $66; until view 166");
}

TEST_F(RaisingTest, EvolutionSurvivesWantRefusalAndLossAndRestsAfterItself)
{
    PLAY("server push 201 silver=0; show my pet 4; tap $780; tap do_evolution; until text \"short of\"");
    PLAY("server push 201 silver=100000; server refuse 624 No.; tap do_evolution; until text No.");
    PLAY("tap do_evolution; until text $798");
    EXPECT_FALSE(engine::as<engine::Control>(shown("do_evolution"))->isEnabled()) << "a slow double tap";
    PLAY("tap do_evolution; until idle; server give pet 4 -1; until gone do_evolution; tap backbtn");
}

TEST_F(RaisingTest, TheLastStageAsksForNothingMore)
{
    PLAY("show my pet 4; tap $780; until member do_evolution");
    const_cast<CProto::PetGrid*>(PetManager::Instance()->getPetGridByPetID(4))->stage = 5;
    PLAY("server give 4448001 1; until member last_stage; until gone returntable; not tap do_evolution");
}

TEST_F(RaisingTest, ComposingSurvivesWantRefusalAndLoss)
{
    PLAY("server push 201 silver=999; goto 68; tap auto; tap mix; until text \"short of silver\"");
    PLAY("server push 201 silver=1000; server give 4420341 -2; until gone icon1.iconSprite");
    PLAY("until member icon2.iconSprite; tap sort0; tap auto; tap mix; expect goldnum 0");
}

}
