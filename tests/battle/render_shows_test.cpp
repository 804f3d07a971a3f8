/*
 * Plays battle actions on a field of cards and checks what is on screen at chosen moments. Many
 * tests build a script with lineUp, give it to queue for a ticket, move time on with playTo and
 * then look at the cards, effects and gauges; the ticket tells whether the action is over. Others
 * call an action's play themselves. The cards of the first side have the lowest indices, so a
 * line-up of 2 and 3 gives cards 0 and 1 against 2, 3 and 4.
 */
#include "Battle/render/actions/BattleActionHeJi.h"
#include "Battle/render/actions/BattleActionPhysical.h"
#include "Battle/render/actions/Openings.h"
#include "Battle/render/actions/subActions/BattleActionHurt.h"
#include "Battle/render/battle_ui/BattleUI.h"
#include "Battle/render/battle_ui/BattleUI_SpeedOrder.h"
#include "engine/action/action.h"
#include "engine/draw/progress_timer.h"
#include "engine/text/bitmap_label.h"
#include "tests/battle/render_field.h"

using namespace engine;

class ShowTest : public FieldTest {
protected:
    std::string cardsInSight() const // returns "x" for each visible card, and "." for each hidden one
    {
        std::string sight;
        // Ends at the first index without a card. A fading card counts as visible as soon as the
        // opacity of its body is above 0.
        for (int i = 0; field->getCard(i); ++i)
            sight += card(i).isVisible() && card(i).getBody()->getOpacity() > 0 ? 'x' : '.';
        return sight;
    }
    float health(int index) const { return card(index).getHPBar()->getProgressTimer()->getPercentage(); }
};

TEST_F(ShowTest, TheEncounterSinglesOutAnEnemyAndThenShowsThemAll)
{
    auto script = lineUp(kTitleShowAction, 2, 3);
    // Puts the script for the last enemy, card 4, in front. The action singles out the target of
    // the first hurt script, so card 4 is the one in sight below.
    std::swap(script.hurtScripts[0], script.hurtScripts[2]);
    field->setVisible(false);
    auto ticket = queue(script);
    EXPECT_TRUE(field->isVisible());
    EXPECT_EQ(cardsInSight(), "....x");
    EXPECT_AT(card(4).toWorldSpace({}), kGameMiddle);
    EXPECT_EQ(field->getScaleRoot()->getScale(), 2.8f);

    // The two times enclose the end of the action: the HUD appears and the ticket finishes
    // somewhere between them.
    playTo(1.26);
    EXPECT_FALSE(field->getUI()->isVisible() || field->isFinished(ticket));
    playTo(1.44);
    EXPECT_TRUE(field->getUI()->isVisible() && field->isFinished(ticket));
    EXPECT_EQ(cardsInSight(), "..xxx");
    EXPECT_AT(field->getCardRoot()->toWorldSpace({}), 0, 0);
}

TEST_F(ShowTest, AnEncounterWithNobodyStillBringsTheHud)
{
    field->setVisible(false);
    // Played directly with an empty script, the action has nobody to single out, but still returns
    // the time it takes.
    EXPECT_FLOAT_EQ(BattleActionTitleShow().play(*field, {}), 0.4f);
    playTo(0.4);
    EXPECT_TRUE(field->getUI()->hasVisibleParents());
}

TEST_F(ShowTest, CardsEnterInTurnAndAMissingOneKeepsItsGap)
{
    auto script = lineUp(kCardShowAction, 4, 0);
    // No card has the index 99, but it still takes a turn. Cards appear about 0.1 s apart, so
    // without the gap the third would already be in sight at 0.56.
    script.attackIndices = { 0, 1, 99, 2, 3 };
    field->hideAllActors();
    // Taken before the action starts, because the entrance moves and distorts the card; afterwards
    // all of that must be undone.
    Point home = card(3).getPosition();
    auto ticket = queue(script);
    for (auto [time, sight] :
        { std::pair { 0.26, "...." }, { 0.36, "x..." }, { 0.56, "xx.." }, { 0.66, "xxx." }, { 0.76, "xxxx" } }) {
        playTo(time);
        EXPECT_EQ(cardsInSight(), sight) << time;
    }
    playTo(1.64);
    EXPECT_FALSE(field->isFinished(ticket));
    playTo(1.74);
    EXPECT_TRUE(field->isFinished(ticket));
    EXPECT_AT(card(3).getPosition(), home);
    EXPECT_AT(card(3).getBody()->getPosition(), 0, 0);
    EXPECT_EQ(card(3).getBody()->getTrapezoidH(), 1);
    EXPECT_FALSE(effect(field, ".ccbi"));
}

