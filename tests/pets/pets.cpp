/*
 * Tests PetManager from the server's messages to what the screens ask of it. Most tests tell the
 * player's pets and souls, call the manager and compare its lists, its requests or the notes of
 * the opened screens. Some replace the pet table first, to get numbers that can be worked out by
 * hand. The manager keeps lists, slots and the detail data between calls, so the steps within a
 * test build on each other.
 */
#include "Base/TextIds.h"
#include "Model/pet.pb.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/pets/PetRequests.h"
#include "ModelManager/things/ContentKinds.h"
#include "tests/pets/pet_test.h"

using namespace CProto;

namespace {

// Some of the bundle's pets. The digit in a name is the pet's class. A pet of class n costs 10 * n souls,
// and each soul gives 100 * n experience.
enum { kButton1 = 1, kBiscuit5 = 2, kPuddle2 = 4, kThimble1 = 5, kNimbus3 = 6, kCinder4 = 8, kNoSuchPet = 999 };

class PetsTest : public KeeperTest {
protected:
    // Like the three helpers below, walks the index upwards until the manager gives null. This
    // also checks that the index after the last one is refused.
    Numbers grids() const
    {
        Numbers all;
        for (int i = 0; auto* pet = pets->getPetGridByIdx(i); ++i)
            all.push_back(int(pet->grid_id));
        return all;
    }
    Numbers stacks() const
    {
        Numbers all;
        for (int i = 0; auto* stack = pets->getPetSoulByIdx(i); ++i)
            all.push_back(int(stack->pet_id));
        return all;
    }
    // An empty slot still exists and appears as 0; the list doesn't get shorter.
    Numbers slots() const
    {
        Numbers all;
        for (int i = 0; auto* slot = pets->getSelectPetUpSrcByIdx(i); ++i)
            all.push_back(slot->petId);
        return all;
    }
    std::vector<_stRebornItem> icons() const
    {
        std::vector<_stRebornItem> all;
        for (int i = 0; auto* item = pets->getRebornRetItemByIdx(i); ++i)
            all.push_back(*item);
        return all;
    }
    // Starts from the current table, so only what the change touches differs, and has the manager
    // read the result at once without a new login.
    void changeTable(auto change)
    {
        pet::petlist table;
        ModelParseUtil::loadTable(table);
        change(table);
        download("pet_all_info.proto.dat", table);
        pets->readLocalData();
    }
};

}

TEST_F(PetsTest, AListAddsChangesAndRemovesAndLeavesTheRest)
{
    auto learned = pet(7, kPuddle2);
    learned.skills.setsize(3);
    learned.skills[0].id = 7;
    // An id of -1 is an empty place. It is dropped and the next skill moves up, so 9 is found at
    // index 1.
    learned.skills[1].id = -1;
    learned.skills[2].id = 9;
    // A new pet with a negative id and a stack of 0 souls are never added.
    tellPets({ learned, pet(8, kButton1), pet(9, -1) }, { { kButton1, 3 }, { kPuddle2, 4 }, { kCinder4, 0 } });
    EXPECT_EQ(grids(), (Numbers { 7, 8 }));
    EXPECT_EQ(stacks(), (Numbers { kPuddle2, kButton1 }));
    auto& skills = pets->getPetGridByGridID(7)->skills;
    ASSERT_EQ(skills.size(), 2);
    EXPECT_EQ(skills[1].id, 9);

    // A negative id removes the pet of that grid, and a count of -1 removes the stack. Button's
    // souls aren't mentioned and stay at 3.
    tellPets({ pet(7, -5), pet(8, kButton1, 12) }, { { kPuddle2, -1 } });
    EXPECT_EQ(grids(), Numbers { 8 });
    EXPECT_EQ(pets->getPetGridByPetID(kButton1)->level, 12);
    EXPECT_EQ(stacks(), Numbers { kButton1 });
    EXPECT_EQ(pets->getPetSoulByID(kButton1)->count, 3);
}

