// The screens of the formation, its maps and its assists.

#include "Base/StringManager.h"
#include "Model/inventory.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/ThingRequests.h"
#include "tests/formation/formation.h"

using namespace engine;

TEST_F(FormationTest, AnEmptyFormationSelectsNobodyAndAsksForGenerals)
{
    // In a lineup, -1 is an empty place. Here that applies to all five.
    receive({ -1, -1, -1, -1, -1 }, kCampfire, { kCampfire });
    PLAY("goto Formation; expect generalZhanli 0; expect generalLv \"0 lvl\"");
    // Marks the formation as newly received while the screen is open, so that a refresh is also
    // tested with nobody to select.
    formation().m_arrayReceived = true;
    step();
    for (auto* hidden : { "chose_light", "elementType", "quickEquipBtn", "g_xiulianBtn", "generalName" })
        EXPECT_FALSE(shown(hidden)) << hidden;
    PLAY("tap equip1btn; tap skill1btn; tap skill2btn; tap yuanhurenbtn; until text $PlaceIsEmpty; until view "
         "Formation");
    PLAY("tap generalTouchBtn; until view Generals");
    // Campfire's places are columns 1 to 3, so with nobody there, the first of them is the one to
    // fill.
    EXPECT_EQ(formation().getCurrentChangeManColumIndex(), 1);
}

TEST_F(FormationTest, ThePowerShownIsWhatAllFightersHaveTogether)
{
    // `before` lasts through all rounds and holds the power after the previous change. The first
    // round changes nothing and only has to differ from 0.
    for (int before = 0; auto* change :
         { "wait 0", "goto FormationMap; tap mapnode2.mapCellBtn; tap arraymap_yes; until view Formation",
             "goto Formation; tap piece2; tap quickEquipBtn", "goto Wards; tap tablelist[0].\"Raise\"",
             "goto Home; tap sprite_head; tap titleBtn; tap \"Dale Walker\"; tap title_curinfoNode.action_btn",
             "goto Home; tap btn_youli; tap XMBuildNode_5.button; tap long02.button; tap ten_button" }) {
        PLAY("%s; until idle; goto Formation", change);
        int power = 0;
        // Selects one column after another and adds up the power shown for each general. The total
        // on the screen has to be the same sum.
        for (int column = 0; column < 5; ++column) {
            PLAY("tap piece%d; wait 0.5", column);
            power += std::stoi(textOf("generalZhanli"));
        }
        EXPECT_EQ(textOf("arrayinfo_mapzhanli"), std::to_string(power)) << change;
        // exchange() returns the previous round's power and stores the new one. So each change has
        // to affect the power, or the comparison of the sums would prove little.
        EXPECT_NE(power, std::exchange(before, power)) << change;
    }
}

TEST_F(FormationTest, WhoHeedsTheBadgeGainsPower)
{
    // Reads the number from the screen, so the test judges what the player sees.
    auto power = [] { return std::stoi(textOf("arrayinfo_mapzhanli")); };
    PLAY("server push player silver=900000000; goto Formation");
    for (int found = 0; found < 24; ++found) { // gives the player one of each of the better pieces of equipment
        // The three remainders and quotients give 4 x 3 x 2 = 24 different ids. For example, 13
        // gives 1000030 + 100 + 10 + 1 = 1000141.
        PLAY("server give %d 1; until idle", 1000030 + 100 * (found % 4) + 10 * (found / 8) + found / 4 % 2);
        // Fetched anew in each round, because the piece just given belongs to the list. It also
        // keeps the list from being empty, which the remainder below needs.
        const auto pieces = InventoryManager::Instance()->getEquips();
        // In each round, strengthens another of the player's pieces, new or old.
        const int grid = pieces[size_t(found) % pieces.size()]->gridid();
        DataPacketFactory::SendEquipStrengthen(grid, 1, true);
        PLAY("until idle");
        // Follows the badge until it disappears: selects the column it names and equips the best.
        // Each press has to find something better and must not lower the power. The limit of 20
        // ends the test if the badge keeps coming back.
        for (int presses = 0; formation().bBattleArrayEquipGuid(); ++presses) {
            ASSERT_LT(presses, 20) << "the badge stays";
            const int before = power();
            PLAY("tap piece%d; tap quickEquipBtn; not until text $NothingBetter; until idle; wait 1",
                formation().battleArrayEquipGuid_ColumIndex());
            EXPECT_GE(power(), before) << found;
        }
    }
}

TEST_F(FormationTest, SlotsTellTheBagWhatIsPickedAndForWhom)
{
    struct Case {
        const char* steps;
        int view, role, column, mode, slot;
    };
    // The first entry names its type so that the compiler can deduce the list's type; the others
    // are converted to it. The buttons count from 1 but the slots from 0, so equip2btn gives slot
    // 1 and yuanhu_equip4btn gives slot 3.
    for (auto [steps, view, role, column, mode, slot] :
        { Case { "tap piece1; tap equip2btn", kEquipmentView, 0, 1, 1, 1 },
            { "tap piece0; tap skill2btn", kSkillDetailView, 0, 0, 2, 6 },
            { "tap piece1; tap yuanhurenbtn; tap yuanhu_equip4btn", kBagView, 1, 1, 1, 3 },
            { "tap piece2; tap yuanhurenbtn; tap yuanhu_yuanhubtn", kSkillDetailView, 0, 2, 0, 5 } }) {
        SCOPED_TRACE(steps);
        // The previous case has left its view open, which would cover the formation.
        game->ClosePopups();
        PLAY("goto Formation; %s; until view %d", steps, view);
        EXPECT_EQ(formation().getChangeGeneralListType(), role);
        EXPECT_EQ(formation().getCurrentChangeManColumIndex(), column);
        EXPECT_EQ(InventoryManager::Instance()->getBagListData().mode, mode);
        EXPECT_EQ(InventoryManager::Instance()->getBagListData().slot, slot);
    }
}