TEST_F(ShowTest, TheAmbushIsOverWithinItsOpening)
{
    auto ticket = queue(lineUp(kSneakAttackAction, 3, 2));
    playTo(1);
    // Both sides are hidden at first, and the enemies, cards 3 and 4, come into sight before the
    // ambushers.
    EXPECT_EQ(cardsInSight(), ".....");
    playTo(1.4);
    EXPECT_EQ(cardsInSight(), "...xx");
    EXPECT_AT(effect(field, "touxi_languang")->getPosition(), card(0).getPosition() + Point { 0, -200 });
    playTo(1.8);
    EXPECT_TRUE(card(0).getStrokeNode()->isVisible());
    playTo(2.04);
    EXPECT_TRUE(field->isFinished(ticket));
    EXPECT_EQ(card(0).getOpacity(), 255);
    EXPECT_EQ(card(0).getBody()->getColor(), Color {});
    EXPECT_FALSE(card(0).getStrokeNode()->isVisible());
}

TEST_F(ShowTest, AJointAttackFormsUpClashesAndLeavesItsGauges)
{
    auto script = lineUp(kJointAttackAction, 6, 2);
    // Each joint is one clash: the second member names the cards that fall, where -1 is nobody,
    // and the two numbers are the gauge percentages it leaves. Card 7 falls first and leaves 60
    // and 90, then card 6 falls and leaves 0 and 75.
    script.joints = { { {}, { 7, -1 }, 60, 90 }, { {}, { 6 }, 0, 75 } };
    Point sixth = card(5).getPosition();
    auto ticket = queue(script);
    EXPECT_FALSE(field->getUI()->getSpeedOrder()->isVisible());

    playTo(3); // just before the first clash, which is at 3.1 s
    // The sides face each other across the middle, mirrored in both axes: the second card of one
    // side stands at (180, -108), that of the other, card 7, at (-180, 108). The sixth card of a
    // side takes no place in the formation and stays where it was.
    EXPECT_AT(card(0).getPosition(), 0, -108);
    EXPECT_AT(card(1).getPosition(), 180, -108);
    EXPECT_AT(card(7).getPosition(), -180, 108);
    EXPECT_AT(card(5).getPosition(), sixth);
    EXPECT_GT(card(3).getZOrder(), card(0).getZOrder()) << "the lower rank is in front";

    // Finds the column of gauges as the first child with z-order 200 and reads the bar at the
    // given place in it. The result of the search is used directly, so call this only while the
    // column exists.
    auto gauge = [&](size_t which) {
        Node* column = *std::ranges::find(field->getCardRootExt()->getChildren(), 200, &Node::getZOrder);
        return as<BattleProgressBar>(column->getChildren()[which])->getProgressTimer()->getPercentage();
    };
    playTo(3.8);
    EXPECT_EQ(cardsInSight(), "xxxxxxx.");
    EXPECT_EQ(std::pair(gauge(1), gauge(2)), std::pair(60.0f, 90.0f));
    playTo(4.5);
    EXPECT_EQ(cardsInSight(), "xxxxxx..");
    EXPECT_EQ(std::pair(gauge(1), gauge(2)), std::pair(0.0f, 75.0f));
    EXPECT_EQ(Scheduler::get().getTimeScale(), 1) << "no slow motion and no play speed while no movie plays";

    playTo(4.84);
    // The speed order comes back shortly before the action ends, so its visibility alone doesn't
    // mean that the ticket is finished.
    EXPECT_TRUE(field->getUI()->getSpeedOrder()->isVisible());
    EXPECT_FALSE(field->isFinished(ticket));
    playTo(4.94);
    EXPECT_TRUE(field->isFinished(ticket));
}

TEST_F(ShowTest, TheLastClashGoesToTheSideWithMoreCardsLeft)
{
    // With two cards on each side, losing card 2 leaves 2 against 1 and the own side wins. With no
    // loss it is 2 against 2, and a draw goes to the other side, as does the loss of card 0.
    for (auto [victim, ownWins] : { std::pair { 2, true }, { -1, false }, { 0, false } }) {
        field->battleClear();
        auto script = lineUp(kJointAttackAction, 2, 2);
        script.joints = { { {}, { victim, victim } } };
        queue(script);
        playTo(2.4);
        EXPECT_EQ(effect(field, "heji_t_03")->getPositionY(), ownWins ? -200 : 200);
        EXPECT_EQ(effect(field, "heji_t_04")->getRotation(), ownWins ? 0 : 180);
    }
}