TEST_F(PetsTest, PetsAndSoulsStandInOrderWithStrangersLast)
{
    tellPets({ pet(1, kNoSuchPet, 60), pet(2, kButton1, 5), pet(3, kThimble1, 9), pet(4, kBiscuit5, 1),
                 pet(5, kPuddle2, 2, petGuarding), pet(6, kButton1, 3, petFighting) },
        { { kNoSuchPet, 500 }, { kBiscuit5, 49 }, { kButton1, 10 }, { kThimble1, 11 }, { kPuddle2, 20 } });
    // The fighting pet comes first and the guarding one second, then class decides and after it
    // the level. The stranger is last in spite of its level 60.
    EXPECT_EQ(grids(), (Numbers { 6, 5, 4, 3, 2, 1 }));
    // Stacks with enough souls to call the pet come first: 20 of 20, 11 of 10 and 10 of 10.
    // Biscuit follows despite its class 5, because 49 of 50 is one short.
    EXPECT_EQ(stacks(), (Numbers { kPuddle2, kThimble1, kButton1, kBiscuit5, kNoSuchPet }));
    // These lists hold grid ids too. By level the stranger leads with 60, as its level is known
    // without the table.
    EXPECT_EQ(pets->filterShowList(kPetsByLevel), (Numbers { 1, 3, 2, 6, 5, 4 }));
    EXPECT_EQ(pets->filterShowList(kPetsByClass), (Numbers { 4, 5, 6, 3, 2, 1 }));
    // Here the guarding pet comes before the fighting one, the reverse of the order above.
    EXPECT_EQ(pets->filterShowList(kPetsByState).front(), 5);
}

TEST_F(PetsTest, TheFightingPetIsTheLastOneToldToFight)
{
    tellPets({ pet(1, kButton1, 1, petFighting), pet(2, kPuddle2, 1, petFighting) });
    EXPECT_EQ(pets->getFightPetGridID(), 2);
    // Pet 1 is still stored as fighting, but isn't promoted when pet 2 steps down.
    tellPets({ pet(2, kPuddle2, 1, petGuarding) });
    EXPECT_EQ(pets->getFightPetGridID(), -1);
    answer<ZQCMD_CSC_PET_SET_STATESC>(3);
    EXPECT_EQ(pets->getFightPetGridID(), -1);
    // Only a successful reply makes the manager look through the pets again, and it then finds pet
    // 1.
    answer<ZQCMD_CSC_PET_SET_STATESC>(0);
    EXPECT_EQ(pets->getFightPetGridID(), 1);
    // The entry says fighting, but its negative id removes the pet, so no pet fights any more.
    tellPets({ pet(1, -1, 1, petFighting) });
    EXPECT_EQ(pets->getFightPetGridID(), -1);
}

TEST_F(PetsTest, SoulsGoIntoTheSlotsAndBackAndToTheServer)
{
    tellPets({}, { { kCinder4, 7 }, { kNoSuchPet, 2 }, { kButton1, 1 }, { kThimble1, 2 } });
    auto* view = open(kPetUpgradeView);
    pets->updateSuipianList();
    // Source 2 is Cinder, after the two cheaper pets. One selection fills all five slots and
    // leaves 2 of the 7 souls.
    pets->selectBySuipianIdx(2, PetManager::kRedrawBoth);
    EXPECT_EQ(slots(), Numbers(5, kCinder4));
    EXPECT_TRUE(pets->isSelectHighLv());
    pets->unSelectBySuipanIdx(1, true);
    for (int outside : { -1, 5 }) {
        pets->unSelectBySuipanIdx(outside, true);
        pets->selectBySuipianIdx(outside, PetManager::kRedrawBoth);
    }
    // Two calls had an effect; the indexes -1 and 5 add no notes, neither for slots nor for
    // sources.
    EXPECT_EQ(view->notes(), "slots source2=2 slots source2=3 ");
    // Four souls of class 4 remain in the slots: 4 * 400.
    EXPECT_EQ(pets->getSelectMatExp(), 1600);

    // Only the low 16 bits of the grid id are sent, so 0x10007 becomes 7.
    pets->send_ZQCMD_CSC_PET_LEVELUP(0x10007);
    auto request = sent<ZQCMD_CSC_PET_LEVELUPCS>().second;
    EXPECT_EQ(request.grid_id, 7);
    ASSERT_EQ(request.souls.size(), 5);
    // The emptied slot is sent as 0 and 0 in its place, so the other slots keep their positions.
    EXPECT_EQ(std::pair(request.souls[1].pet_id, request.souls[1].count), std::pair(0u, 0u));
    EXPECT_EQ(std::pair(request.souls[2].pet_id, request.souls[2].count), std::pair(unsigned(kCinder4), 1u));

    answer<ZQCMD_CSC_PET_LEVELUPSC>(1);
    answer<ZQCMD_CSC_PET_LEVELUPSC>(0);
    pets->refreshUpScene(true);
    // "fed" appears once for two replies: the refusal plays no animation.
    EXPECT_EQ(view->notes(), "sources fed slots level cost=0 ");
}

