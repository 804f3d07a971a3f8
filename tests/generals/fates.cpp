/*
 * Tests the fates of generals, the equipment that fulfils them, and the costs of practice and
 * teaching. Each test fills the tables first and calls logIn() afterwards, so that the managers
 * work with these rows. It then gives the player generals, items or equipment and compares the
 * managers' answers with a list of cases.
 */
#include "Base/TextIds.h"
#include "Model/generalFunction.pb.h"
#include "tests/generals/table.h"

namespace {

// The first three are weapons, and the hat belongs to the next kind of equipment.
constexpr int kSword = 1000001, kFineSword = 1000002, kGreatSword = 1000003, kHat = 1000004, kWeapons = 1;
constexpr int kPracticeItem = 4446001;

TEST_F(GeneralsTest, AFateNamesItsPartnersAndItsBonus)
{
    addEquipment(kSword, kWeapons, 3);
    addRow(2);
    auto& hero = addRow(1);
    auto& friends = addFate(hero, kFateOfGenerals);
    friends.add_fate_general(99); // a general that isn't in the table
    friends.add_fate_general(2);
    friends.set_attr_value(30);
    auto& sword = addFate(hero, kFateOfEquipment);
    sword.add_fate_equip(kSword);
    sword.set_attr_id(1);
    addFate(hero, kFateOfGenerals).set_attr_id(5);
    addFate(hero, FateRelation(3));
    addFate(hero, kFateOfSkills);
    logIn();

    // Builds the expected texts from the game's own strings, so the test checks how the parts are
    // put together and not their wording.
    auto text = [](int id, const auto&... values) { return StringManager::Format(STR_CONST(id), values...); };
    // General 99 has no name to show, but the separator after its place remains and stands before
    // General 2. This fate has no attribute set, which counts as health.
    EXPECT_EQ(generals->getFateDescStr(0),
        text(kTextFateWith, "<S>, </S>" + text(kTextLinkToGeneral, "General 2", 2)) + "<S>, "
            + text(kTextFateGain, text(kTextHealth), 30) + "</S>");
    EXPECT_EQ(generals->getFateDescStr(1),
        text(kTextFateWith, text(kTextLinkToEquipment, "Piece 1000001", kSword)) + "<S>, "
            + text(kTextFateGain, text(kTextAttack), 0) + "</S>");
    EXPECT_EQ(generals->getFateDescStr(4),
        text(kTextFateWith, "") + "<S>, " + text(kTextFateGain, text(kTextHealth), 0) + "</S>");
    // -1 and 5 lie outside the five fates. Positions 2 and 3 exist, but attribute 5 and relation 3
    // give no text.
    for (int position : { -1, 2, 3, 5 })
        EXPECT_EQ(generals->getFateDescStr(position), "") << position;
}

TEST_F(GeneralsTest, TheBestPieceForAFateIsFoundInTheBag)
{
    addEquipment(kSword, kWeapons, 3, 1), addEquipment(kFineSword, kWeapons, 3, 2);
    addEquipment(kGreatSword, kWeapons, 5), addEquipment(kHat, kWeapons + 1, 5);
    auto& fate = addFate(addRow(1), kFateOfEquipment);
    // The great sword is left out of the fate, so it must never be chosen, however good it is. The
    // hat is in the fate but isn't a weapon.
    for (int id : { kHat, kSword, kFineSword })
        fate.add_fate_equip(id);
    auto worn = [](int id, int level) { return Grid { .id = id, .level = level, .wornIn = 0 }; };
    auto loose = [](int grid, int id, int level = 0) { return Grid { .grid = grid, .id = id, .level = level }; };
    // A loose sword of level 5 doesn't beat a worn one of level 5, but level 6 does. The kind of
    // sword counts before its level: the fine sword of level 0 beats the sword of level 9, whether
    // it is worn or loose. In the sixth case the fine sword is worn in column 1, so it isn't
    // spare, and the great sword in column 0 doesn't help the fate.
    struct {
        std::vector<Grid> bag;
        int spare;
        bool wearsTheBest;
    } cases[] = {
        { { worn(kSword, 5), loose(1, kGreatSword), loose(2, kHat) }, -1, true },
        { { worn(kSword, 5), loose(1, kSword, 5) }, 1, true },
        { { worn(kSword, 5), loose(1, kSword, 6) }, 1, false },
        { { worn(kSword, 5), loose(1, kSword, 9), loose(2, kFineSword) }, 2, false },
        { { worn(kFineSword, 0), loose(1, kSword, 9) }, 1, true },
        { { worn(kGreatSword, 0), { .grid = 1, .id = kFineSword, .wornIn = 1 } }, -1, false },
        { {}, -1, false },
    };
    for (int n = 0; auto& [bag, spare, wearsTheBest] : cases) {
        logIn();
        giveEquipment(bag);
        EXPECT_EQ(generals->getBestFateEquipGridIdIsNotOn(1, kWeapons), spare) << n;
        // The number of the case is raised here, in its last message, so both checks of a case
        // report the same number.
        EXPECT_EQ(generals->isEquipAlreadyBestFateEquip(1, 0, kWeapons), wearsTheBest) << n++;
        // General 2 has no row and so no fate, and no piece in the bag can suit it.
        EXPECT_EQ(generals->getBestFateEquipGridIdIsNotOn(2, kWeapons), -1);
    }
}

class PracticeTest : public GeneralsTest {
protected:
    PracticeTest()
    {
        addRow(1, 3), addRow(2, 2);
        auto* ladder = table.add_practices();
        ladder->set_id(0);
        // The souls that the steps from levels 0 to 4 cost, besides five items each. -1 marks a
        // step that can't be taken.
        for (int souls : { 0, 4, -1, 0, 0 }) {
            auto* step = ladder->add_practice_level();
            step->set_item_id(kPracticeItem);
            step->set_item_num(5);
            step->set_soul_num(souls);
        }
        logIn();
    }
};

TEST_F(PracticeTest, AStepCostsItemsAndSouls)
{
    // At level 0 five items are enough, while four aren't, even with 9 souls. Level 1 needs 4
    // souls, so 3 fail. Level 2 is barred by its -1, however many souls there are. Level 4 is the
    // last of the ladder, and -1 is no level.
    struct {
        int level, items, souls;
        bool can;
    } cases[] = { { 0, 5, 0, true }, { 0, 4, 9, false }, { 1, 5, 3, false }, { 1, 5, 4, true }, { 2, 5, 9, false },
        { 3, 5, 0, true }, { 4, 5, 9, false }, { -1, 5, 9, false } };
    for (auto [level, items, souls, can] : cases) {
        giveGenerals({ { .id = 1, .practice = level } }, { { 1, souls } });
        giveItem(kPracticeItem, items);
        EXPECT_EQ(generals->canGeneralPractise(1), can) << level << ' ' << items << ' ' << souls;
    }
}

TEST_F(PracticeTest, OnlyThoseWhoMatterToTheFormationGetABadge)
{
    giveItem(kPracticeItem, 5);
    // General 1 gets a badge as a fighter at level 1, but as an assist only above level 80: 80
    // fails and 81 passes. An assist without a fighter in its column doesn't count, and neither
    // does general 2 alone.
    struct {
        OwnColumn column;
        int level;
        bool badge;
    } cases[] = { { { 1 }, 1, true }, { { 2 }, 81, false }, { { 2, 1 }, 80, false }, { { 2, 1 }, 81, true },
        { { -1, 1 }, 81, false } };
    for (auto& [column, level, badge] : cases) {
        giveFormation({ column });
        giveGenerals({ { 1, level }, { 2, level } });
        EXPECT_EQ(notices->getNoticeByType(kPractise), badge) << column.general << ' ' << level;
    }
}

TEST_F(GeneralsTest, CostsAndSharesHaveDefaults)
{
    generalFunction::general_function_list functions;
    functions.set_version(1);
    // Both rows are for practice level 2. The first one counts, so the cost is 7 and not 8.
    for (int cost : { 7, 8 }) {
        auto* row = functions.add_kungfu_transmit();
        row->set_practice_level(2);
        row->set_super_cost(cost);
    }
    functions.add_assist_addition()->set_rate(12);
    download("generalFunction.proto.dat", functions);
    logIn();
    EXPECT_EQ(generals->getTransmitCost(2).special, 7);
    // Level 3 has no row, and the cost falls back to 1.
    EXPECT_EQ(generals->getTransmitCost(3).special, 1);
    // The table has a single rate, at level 0. The levels on either side of it give 0.
    for (int level : { -1, 0, 1 })
        EXPECT_EQ(generals->getAssistAdditionRate(level), level == 0 ? 12 : 0);
}

}
