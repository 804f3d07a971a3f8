// Wards, and the generals and souls that players melt to pay for them.

#include "GameUI/wards/MeltingChoice.h"
#include "Model/general.datalist.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/PlayerInfoMessages.h"
#include "tests/bag/bag_test.h"

using WardsTest = BagScreenTest;

TEST_F(WardsTest, OnlyOpenWardsAreListedAndTheLastLevelCostsNothing)
{
    Character::Instance()->setLevel(20);
    // The last row is expected to show level 1, which is the third value. The fourth ward, with
    // its 7, is therefore not listed for a player of level 20.
    Character::Instance()->setEnchantmentLevel({ 40, 0, 1, 7 });
    PLAY(R"(goto Wards; expect tablelist[0].nextadd "Health+1600"; expect tablelist[0].yuanqi 0)");
    PLAY(R"(expect tablelist[1].addition "Attack +0"; expect tablelist[-1].level "1 lvl")");
}

TEST_F(WardsTest, NobodyOfTheFormationCanBeMelted)
{
    auto* formation = BattleArrayManager::Instance();
    auto choice = MeltingChoice::ofPlayer();
    // Without this check, an empty choice would let the loop pass without testing anything.
    EXPECT_FALSE(choice.generals.empty());
    for (auto& general : choice.generals) {
        EXPECT_FALSE(formation->isGeneralOnBattle(general.id)) << general.name;
        EXPECT_LT(formation->isAnyGeneralsYuanhu(general.id), 0) << general.name;
    }
}

TEST_F(WardsTest, MeltingSumsAndWarnsOfThePrecious)
{
    // This has to be a general the player owns, because an entry has no level and the warning must
    // look it up by id. The other ids are made up.
    const int seasoned = MeltingChoice::ofPlayer().generals[0].id;
    doctored(GeneralManager::Instance()->getGeneralDataByID(seasoned)).set_level(50);
    // A positive number of souls makes the entry a soul. With 0 it is a general, whose count is
    // raised to 1.
    auto entry = [](int id, int souls, int stars, int rating, bool chosen = true) {
        return MeltingChoice::Entry { id, souls > 0, std::max(souls, 1), "", "", stars, rating, chosen };
    };
    MeltingChoice choice { { entry(901, 7, 3, 4), entry(902, 9, 5, 9, false) }, { entry(903, 0, 2, 99) } };
    // The 5-star entry 902 isn't chosen, so it neither warns here nor adds to the yield below,
    // which comes from the 7 souls of 901 alone.
    EXPECT_EQ(choice.warning(), "");
    EXPECT_EQ(choice.yield().yuanqi, 7 * 8); // rating 99 isn't in the table, so it yields nothing
    EXPECT_EQ(choice.yield().crystal, 7 * 2);

    choice.souls.insert(choice.souls.end(), { entry(904, 2, 4, 7), entry(905, 3, 4, 8) });
    choice.generals.insert(choice.generals.end(), { entry(seasoned, 0, 4, 7), entry(906, 0, 5, 9) });
    // Souls are counted by number and not by entry: 2 of 904 and 3 of 905 make 5×.
    EXPECT_EQ(choice.warning(),
        "You've chosen 5-star Generals 1×, 4-star Generals 1×, 4-star Souls 5×, a general of level 50 or more, and "
        "melting can't be undone. Go on?");
    auto request = choice.request();
    // Souls come first, then generals: 901, 904, 905, 903, seasoned, 906. The unchosen 902 is left
    // out.
    ASSERT_EQ(request.size(), 6u);
    EXPECT_EQ(std::tuple(request[2].id, request[2].kind, request[2].count), std::tuple(905, 1, 3));
    EXPECT_EQ(std::tuple(request[3].id, request[3].kind), std::tuple(903, 0));
}

TEST_F(WardsTest, ALegendIsChosenOnlyWhenThePlayerAgreesTwice)
{
    PLAY("server give general \"Wren\" 1; server give general \"Rowan\" 1; server give general \"Pearl\" 1; goto "
         "Melting");
    const auto generals = MeltingChoice::ofPlayer().generals;
    ASSERT_EQ(generals.back().stars, 5);
    // A row holds two generals. With 7 of them the last is in slot 2 - 1 = 1, with 8 in slot 2 - 0
    // = 2.
    const auto head = engine::format("righttable[-1].slot%d.iconbtn", 2 - generals.size() % 2);
    PLAY(R"(tap %s; until text "is a legendary"; tap "Cancel"; not until member wine_add)", head);
    PLAY("tap %s; tap \"OK\"; until member wine_add", head);
    // A refusal must leave the choice as it was, since the next step melts without choosing again.
    PLAY("server refuse ENCHANTMENT_ARTIFICE; tap updatenode.button; tap \"OK\"; until idle; until member wine_add");
    PLAY("tap updatenode.button; tap \"OK\"; until text \"Melted!\"");
    EXPECT_FALSE(GeneralManager::Instance()->getGeneralDataByID(generals.back().id));
}