TEST_F(PetsTest, TheAutomaticMealBeginsWithTheCheapestAndLosesWhatIsGone)
{
    tellPets({}, { { kCinder4, 7 }, { kNimbus3, 9 }, { kButton1, 1 }, { kThimble1, 2 } });
    auto* view = open(kPetUpgradeView);
    pets->updateSuipianList();
    pets->onAutoSelectUpSrc();
    // Within class 1 the larger stack comes first. Two Thimbles and one Button leave two slots for
    // Nimbus, which keeps 9 - 2 = 7, and Cinder of class 4 isn't touched.
    EXPECT_EQ(slots(), (Numbers { kThimble1, kThimble1, kButton1, kNimbus3, kNimbus3 }));
    // Each source is redrawn once with its final count, and the slots once at the end.
    EXPECT_EQ(view->notes(), "source0=0 source1=0 source2=7 slots ");
    EXPECT_FALSE(pets->isSelectHighLv());

    tellPets({}, { { kNimbus3, 0 } });
    pets->updateSuipianList();
    // The slots of the vanished souls become empty, while the others stay selected. Thimble's
    // source therefore still shows 0.
    EXPECT_EQ(slots(), (Numbers { kThimble1, kThimble1, kButton1, 0, 0 }));
    EXPECT_EQ(pets->getPetUpSrcByIdx(0)->count, 0);
    EXPECT_EQ(pets->getPetSoulSelectCnt(), 3);
}

TEST_F(PetsTest, GrowingEndsWithThePlayersLevelAndTheLastStage)
{
    // The player has level 30, so a pet of 29 may still grow and one of 30 may not. The first
    // function is true while growth is allowed, the second only beyond the levels of the table.
    for (auto [level, allowed] : { std::pair { 29, true }, { 30, false }, { 30000, false } }) {
        tellPets({ pet(1, kButton1, level) });
        EXPECT_EQ(pets->isPetUserMaxLv(kButton1), allowed) << level;
        EXPECT_EQ(pets->isPetMaxLv(kButton1), level == 30000) << level;
    }
    // The five steps of evolution cost 2, 4, 6, 8 and 10 souls.
    for (auto [stage, souls, can] :
        { std::tuple { 0u, 1, false }, { 0u, 2, true }, { 4u, 10, true }, { 5u, 99, false }, { ~0u, 99, false } }) {
        auto grown = pet(1, kButton1);
        grown.stage = stage;
        tellPets({ grown }, { { kButton1, souls } });
        EXPECT_EQ(pets->canPetEvolution(kButton1), can) << stage << ' ' << souls;
    }
}