TEST_F(FormationTest, WhatWasJustPutOnShinesUntilAnotherColumnIsSelected)
{
    PLAY("goto Formation; tap piece2; tap quickEquipBtn; until idle; until member new_mark.rim");
    // Neither a second attempt that finds nothing better nor a tap on the column that is already
    // selected removes the shine.
    PLAY("tap quickEquipBtn; until text $NothingBetter; tap piece2; until member new_mark.rim");
    // Going to another column ends it, and coming back doesn't restore it.
    PLAY("tap piece3; tap piece2");
    EXPECT_FALSE(shown("new_mark.rim"));
}

TEST_F(FormationTest, ALockedPlaceCostsItemsAndALevel)
{
    // At the advanced player's level only the items are lacking, and the dialog leads to a way to
    // get them.
    PLAY("goto Formation; tap piece4; tap yuanhurenbtn; until text \"and you have 8\"; tap \"Get More\"; "
         "until view Rewards");
    // One level below the required 16, the place names the level, and a tap on it doesn't offer to
    // pay.
    PLAY("server push player level=15; goto Formation; expect yuanhuname \"Level 16\"; tap yuanhurenbtn; "
         "not until text Cancel");
}

TEST_F(FormationTest, ALowLevelAssistLendsNothing)
{
    // Has to be set first: sendChangeGeneral() gets a column and a general, but not whether he
    // fights or assists.
    formation().setChangeGeneralListType(kAssistGeneral);
    formation().sendChangeGeneral(3, 23);
    PLAY("until idle; goto Formation; tap piece3; tap yuanhurenbtn; until member yuanhu_desc");
    EXPECT_FALSE(shown("yuanhu_tiplus") || shown("yuanhu_tipbtn"));
    PLAY("tap yuanhu_changeman; until view Generals");
    EXPECT_FALSE(game->GetViewByID(kAssistView));
    EXPECT_EQ(formation().getChangeGeneralListType(), kAssistGeneral);
}

TEST_F(FormationTest, AMapIsKeptOnlyOnceTheServerAcceptsIt)
{
    // Nothing has been changed yet, so the way back is open without a question. After a change,
    // the same button asks first, and "Cancel" drops the change.
    PLAY("goto FormationMap; tap arraymap_back; until view Formation");
    for (auto* way : { "tap arraymap_back; tap \"Cancel\"; until view Formation", "back; until view Home" }) {
        PLAY("goto FormationMap; tap mapnode2.mapCellBtn; expect arraymap_name Windmill; %s", way);
        EXPECT_EQ(formation().getNewBattleMapId(), kLongTable) << way;
    }
    // Checked before the part below, which does upload and would leave its request in the log.
    EXPECT_FALSE(uploaded());

    PLAY("goto FormationMap; tap mapnode2.mapCellBtn; drag piece0.compareBtn to piece4.compareBtn");
    // After the refusal the player stays on the map's screen and the choice is kept. So "OK" can
    // send it once more, and this time Windmill is accepted.
    PLAY("server refuse USERGENERAL_BATTLEARRAY_CHANGE; tap arraymap_yes; until idle; wait 0.1; "
         "until view FormationMap; expect piece0.level \"27 lvl\"");
    PLAY("tap arraymap_back; tap \"OK\"; until view Formation; expect arrayinfo_mapname Windmill");
}

TEST_F(FormationTest, MapsThatThePlayerLacksAreNotChosen)
{
    // The map in use is one that the player doesn't own. The screen must not choose it, and
    // opening the screen must not count as a change.
    receive(kAdvancedLineup, kWindmill, { kLongTable });
    PLAY("goto FormationMap; expect mapnode2.mapopenlv \"From level 40\"; not tap mapnode2.mapCellBtn");
    EXPECT_FALSE(shown("piece0") || shown("mapCellBg") || shown("mapnode3"));
    EXPECT_FALSE(formation().isBattleArrayDataChanged());
    PLAY("tap mapnode1.mapCellBtn; until member piece4; until member mapnode1.mapCellBg");
}

TEST_F(FormationTest, TheBadgeOfTheJointAttackNamesWhoComes)
{
    // The skills in the order of the attack's types: type 0 belongs to 997 and type 6 to 994. The
    // position is the type, so the order matters.
    constexpr int kCalled[] = { 997, 996, 992, 991, 995, 993, 994 };
    for (int type = 0; int skill : kCalled)
        EXPECT_EQ(StringManager::GetString(BattleArrayManager::getLianxiejiNameStrId(type++)),
            SkillManager::Instance()->getSkillInfoById(skill)->name());
}
