// The popups with details of items, equipment, skills and pets.

#include "engine/ui/table_view.h"
#include "Model/equip.pb.h"
#include "Model/inventory.pb.h"
#include "Model/item.pb.h"
#include "Model/pet.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/ItemManager.h"
#include "tests/details/details.h"

using namespace engine;

namespace {

// These ids pick rows from the item, equipment and pet tables. The tests take skills and generals
// by name or by literal id instead.
constexpr int kApple = 4431001, kHelmetFragment = 4420141, kPole = 1000050, kSpareEpic = 1000041;
constexpr int kBiscuit = 2, kGrumble = 3, kPuddle = 4;

using ThingDetailTest = DetailTest;

// Repacks the upgrade data of the skill manager as a std::tuple, so that one EXPECT_EQ can compare
// kind, owner and skill together. The tests call it after "back", because the manager keeps the
// values when the upgrade screen is closed.
auto upgrade()
{
    auto [kind, owner, index] = SkillManager::Instance()->getSkillUpgradeData();
    return std::tuple { kind, owner, index };
}

}

TEST_F(ThingDetailTest, AnItemTellsItsLimitsUnlessItIsAFragment)
{
    PLAY("show item %d", kApple);
    // This runs before the row is changed, and shows that an item without limits leaves these
    // labels out.
    EXPECT_FALSE(shown("itemlevel") || shown("usetime") || shown("pinjiccb"));
    for (int id : { kApple, kHelmetFragment }) {
        // Both items get the same limits, so a difference between their popups can only come from
        // the kind of item.
        auto& row = doctored(ItemManager::Instance()->getItemInfo(id));
        row.set_level(2);
        // The extra 5000 seconds keep the rest above three full days while the popup opens: 264200
        // s are about 3.06 days, shown as "3 d".
        row.set_timeoutvalue(uint32_t(game->GetTime() + 3 * 86400 + 5000));
    }
    PLAY("show item %d; expect itemlevel \"2 lvl needed\"; expect usetime \"3 d\"; wait 0.3; shot limits.png", kApple);
    PLAY("show item %d; expect typenum \"Spirit +120\"", kHelmetFragment);
    EXPECT_FALSE(shown("itemlevel") || shown("usetime"));

    // The clock may move on before the popup reads it, so the rest can be slightly below minus two
    // days. It must still be cut to -2 and not rounded down to -3.
    doctored(ItemManager::Instance()->getItemInfo(kApple)).set_timeoutvalue(uint32_t(game->GetTime() - 2 * 86400));
    PLAY("show item %d; expect usetime \"-2 d\"", kApple);
}

TEST_F(ThingDetailTest, EquipmentCountsItsLevelsAndHandsItsGridOn)
{
    auto* equipment = EquipManager::Instance();
    auto* bag = InventoryManager::Instance();
    auto& pole = *equipment->getEquipInfo(kPole);
    const int grid = int(bag->getEquipDynamicDataById(kPole)->gridid());
    // For the player's own pole, the expected bonus is computed by getAttrValue. The popup opened
    // without "my" further down shows the plain attrvalue of the row.
    PLAY("show my equipment %d; expect typenum \"Attack +%d\"", kPole, equipment->getAttrValue(pole, 45, 3));
    // "Strengthen" closes the popup on its way to the next screen, so it has to be opened again
    // from Home before "Refine" can be tapped.
    PLAY("not tap \"Change\"; tap \"Strengthen\"; until view Strengthen; back; until view Home; show my equipment %d; "
         "tap \"Refine\"; until view Refine",
        kPole);
    // Each screen gets the grid through a different manager: strengthening through the bag,
    // refining through the equipment manager. Both values are read after both visits, so the
    // second visit mustn't disturb what the first one left.
    EXPECT_EQ(bag->getStrengthenGridId(), grid);
    EXPECT_EQ(equipment->getcurEquipGridID(), grid);

    PLAY("show equipment %d; expect typenum \"Attack +%d\"", kPole, pole.attrvalue());
    EXPECT_FALSE(shown("equiplevel") || shown("duannum"));
    PLAY("show formation's equipment %d; tap \"Change\"; until view Bag", kPole);
}

TEST_F(ThingDetailTest, WhatHasTakenThePlaceOfAThingIsNotWorkedOn)
{
    // The popup stays open while the server takes the equipment away and gives another piece. A
    // popup that only remembered the place would now strengthen the pole, so the tap must lead
    // back to Home.
    PLAY("show my equipment %d; server give %d -1; server give %d 1; tap \"Strengthen\"; until view Home", kSpareEpic,
        kSpareEpic, kPole);
    PLAY("show my skill \"Old Friends\"; server give skill \"Old Friends\" -1; server give skill \"Anvil Song\" 1; tap "
         "\"Upgrade\"; until view Home");
    // The same for the skill a general is born with: when the general is gone, the tap must end at
    // the General screen and not at the upgrade.
    PLAY("show my general \"Tilly\"; tap bornskillbtn; server give general \"Tilly\" -1; tap \"Upgrade\"; until view "
         "General");
}