TEST_F(PetsTest, AnActionOpensItsScreenOrTellsWhyNot)
{
    tellPets({ pet(1, kButton1), pet(2, kPuddle2, 1, petGuarding) });
    for (auto [action, word, view] : { std::tuple { &PetManager::onPetUpgrade, 779, kPetUpgradeView },
             { &PetManager::onEvolution, 780, kPetEvolutionView },
             { &PetManager::onPetReborn, 781, kPetRebirthView } }) {
        std::invoke(action, pets, kNoSuchPet);
        EXPECT_EQ(takeTip(), text(kTextNotWithThisPet) + text(word));
        // Leaves another pet's parameters behind, so the checks below show that the action
        // replaces them.
        pets->setPetDetailParam({ kCinder4, kDetailOfSouls, kOthersPet });
        std::invoke(action, pets, kButton1);
        EXPECT_EQ(game->CurViewID(), view);
        EXPECT_EQ(pets->getPetDetailParam().petId, kButton1);
        EXPECT_EQ(pets->getPetDetailParam().viewType, kMyPet);
        game->ClosePopups();
    }
    pets->onPetReborn(kPuddle2);
    EXPECT_EQ(takeTip(), text(kTextPetMustRest));
    // The player doesn't own Cinder, so there is nothing to rebirth and no screen opens.
    pets->onPetReborn(kCinder4);
    EXPECT_EQ(game->CurViewID(), kHome);

    me->setLevel(23);
    pets->onPetCall(kBiscuit5);
    EXPECT_EQ(takeTip(), StringManager::Format(kTextPetNeedsLevel, 24));
    // One level more is enough. No souls were told, and the request is sent all the same.
    me->setLevel(24);
    pets->onPetCall(kBiscuit5);
    EXPECT_EQ(sent<ZQCMD_CSC_PET_CALLCS>().second.pet_id, unsigned(kBiscuit5));

    me->setSilver(99);
    // Having exactly the price is enough; one silver more opens the dialog.
    EXPECT_TRUE(pets->checkSilverShowTip(99));
    EXPECT_FALSE(pets->checkSilverShowTip(100));
    EXPECT_EQ(dialogText(), text(kTextTooLittleSilver));
}

TEST_F(PetsTest, OnlyASuccessReachesTheScreens)
{
    std::vector views { open(kPetsView), open(kPetEvolutionView), open(kPetRebirthView) };
    open(kPetDetailView);
    // The refusal comes first, because the success closes the detail view.
    for (int result : { 2, 0 }) {
        answer<ZQCMD_CSC_PET_CALLSC>(result);
        answer<ZQCMD_CSC_PET_JINJIESC>(result);
        answer<ZQCMD_CSC_PET_REBORNSC>(result);
        // The notes of the three screens are joined without a mark between them, in the order in
        // which the screens were opened.
        EXPECT_EQ(views[0]->notes() + views[1]->notes() + views[2]->notes(),
            result ? "" : "refresh refresh changed refresh refresh changed ")
            << "all wait for the next stage's price";
        EXPECT_EQ(screen(kPetDetailView) != nullptr, result != 0);
    }
}

TEST_F(PetsTest, CostsAndReturnsBecomeIcons)
{
    using Icons = std::vector<_stRebornItem>;
    // A copy, so setting the number to 0 below doesn't change the manager's table.
    auto step = pets->getPetJinjieInfoByID(kButton1)->jinjie_level(0);
    pets->parseEvolutionCost(step, kButton1);
    EXPECT_EQ(icons(), (Icons { { kIconItem, step.item_id(), 2 }, { kIconPetSoul, kButton1, 2 } }));
    step.set_item_num(0);
    pets->parseEvolutionCost(step, kButton1);
    EXPECT_EQ(icons(), (Icons { { kIconPetSoul, kButton1, 2 } }));

    constexpr int kHighGrid = 40000; // as a signed number of 16 bits, this would be negative
    // 40000 - 65536 is -25536, so the reply names the grid by a negative number and must still be
    // matched to this pet.
    tellPets({ pet(kHighGrid, kButton1) });
    pets->onPetReborn(kButton1);
    DataPacketFactory::send_ZQCMD_CSC_PET_REBORN_QUERY(kHighGrid);
    auto [head, query] = sent<ZQCMD_CSC_PET_REBORN_QUERYCS>();
    EXPECT_EQ(head.sequence, 0) << "the player doesn't wait for it";
    auto tellReturns = [this](int16_t grid) {
        tell<ZQCMD_CSC_PET_REBORN_QUERYSC>([=](auto& reply) {
            reply.grid_id = grid;
            reply.souls = 10;
            // The first number is the kind: 16 becomes a pet's soul and 2 an item, while 3 has no
            // icon and is left out. The 10 souls are of the pet itself and come first.
            reply.items = { { 16, 4, 3 }, { 3, 1, 1 }, { 2, 4448001, 6 } };
        });
    };
    tellReturns(query.grid_id);
    EXPECT_EQ(icons(), (Icons { { kIconPetSoul, kButton1, 10 }, { kIconPetSoul, 4, 3 }, { kIconItem, 4448001, 6 } }));
    // A reply for a grid that isn't the chosen pet's leaves an empty list, not the icons of the
    // earlier reply.
    tellReturns(5);
    EXPECT_EQ(icons(), Icons {});
}

