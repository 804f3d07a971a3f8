/*
 * Plays the screens for practice, training, fates and teaching, and checks their labels, buttons
 * and effects on the player's data. PLAY runs scripts of taps and waits, while the tests read
 * labels and managers directly in between. Several tests change a general's data in the client
 * first and then open the screen again, so that it is built from the changed values.
 */
#include "engine/input/input.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/Cultivation/GeneralPractiseView.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/generals/GeneralManager.h"
#include "network/protocol/GeneralGrowthMessages.h"
#include "tests/support/play.h"

#include <algorithm>

namespace {

constexpr int kAster = 125, kPip = 40;

class CultivationScreensTest : public PlayTest {
protected:
    // These two functions make a general's data writable, so that tests can set values that the server never sends. The
    // next login restores the data.
    static general::generaldata& record(int id)
    {
        return const_cast<general::generaldata&>(*GeneralManager::Instance()->getGeneralDataByID(id));
    }
    static general::generalinfo& row(int id)
    {
        return const_cast<general::generalinfo&>(*GeneralManager::Instance()->getGeneralInfoByID(id));
    }
    // Closes whatever is open, so that labels found later belong to this screen. The general is
    // set before the view is shown, and the step gives the view time to appear.
    void open(unsigned view, int general)
    {
        game->ClosePopups();
        GeneralManager::Instance()->setGeneralDetailData(general);
        game->ShowPopup(view);
        step(0.3);
    }
    static bool isRed(const char* label) { return shown(label)->getColor() == engine::Color { 255, 0, 0 }; }
};

TEST_F(CultivationScreensTest, AStepOfPracticeTellsItsBonuses)
{
    // A type of -1 means no bonus, whatever its value. Fight values are tenths of a percent
    // without the fraction, so 155 reads 15%. Fight type 7 is unknown and left out, but the
    // unknown base type 5 still shows its value, without a name.
    struct {
        int fight, fightValue, base, baseValue;
        const char* text;
    } const cases[] = { { 0, 155, -1, 0, "Gained: Critical rate +15%" }, { -1, 0, 1, 30, "Gained: Attack+30" },
        { 4, 20, 0, 5, "Gained: Accuracy rate +2%, Health+5" }, { 7, 20, 5, 5, "Gained: +5" }, { -1, 9, -1, 9, "" } };
    for (auto [fight, fightValue, base, baseValue, text] : cases) {
        general::practicelevelinfo step;
        step.set_add_fight_attr_type(fight);
        step.set_add_fight_attr_val(fightValue);
        step.set_add_attr_type(base);
        step.set_add_attr_val(baseValue);
        EXPECT_EQ(GeneralPractiseView::describeBonuses(step), text);
    }
}

TEST_F(CultivationScreensTest, PracticeHasItsBeginningAndItsEnds)
{
    open(kPracticeView, kPip);
    EXPECT_FALSE(shown("node_rebuild"));

    record(kAster).set_practice_level(10); // the game's limit, although the table has one more level
    open(kPracticeView, kAster);
    EXPECT_TRUE(shown("fullmsg") && shown("rebuild_node") && !shown("cost0") && !shown("practise_node"));

    record(kAster).set_practice_level(1);
    record(kAster).set_practice_growth_value(125);
    open(kPracticeView, kAster);
    // The limit holds for the special ball only: btn_ok can't be tapped with it, but after a
    // change to the normal ball the step goes through.
    PLAY("tap ball_btn_special; until member limited; not tap btn_ok; tap ball_btn_normal; tap btn_ok; until text "
         "\"Practice pays off!\"");
}

TEST_F(CultivationScreensTest, PracticeIgnoresItsButtonsUntilItHasCaughtUpAndThenForetellsAnew)
{
    open(kPracticeView, kAster);
    PLAY("server give \"Practice Medal\" -45; tap btn_quit; until view Practice; expect normal_item_own_01 15");
    EXPECT_FALSE(isRed("normal_item_own_01"));
    // Fifteen medals were just enough, so losing one turns the number red. The changes of ball
    // around it make the screen work out its forecast again.
    PLAY("tap ball_btn_special; server give \"Practice Medal\" -1; wait 1; tap ball_btn_normal");
    EXPECT_TRUE(isRed("normal_item_own_01"));
    EXPECT_EQ(textOf("general_health_2"), "12064");
}

TEST_F(CultivationScreensTest, ListsOfAttributesMayBeTooShortOrTooLong)
{
    // Only the first two attributes are left, so speed has no value and reads 0. The missing
    // maximum reads 0 as well, and the surplus rate has no attribute to belong to.
    record(kAster).mutable_attr_basic()->Truncate(2);
    record(kAster).clear_kungfu_base_attrs();
    row(kAster).add_basic_rate(1000);
    open(kTrainingView, kAster);
    EXPECT_EQ(textOf("general_speed"), "0 (+0 max 0)");
    open(kPracticeView, kAster);
    EXPECT_EQ(textOf("general_speed"), "0");

    // Now only the first attribute has a rate. Attack, the second, therefore stays as it is in the
    // forecast, and defence has not even a value to add a bonus to.
    row(kAster).mutable_basic_rate()->Truncate(1);
    open(kPracticeView, kAster);
    EXPECT_EQ(textOf("general_attack_2"), textOf("general_attack"));
    EXPECT_EQ(textOf("general_defense_2"), "0") << "nor the step's own bonus";
}

TEST_F(CultivationScreensTest, TrainingShowsTheLastChangeOfAnAttributeAndKeepsThemAll)
{
    const int attack = int(record(kAster).attr_basic(1));
    open(kTrainingView, kAster);
    CProto::ZQCMD_CSC_TRAININGSC reply;
    reply.general_id = kAster;
    // Attribute 1 changes twice: the label shows the last change, -2, while the total is 7 - 2 =
    // 5. A change of 0 gets no label, and 5 lies past the five attributes, which count from 0.
    reply.changes = { { 1, 7 }, { 1, -2 }, { 2, 0 }, { 5, 9 } };
    // The reply goes straight to the manager, so the server knows nothing of this training.
    YuanManager::Instance()->trainResult(reply);
    EXPECT_EQ(textOf("general_attack"), engine::format("%d (+48)", attack));
    EXPECT_EQ(textOf("general_attack_2"), "- 2");
    EXPECT_FALSE(shown("+ 0") || shown("- 0"));
    PLAY("tap btn_train_ok");
    // The new value appears at once, before the server has answered. The refusal then puts the old
    // one back.
    EXPECT_TRUE(textOf("general_attack").starts_with(engine::format("%d (+48 max ", attack + 5)));
    PLAY("until idle");
    EXPECT_TRUE(textOf("general_attack").starts_with(engine::format("%d (+48 max ", attack))) << "it was refused";
}

TEST_F(CultivationScreensTest, AFateNeedsACardThatIsChosenOnThisScreen)
{
    PLAY("show my general \"Finch\"; tap xianyuan_tab.action_btn; tap fujiaBtn; tap right_select_btn; tap \"Choose\"; "
         "tap btn_exit");
    // The card chosen for Finch must not carry over to Aster, so the button stays out of reach
    // until a card is chosen here.
    PLAY("show my general \"Aster\"; tap xianyuan_tab.action_btn; tap fujiaBtn; not tap btn_fujia");
    PLAY("tap right_select_btn; tap \"Choose\"; tap btn_fujia; until view FateResult; logout; login");
    EXPECT_FALSE(YuanManager::Instance()->getFadeInfo(0)) << "the card is still known after a logout";
}

TEST_F(CultivationScreensTest, TheSecondOfTwoSlowTapsTiesNoSecondFate)
{
    PLAY("show my general \"Finch\"; tap xianyuan_tab.action_btn; tap fujiaBtn; tap right_select_btn; tap \"Choose\"");
    PLAY("tap btn_fujia; until view FateResult; wait 0.2");
    const auto silver = Character::Instance()->getSilver();
    // This tap comes 0.2 seconds after the result opened and must cost nothing. The same button
    // costs silver after a wait, which shows that it was the early tap that was ignored and that
    // the button does work.
    engine::Input::tap(shown("btn_redo"));
    PLAY("until idle; wait 1");
    EXPECT_EQ(Character::Instance()->getSilver(), silver);
    PLAY("tap btn_redo; until idle; wait 1");
    EXPECT_LT(Character::Instance()->getSilver(), silver);
}

TEST_F(CultivationScreensTest, APickedTeacherFindsNoScreenThatHasClosed)
{
    open(kTeachingView, kPip);
    PLAY("tap btn_head; until view Selection");
    // Closes the teaching screen beneath the open selection. The choice then comes back to a
    // screen that is gone, and no teacher may be remembered.
    game->ClosePopup(kTeachingView);
    PLAY("wait 0.1; tap \"Choose\"; until view Home");
    EXPECT_EQ(YuanManager::Instance()->getTransmitIndex(), -1);
}

TEST_F(CultivationScreensTest, EachCelebratedLevelHasFeaturesToShow)
{
    auto* features = ButtonManager::Instance();
    for (int level = 4; level <= 60; ++level) {
        Character::Instance()->setLevel(level);
        EXPECT_FALSE(features->getNews().empty() && features->getDefaults().empty()) << level;
        // std::ranges::includes needs both lists in rising order. Every feature shown as new must
        // be among those that open at this level.
        EXPECT_TRUE(std::ranges::includes(features->getLvOpenFuncs(level), features->getNews())) << level;
    }
}

}
