/*
 * Plays joint attacks through the whole battle code, from records that the tests write themselves.
 * threeOnThree() sets up the sides and opens a turn, and clash() then adds one attack by fighters
 * 1 and 3 to it. A test starts the record and runs until gauges() finds the gauges or isSlow()
 * reports slow motion, because these mark the moment of the attack. From there it skips or plays
 * on, and it checks who is left and whether speed and places are restored.
 */
#include "Battle/render/battle_ui/BattleUI.h"
#include "Battle/render/BattleCard.h"
#include "engine/draw/progress_timer.h"
#include "Extensions/ZQSoundNode.h"
#include "tests/battle/battle.h"

using namespace engine;

class JointAttackTest : public BattleTest {
protected:
    // A battle of three against three. The cards have the indices 0 to 2 and 3 to 5.
    static TestRecord threeOnThree()
    {
        // The index of a card follows the order of this list and not the slot: slot 7 has index 2,
        // and slot 15 has index 3.
        TestRecord record;
        record.wave({ { 1, 100, 95 }, { 3, 100, 95 }, { 7, 100, 95 }, { 15, 100, 10008 }, { 19, 100, 10008 },
            { 21, 100, 10008 } });
        return record.round().turn(1);
    }
    static void clash(TestRecord& record, const CProto::List<int8_t>& victims, const CProto::List<int8_t>& gauges = {})
    {
        record.add(
            TestRecord::Node::jointAttack, record.field.joint_attacks, { { { { 1, 3 }, victims, gauges, {} } } });
    }

    // Finds the gauges by their Z order, and returns null while no attack shows them. Call
    // strength() only while they are there.
    static Node* gauges()
    {
        for (auto& child : BattleMovie::Instance()->getScene()->getCardRootExt()->getChildren())
            if (child->getZOrder() == 200)
                return child;
        return nullptr;
    }
    static float strength(size_t gauge) // 1: the upper gauge; 2: the lower gauge
    {
        return as<BattleProgressBar>(gauges()->getChildren()[gauge])->getProgressTimer()->getPercentage();
    }
    static bool isSlow() { return Scheduler::get().getTimeScale() < 1; }
};

TEST_F(JointAttackTest, TheViewerHasTheLowerGaugeInEitherCamp)
{
    for (bool secondCamp : { false, true }) {
        auto record = threeOnThree();
        if (secondCamp) {
            record.type = CProto::eBattleType(19);
            // The viewer moves to the second camp, so the same record is now seen from the other
            // side.
            record.field.camps = { { { 5 } }, { { kViewer } } };
        }
        clash(record, { 15, 19 }, { 30, 70 });
        start(record);
        ASSERT_TRUE(runUntil(isSlow));
        ASSERT_TRUE(runUntil(std::not_fn(isSlow)));
        // The speed goes back to the one chosen in the UI, which need not be 1.
        EXPECT_EQ(Scheduler::get().getTimeScale(), movie->getUI()->getPlaySpeed());
        // Bars wait a little before they run, so their values are read only after this time.
        run(0.3);
        // The record gives 30 to the first camp and 70 to the second. The viewer's own value must
        // be in the lower gauge.
        EXPECT_EQ(strength(1), secondCamp ? 30 : 70);
        EXPECT_EQ(strength(2), secondCamp ? 70 : 30);
        runToEnd();
        // A viewer in the second camp sees the slots swapped, so the victims from 15 and 19 are at
        // 0 and 4.
        EXPECT_FALSE(secondCamp ? actor(0) || actor(4) : actor(15) || actor(19));
        EXPECT_EQ(living().size(), 4u);
        EXPECT_TRUE(movie->getScene()->getCardRootBack()->isVisible());
    }
}

TEST_F(JointAttackTest, AVictimWhoIsntThereTakesNobodyWithIt)
{
    auto record = threeOnThree();
    record.blow(901, 21, 3, 0);
    // The fighter in slot 3 is already dead, and slot 4 is empty. The cards with the indices 3 and 4 belong to fighters
    // in other slots, who must survive.
    clash(record, { 3, 4, 100, -5 });
    start(record);
    runToEnd();
    // Only the fighter in slot 3 is gone, through the blow before the attack. The empty slot and
    // the numbers 100 and -5, which are no slots, change nothing.
    EXPECT_EQ(living().size(), 5u);
}

TEST_F(JointAttackTest, EachOneStartsFromTheActorsPlaces)
{
    auto record = threeOnThree();
    clash(record, { 15 });
    clash(record, { 19 });
    start(record);
    ASSERT_TRUE(runUntil(gauges));
    auto* card = movie->getScene()->getCard(0);
    Point home = card->getPosition();
    int depth = card->getZOrder();
    // Slot 19 is hit by the second attack only, so that attack is under way once its actor is
    // gone. It must have started from the same place and depth as the first.
    ASSERT_TRUE(runUntil([&] { return !actor(19); }));
    EXPECT_LT(card->getPosition().distance(home), 0.01f);
    EXPECT_EQ(card->getZOrder(), depth);
}

TEST_F(JointAttackTest, ASkipSilencesTheCriesThatAreStillToCome)
{
    auto record = threeOnThree();
    clash(record, { 15 });
    // These are the final values in the order of the cards. Only index 3, the victim in slot 15,
    // ends with 0.
    start(record.ends({ 100, 100, 100, 0, 100, 100 }));
    ASSERT_TRUE(runUntil(gauges));
    auto cries = [&] {
        return std::ranges::count_if(
            movie->getScene()->getChildren(), [](auto& node) { return as<ZQSoundNode>(node); });
    };
    EXPECT_EQ(cries(), 1);
    movie->DoSkipBattle();
    // No frame passes after the skip, so the waiting sound must be removed at once.
    EXPECT_EQ(cries(), 0);
}

TEST_F(JointAttackTest, ASkipEndsTheSlowMotion)
{
    auto record = threeOnThree();
    clash(record, { 15, 19, 21 });
    start(record.ends({ 100, 100, 100, 0, 0, 0 }));
    ASSERT_TRUE(runUntil(isSlow));
    movie->DoSkipBattle();
    // Slow motion and gauges must both be gone within the call itself, before another frame runs.
    EXPECT_FALSE(isSlow() || gauges());
    runToEnd();
    EXPECT_EQ(living().size(), 3u);
    EXPECT_EQ(Scheduler::get().getTimeScale(), 1);
}