TEST_F(PetsTest, OnlyTheFirstRunOfASkillsRowsMakesItsLevels)
{
    changeTable([](auto& table) {
        // The rows are skill, level and the player's level needed. Skill 1 has a run of three
        // rows, and its level 9 comes only after a row of skill 2.
        table.clear_skilllvlup();
        for (auto [skill, level, limit] :
            { std::array { 1u, 1u, 0u }, { 1, 3, 20 }, { 1, 2, 10 }, { 2, 1, 0 }, { 1, 9, 0 } }) {
            auto* row = table.add_skilllvlup();
            row->set_skillid(skill);
            row->set_level(level);
            row->set_levellimit(limit);
            row->set_skillnum(11 * level);
        }
    });
    // The run holds levels 1, 3 and 2, out of order, so the highest is 3, and a player of level 19
    // reaches level 2, which needs 10.
    EXPECT_EQ(pets->getskillUpgradeTopLevel(1), 3);
    EXPECT_EQ(pets->getLvupByUsrLv(1, 19), 2);
    // The power is looked up beyond the first run as well: 11 * 9 is 99.
    EXPECT_EQ(pets->getSkillPowerByIdAndLv(1, 9), 99);
    EXPECT_EQ(pets->getskillUpgradeTopLevel(3), 0);
}

TEST_F(PetsTest, TheBarCountsFromTheLevelsBeginning)
{
    changeTable([](auto& table) {
        table.clear_lvup();
        // The needs are totals, not steps: level 1 goes from 200 to 1200 and so takes 1000.
        for (int level = 0; int need : { 200, 1200, 1200, 100'001'200 }) {
            auto* row = table.add_lvup();
            row->set_id(1);
            row->set_level(level++);
            row->set_need_exp(need);
        }
    });
    // At level 1, 450 - 200 = 250 of 1000 is 25 percent. Level 2 needs 0, which can't be divided
    // by, and the gained 30 is the percent. At level 3, 50,000,000 * 100 would overflow 32 bits.
    for (auto [level, exp, gained, needed, percent] : { std::array { 0, 50, 50, 200, 25 }, { 1, 450, 250, 1000, 25 },
             { 2, 1230, 30, 0, 30 }, { 3, 50'001'200, 50'000'000, 100'000'000, 50 } }) {
        auto fed = pet(1, kButton1, level);
        fed.exp = uint32_t(exp);
        tellPets({ fed });
        auto progress = pets->getPetProgress(kButton1).value();
        EXPECT_EQ(std::tuple(progress.gained, progress.needed, progress.percent), std::tuple(gained, needed, percent));
    }
    // There is no row for level 4, so there is no progress at all, not one of 0 percent.
    tellPets({ pet(1, kButton1, 4) });
    EXPECT_FALSE(pets->getPetProgress(kButton1));
}