TEST_F(ThingDetailTest, AnUpgradeNamesTheSkillAndItsOwner)
{
    auto& barnaby = *generals().getGeneralInfoByID(85);
    PLAY("show my general \"Barnaby\"; tap bornskillbtn; tap \"Upgrade\"; until view SkillUpgrade; back");
    // For a born skill, the owner is the id of the general and the last value is the id of the
    // skill.
    EXPECT_EQ(upgrade(), std::tuple(kBornSkill, 85, barnaby.defaultskill()));
    // This skill can't be upgraded.
    PLAY("tap yuanhuskillbtn; until view SkillDetail; not tap \"Upgrade\"; tap \"OK\"; until view General");

    // An earlier popup may have left other values in the skill manager, which mustn't matter here.
    SkillManager::Instance()->showMySkillDataView(4);
    PLAY("tap \"Upgrade\"; until view SkillUpgrade; back");
    // A skill in the bag has no owner, hence -1. The last value is here the dynamic index 4 that
    // was passed to showMySkillDataView, not the id of a skill.
    EXPECT_EQ(upgrade(), std::tuple(kSkillOfBag, -1, 4));
    PLAY("show formation's skill \"Old Friends\"; back; show my pet %d; tap skilltable[0].iconButton; not tap "
         "\"Change\"",
        kPuddle);
    PLAY("tap \"Upgrade\"; until view SkillUpgrade");
    // The skill in the first cell is the pet's own, and it has the same id as the pet, so kPuddle
    // stands for both owner and skill.
    EXPECT_EQ(upgrade(), std::tuple(kSkillOfPet, kPuddle, kPuddle));
}

TEST_F(ThingDetailTest, AnUpgradeIsRefusedByTheSkillAsItIsNow)
{
    auto* skills = SkillManager::Instance();
    auto& row = doctored(skills->getSkillInfoById(201));
    PLAY("show my skill \"Old Friends\"");
    // The level changes while the popup is already open. The refusal can only appear if the tap
    // reads the current data rather than what was shown at the start.
    doctored(skills->getSkillDataByDynamicIndex(4)).set_level(skills->skillUpgradeTopLevel(row.grade()));
    PLAY("tap \"Upgrade\"; until text $SkillAtTopLevel");
    // The skill is still at its top level, so both reasons for a refusal now hold. The next
    // message shows that canlevelup is checked before the level.
    row.set_canlevelup(0);
    PLAY("tap \"Upgrade\"; until text $SkillNotUpgradable; until view SkillDetail");
}

TEST_F(ThingDetailTest, APetShowsAtMostEightSkillsAfterItsOwn)
{
    TPetDetailShowData pet;
    pet.petId = pet.defaultSkill.id = kBiscuit;
    // Very long numbers go into the labels, so the screenshot shows whether they still fit.
    pet.attributes.fill(99'999'999);
    pet.growth = 999'999'999;
    // The ids run from 1 to 10 over and over. Cell 0 holds the pet's own skill and cells 1 to 8
    // hold the first eight of the list, so skilltable[8] shows the entry with i = 7 and id 8.
    for (int i = 0; i < 255; ++i)
        pet.skills.emplace_back().id = 1 + i % 10;
    PetManager::Instance()->showOthersPetDetailView(pet);
    PLAY("wait 0.3; shot skilled.png; not until member skilltable[9]");
    PLAY("tap skilltable[8].iconButton; expect skillname \"Warm Hearted\"; not tap \"Upgrade\"");

    // With a soul count of 0 in the table, the popup must show grp_nocall in place of the group
    // for calling the pet.
    doctored(PetManager::Instance()->getPetSoulInfoByPetID(kGrumble)).set_count(0);
    PLAY("show my pet souls %d; until member grp_nocall; not until member skilltable[0]; shot food.png", kGrumble);
    EXPECT_FALSE(shown("grp_call") || shown("zhaohuan_node"));
}

TEST_F(ThingDetailTest, TheUseOfAPetsSoulsFollowsThePushes)
{
    // The popup isn't opened again between these steps. "Call" has to appear through the server's
    // push alone.
    PLAY("show my pet souls %d; not tap \"Call\"; server give petsoul %d 500; until text \"Call\"", kGrumble, kGrumble);
    PLAY("server give pet %d 1; tap \"Evolve\"; until view PetEvolution; back", kGrumble);
    // The evolution screen has changed values in the pet manager. The popup with the pet's souls must not depend on
    // them.
    PLAY("server give petsoul %d -512; expect num 0×; until gone zhaohuan_node", kGrumble);
}