TEST_F(ShowTest, AJointAttackLoadsOnlyWhatItIsAboutToShow)
{
    auto script = lineUp(kJointAttackAction, 5, 5);
    // A thousand clashes make loading in advance visible: if they were all prepared at the start,
    // the counts of actions and children below would go far beyond their limits.
    script.joints.assign(1000, { {}, { 9, 9 } });
    queue(script);
    EXPECT_FALSE(effect(field, "heji_t_"));
    playTo(5);
    EXPECT_LE(Actions::count(&card(0)), 2);
    EXPECT_LE(field->getCardRootExt()->getChildrenCount(), 15);
    EXPECT_FALSE(effect(&card(9), "heji_t_")) << "it has fallen";
}

TEST_F(ShowTest, AShoveBringsBothSidesCloser)
{
    BattleActionHeJi action;
    action.play(*field, lineUp(kJointAttackAction, 1, 1));
    // The push is given while the action is running, so the action object has to outlive the call
    // to play. The cards then stand 88 from the middle instead of 108.
    action.setAllPush(2);
    playTo(3.4);
    EXPECT_AT(card(0).getPosition(), 0, -88);
    EXPECT_AT(card(1).getPosition(), 0, 88);
}

TEST_F(ShowTest, AHitKnocksTheCardAwayAndRunsItsBarDown)
{
    lineUp(kNoBattleAction, 1, 0);
    Point home = card(0).getPosition();
    struct Case {
        Point from, knock;
        int target;
        float health;
    };
    // The bar carries over from case to case, so their order matters. A target above 0 is where
    // the bar ends; with 0 or -1 it loses a fifth of what it had, so 50 becomes 40 and 35 becomes
    // 28. The knock is 20 along each axis and takes only the sign of the direction, except that a
    // vertical part of 0 pushes downwards.
    for (auto [from, knock, target, left] :
        { Case { { 0, 0 }, { 0, -20 }, 50, 50 }, { { 0, 5 }, { 0, 20 }, 0, 40 }, { { 3, 0 }, { 20, -20 }, 35, 35 },
            { { -3, 0 }, { -20, -20 }, -1, 28 }, { { 3, 2 }, { 20, 20 }, 90, 90 }, { { -3, 2 }, { -20, 20 }, 1, 1 } }) {
        BattleScriptHurt hurt { .damage = 250, .hpPercent = target };
        hurt.setAttackDirection(from);
        BattleActionHurt::play(*field, hurt);
        EXPECT_EQ(effect(field, "diaoxie")->member<BitmapLabel>("fontLabel_2")->getString(), "250");
        step(0.1, 2);
        EXPECT_AT(card(0).getPosition(), home + knock);
        step(0.2, 12);
        EXPECT_AT(card(0).getPosition(), home);
        EXPECT_EQ(card(0).getBody()->getColor(), Color {});
        EXPECT_EQ(health(0), left);
    }
}

TEST_F(ShowTest, EveryPlainBlowLandsAndLeavesTheAttackerAsItWas)
{
    auto script = lineUp(kNoBattleAction, 1, 1);
    auto tryOut = [&](BattleAction&& blow, int left) {
        // Without a target the blow takes no time. The same object is then played again with a
        // full script, so the empty call must leave it usable.
        EXPECT_EQ(blow.play(*field, { .attackIndices = { 0 } }), 0);
        script.hurtScripts[0].hpPercent = left;
        blow.play(*field, script);
        step(0.05, 30);
        auto* body = card(0).getBody();
        EXPECT_AT(body->getPosition(), 0, 0);
        EXPECT_EQ(std::pair(body->getOpacity(), body->getTrapezoidW()), std::pair(255, 1.0f));
        EXPECT_EQ(health(1), left);
    };
    // The values fall from blow to blow, so a blow that fails to move the bar can't pass on the
    // result of the one before.
    tryOut(BattleActionPhysical(), 70);
    tryOut(BattleActionPhysical2(), 50);
    tryOut(BattleActionPhysicalMelee(), 30);
}

TEST_F(ShowTest, AChainAttackGathersInItsLeaderAndHitsEveryTarget)
{
    queue(lineUp(kChainAttackAction, 5, 2));
    playTo(1.7);
    // The other four attackers have vanished into card 0, while the targets, cards 5 and 6, stay
    // in sight.
    EXPECT_EQ(cardsInSight(), "x....xx");
    playTo(6);
    EXPECT_EQ(cardsInSight(), "xxxxxxx");
    EXPECT_EQ(card(0).getParent(), field->getCardRootExt());
    EXPECT_EQ(std::pair(health(5), health(6)), std::pair(80.0f, 80.0f));
    EXPECT_FALSE(effect(field, "lianxie"));

    // Uses the bar left at 80 by the first chain: with a single attacker, card 5 must not be hit
    // again.
    queue({ .actionId = kChainAttackAction, .attackIndices = { 0 }, .hurtScripts = { { .cardIndex = 5 } } });
    step(0.2, 30);
    EXPECT_EQ(health(5), 80) << "one alone makes no chain";
}