TEST_F(PetsTest, TheDetailLaysThePlayersPetOverTheTables)
{
    auto mine = pet(3, kButton1, 12, petFighting);
    mine.attributes = { 100, 20, 30, 15, 10 };
    tellPets({ mine }, { { kButton1, 6 } });
    // A reference to the manager's own data, so every update below is seen through it.
    auto& detail = pets->getPetDetailViewData();
    pets->updateDetailDataByID(kButton1, kMyPet, kDetailOfPet);
    EXPECT_EQ(std::tuple(detail.name, detail.level, detail.battlePower), std::tuple("Button", 12, 79));
    // The view of souls doesn't use the owned pet: level, state and power go back to 0 although it
    // exists.
    pets->updateDetailDataByID(kButton1, kMyPet, kDetailOfSouls);
    EXPECT_EQ(std::tuple(detail.ownedSouls, detail.soulsToCall, detail.exp), std::tuple(6, 10, 100));
    EXPECT_EQ(std::tuple(detail.level, detail.state, detail.battlePower), std::tuple(0, 0, 0));
    pets->updateDetailDataByID(kButton1, kPetOfTable, kDetailOfSouls);
    // Without the player's pet the power comes from the table alone, and the 6 owned souls aren't
    // shown.
    EXPECT_EQ(std::tuple(detail.ownedSouls, detail.battlePower), std::tuple(0, 50 + 40 + 40 + 25 + 45));

    openContent(kIconPetSoul, kCinder4);
    openContent(kIconPetSoul, kPuddle2);
    auto& param = pets->getPetDetailParam();
    EXPECT_EQ(std::tuple(param.petId, param.type, param.viewType), std::tuple(kPuddle2, kDetailOfSouls, kPetOfTable));
    game->ClosePopup();
    EXPECT_EQ(game->CurViewID(), kHome) << "the second popup took the first one's place";
    EXPECT_EQ(findContent(kIconPet, kPuddle2)->icon, "publish/Card/pet_4_icon.png");
    EXPECT_FALSE(findContent(kIconPetSkill, kNoSuchPet));
}

TEST_F(PetsTest, AnotherPlayersPetShowsNothingOfThePlayersOwn)
{
    tellPets({ pet(3, kButton1, 12, petFighting) });
    auto& detail = pets->getPetDetailViewData();
    // Fills the detail with the player's fighting pet first, so anything left over from it would
    // show in the checks below.
    pets->updateDetailDataByID(kButton1, kMyPet, kDetailOfPet);
    TPetDetailShowData friends;
    friends.petId = kCinder4;
    friends.attributes = { 100, 20, 30, 15, 10 };
    // Ten skills go in and seven come out; dropping the -1 alone would leave nine.
    friends.skills.resize(10);
    friends.skills[2].id = -1;
    pets->showOthersPetDetailView(friends);
    EXPECT_EQ(std::tuple(detail.name, detail.state, detail.battlePower), std::tuple("Cinder", 0, 79));
    EXPECT_EQ(detail.skills.size(), 7u);
    game->ClosePopups();

    // The stored parameters ask for Button's souls. The reply has to replace all of them with the
    // pet that it brings.
    pets->setPetDetailParam({ kButton1, kDetailOfSouls });
    // The refusal comes first, while no detail view is open. The message is shown as a tip in both
    // cases.
    for (uint32_t result : { 1, 0 }) {
        tell<ZQCMD_CSC_PET_INFOSC>([=](auto& reply) {
            reply.result = result;
            reply.message = "Look";
            reply.pet = pet(9, kPuddle2, 40);
            reply.pet.attributes = { 8, 1, 1, 2, 1 };
        });
        EXPECT_EQ(screen(kPetDetailView) != nullptr, result == 0);
        EXPECT_EQ(takeTip(), "Look");
    }
    EXPECT_EQ(std::tuple(detail.name, detail.level, detail.battlePower), std::tuple("Puddle", 40, 5));
    auto& param = pets->getPetDetailParam();
    EXPECT_EQ(std::tuple(param.petId, param.type, param.viewType), std::tuple(kPuddle2, kDetailOfPet, kOthersPet));
}
