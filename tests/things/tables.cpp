/*
 * Tests how the table managers look up rows and compute values from them. A test builds a small
 * table, stores it as a downloaded file and logs in again, which makes the managers load it. The
 * rows contain gaps, duplicates and invalid values on purpose, and the expected numbers depend on
 * them. The remaining tests cover rows sent by the server, icons and their popups, previews of
 * boxes and rewards, and the cost of VIP levels.
 */
#include "Base/TextIds.h"
#include "Model/equip.pb.h"
#include "Model/reward.pb.h"
#include "Model/treasuerBox.pb.h"
#include "Model/vip.pb.h"
#include "ModelManager/things/ContentKinds.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/ItemManager.h"
#include "ModelManager/things/TreasureManager.h"
#include "ModelManager/VipManager.h"
#include "network/protocol/ResourceSyncMessages.h"
#include "tests/things/things.h"

#include <climits>

namespace {

// A table with one kind of equipment, which has type 2 and quality 5.
class EquipTest : public ThingTest {
protected:
    // The base class has already logged in with the bundle's tables. The second login at the end
    // is what brings this table into use.
    EquipTest()
    {
        // Two rows share the id 7. A lookup must find the first, while the list keeps both.
        addKind(table, 7, "first");
        addKind(table, 7, "second");
        // Level 5 is missing, and the step from 6 goes straight to 40. Each step costs 100 times
        // its level.
        for (int level : { 1, 2, 3, 4, 6, 40 })
            addLevel(table, level, 100 * level);
        addLevel(table, 50, 1)->set_type(18); // invalid; must not be cut to four bits, which would be type 2
        // Grade 4 is missing and grade 5 takes no spirit, which would mean a division by zero if a
        // percentage were computed from it.
        for (auto [grade, spirit] : { std::pair { 1, 100 }, { 2, 150 }, { 3, 200 }, { 5, 0 } }) {
            auto* step = table.add_equipgrades();
            step->set_type(2);
            step->set_quality(5);
            step->set_grade(grade);
            step->set_refinevalue(spirit);
            step->set_addvalue(1000 * grade);
        }
        // Selling returns 50 percent of the spirit in units of 60.
        auto* material = table.add_equipreturnmaterial();
        material->set_type(2);
        material->set_refinevalue(60);
        material->set_returnrate(50);
        download("equip_new.proto.dat", table);
        logIn();
    }

    static void addKind(equip::equiplist& to, int id, const char* name)
    {
        auto* kind = to.add_equips();
        kind->set_id(id);
        kind->set_name(name);
        kind->set_type(2);
        kind->set_quality(5);
        kind->set_attrvalue(30);
    }
    // Returns the new row so that a caller can spoil a single field of it.
    static equip::equipsolidinfo* addLevel(equip::equiplist& to, int level, int money)
    {
        auto* step = to.add_equipsolids();
        step->set_type(2);
        step->set_quality(5);
        step->set_solidlevel(level);
        step->set_money(money);
        step->set_addvalue(level);
        return step;
    }

    equip::equiplist table;
    EquipManager* equipment = EquipManager::Instance();
};

TEST_F(EquipTest, StepsAreFoundByTypeQualityAndLevel)
{
    EXPECT_EQ(equipment->getEquipInfo(7)->name(), "first");
    EXPECT_EQ(equipment->getEquips().size(), 2u);
    // The key packs level, quality and type from the highest digit down, with four bits each for
    // quality and type: level 6, quality 5 and type 2 give 0x652.
    EXPECT_EQ(equipment->getEquipSolidInfo(2, 5, 6)->id(), 0x652u);
    // The level 50 row has type 18, whose low four bits are also 2. It may be found neither here
    // nor under its own type, and it doesn't raise the highest level above 40.
    EXPECT_FALSE(equipment->getEquipSolidInfo(2, 5, 50));
    EXPECT_FALSE(equipment->getEquipSolidInfo(18, 5, 6));
    EXPECT_FALSE(equipment->getEquipSolidInfo(2, 5, -1));
    EXPECT_EQ(equipment->getMaxSolidLevel(2, 5), 40);
    EXPECT_EQ(equipment->getMaxGradeLevel(2, 5), 5);
    // No rows exist for quality 4, and the answer is then 0.
    EXPECT_EQ(equipment->getMaxSolidLevel(2, 4), 0);
}

TEST_F(EquipTest, WhatAPieceIsWorthAndCosts)
{
    auto& kind = *equipment->getEquipInfo(7);
    // The base value 30, plus 6 for the level, plus 2000 for the grade.
    EXPECT_EQ(equipment->getAttrValue(kind, 6, 2), 2036);
    // Neither level 5 nor grade -1 has a row, so only the base value is left.
    EXPECT_EQ(equipment->getAttrValue(kind, 5, -1), 30);
    EXPECT_EQ(equipment->getSolidLevelCap(kind), 30);
    Character::Instance()->setLevel(20);
    // The cap grows with the player's level but stops at 40, the highest step in the table.
    EXPECT_EQ(equipment->getSolidLevelCap(kind), 40);
    // Levels 4 and 6 cost 400 and 600. The missing level 5 adds nothing.
    EXPECT_EQ(equipment->getSolidCost(kind, 3, 6), 1000);
    // Only level 40 lies above 6. The sum must go through the rows, not count up to INT_MAX.
    EXPECT_EQ(equipment->getSolidCost(kind, 6, INT_MAX), 4000);
    // The next step, grade 3, takes 200 spirit, and 50 of that is 25 percent.
    EXPECT_EQ(equipment->getRefinePercent(kind, 2, 50), 25);
    EXPECT_EQ(equipment->getRefinePercent(kind, 4, 50), 0) << "a step that takes nothing";
    // Grade 5 is the last, so the bar is full even without any spirit.
    EXPECT_EQ(equipment->getRefinePercent(kind, 5, 0), 100);
    // The two grades took 100 + 150, and with the 250 at hand that makes 500. Half of it is 250,
    // which holds four whole units of 60.
    EXPECT_EQ(equipment->getSoldMaterialCount(kind, 2, 250), 4);
    EXPECT_EQ(equipment->getEquipAttrString(2, 150), StringManager::GetString(kTextDefence) + ":+150");
    EXPECT_EQ(equipment->getEquipAttrString(5, 150), "");
}

TEST_F(EquipTest, AServersRowsAreMergedOrTakeTheTablesPlace)
{
    equip::equiplist rows;
    addKind(rows, 7, "changed");
    for (int id = 100; id < 200; ++id)
        addKind(rows, id, "new");
    addLevel(rows, 2, 5);
    CProto::ZQCMD_CSC_RESOURCE_SYNSC message;
    message.kind = 3;
    message.version = 8;
    // These bytes can't be unpacked. The version is still taken over, even though parsing fails.
    message.data = { 1, 2, 3 };
    EXPECT_FALSE(equipment->parseEquip(message));
    EXPECT_EQ(equipment->getVersion(), 8u);

    message.data.clear();
    for (char byte : pack(rows.SerializeAsString()))
        message.data.push_back(byte);
    ASSERT_TRUE(equipment->parseEquip(message));
    // The two rows with id 7 stay and 100 are added. The changed row takes effect in place of the
    // first one, without making a 103rd.
    EXPECT_EQ(equipment->getEquipDataCount(), 102);
    EXPECT_EQ(equipment->getEquipInfo(7)->name(), "changed");
    // Merged steps: level 1 still costs 100, level 2 now 5, and level 3 still 300.
    EXPECT_EQ(equipment->getSolidCost(*equipment->getEquipInfo(199), 0, 3), 405);
    // With this flag the same rows take the table's place, so the levels above 2 are gone.
    message.full = 1;
    ASSERT_TRUE(equipment->parseEquip(message));
    EXPECT_EQ(equipment->getMaxSolidLevel(2, 5), 2);
}

TEST_F(ThingTest, IconsShowThingsAndOpenTheirPopups)
{
    ViewRegistry::add(kItemView, TestView::create);
    ViewRegistry::add(kEquipmentView, TestView::create);
    EXPECT_EQ(findContent(kIconItem, kApple)->icon, "publish/Equip/GoodsIcon/item_4431001.png");
    // A fragment shows the icon of the equipment that it makes.
    EXPECT_EQ(findContent(kIconFragment, kHammerPiece)->icon, findContent(kIconEquipment, kHammer)->icon);
    EXPECT_TRUE(findContent(kIconOtherItem, kHammerPiece)->isFragment);
    EXPECT_FALSE(findContent(kIconItem, kHammer));
    EXPECT_EQ(ItemManager::Instance()->getSmallIconFullPath(kUnknown), "");

    openContent(kIconItem, kApple);
    // Holding a reference keeps the first view's memory from being reused, so a different address
    // below really means a new view.
    engine::Ref first = view(kItemView);
    openContent(kIconItem, kRoll);
    EXPECT_TRUE(view(kItemView) && view(kItemView) != first.get());
    EXPECT_EQ(ItemManager::Instance()->getItemDetailViewData().itemId, kRoll);

    auto* equipment = EquipManager::Instance();
    // `data` is captured by reference, so each call reads the current values and not those from
    // when the lambda was made.
    auto shown = [&, &data = equipment->getEquipDetailViewData()] {
        return Ids { data.mode, data.gridId, data.equipId, data.solidLevel, data.gradeLevel };
    };
    equipment->showOthersEquipDetailView(7, 3, 2);
    equipment->showMyEquipDetailView(4);
    // Opening one's own piece sets only the mode and the grid. The id, level and grade are still
    // those of the previous call.
    EXPECT_EQ(shown(), (Ids { 0, 4, 7, 3, 2 }));
    openLinkedContent(kIconEquipment, kHammer);
    // A linked piece belongs to no grid. The level and grade become -1, and the grid number stays
    // as it was.
    EXPECT_EQ(shown(), (Ids { 1, 4, kHammer, -1, -1 }));
    EXPECT_TRUE(view(kEquipmentView));
}

TEST_F(ThingTest, APreviewShowsMoneyAndFourThings)
{
    auto fill = [](auto* contents, const Ids& types) {
        for (int type : types) {
            auto* content = contents->Add();
            content->set_type(type);
            // The number is the entry's position, counted from 1, so a result shows which entries
            // were chosen.
            content->set_num(contents->size());
        }
    };
    treasuerBox::treasureboxlist boxes;
    boxes.set_version(1);
    auto* box = boxes.add_box_reviews();
    box->set_id(kChest);
    box->set_gold(50);
    // Entry 1 has type 0 and is skipped. Of the other five only the first four are shown, hence 2,
    // 3, 4, 5.
    fill(box->mutable_content(), { 0, 9, 3, 3, 3, 3 });
    download("box.proto.dat", boxes);
    reward::rewardlist rewards;
    rewards.set_version(1);
    // In a reward list types 9 and 8 are gold and silver and don't take up an entry. The later
    // gold value, 5, replaces the first, and type -1 is skipped, which leaves only entry 3.
    fill(rewards.add_rewarditemlist()->mutable_award(), { 9, 8, 4, -1, 9 });
    download("reward.proto.dat", rewards);
    logIn();

    auto* treasures = TreasureManager::Instance();
    auto preview = [&](BOXTYPE kind, int id) {
        treasures->setGiftBoxData(kind, id);
        auto& data = treasures->getGiftBoxData();
        Ids numbers { data.gold, data.silver };
        for (auto& entry : data.entries)
            numbers.push_back(entry.num);
        return std::pair(data.title, numbers);
    };
    EXPECT_EQ(preview(kBoxItem, kChest),
        std::pair("Wooden Chest" + StringManager::GetString(kTextContents), Ids { 50, 0, 2, 3, 4, 5 }));
    EXPECT_EQ(preview(kAwardList, 0), std::pair(StringManager::GetString(kTextRewards), Ids { 5, 2, 3 }));
    // There is no second reward row. The title and amounts of the previous preview must be
    // cleared.
    EXPECT_EQ(preview(kAwardList, 1), std::pair(std::string(), Ids { 0, 0 }));
}

TEST_F(ThingTest, VipLevelsAddUpWhatTheyCost)
{
    auto* vip = VipManager::Instance();
    // A file that can't be parsed must not replace the table in the bundle.
    download("vip.proto.dat", "damaged");
    logIn();
    EXPECT_EQ(vip->getVipMaxLevel(), 10) << "the bundle's";

    vip::vip_add_list table;
    table.set_version(1);
    auto* privilege = table.add_vip_addition_list();
    // Level 2 appears twice and level 3 is missing. The first row of a level counts, so the total
    // for all levels is 10 + 20 + 40 = 70.
    for (auto [level, price] : { std::pair { 1, 10 }, { 2, 20 }, { 2, 99 }, { 4, 40 } }) {
        privilege->add_vip();
        auto* step = table.add_vip_level_charge_list();
        step->set_level(level);
        step->set_rmb(price);
    }
    download("vip.proto.dat", table);
    logIn();
    EXPECT_EQ(vip->getvipChargeValueByLevel(INT_MAX), 70);
    Character::Instance()->setVipLevel(1);
    Character::Instance()->setChargeRMB(25);
    // Level 2 needs 10 + 20 = 30 in total. 25 of 30 is 83 percent, rounded down, and 5 are
    // missing.
    EXPECT_EQ(vip->getVipChargePercent(), 83);
    EXPECT_EQ(vip->getVipChargeTips(), StringManager::Format(kTextMoreToNextVip, 5, 2));
    // With the largest possible level, adding 1 to find the next one would overflow.
    Character::Instance()->setVipLevel(INT_MAX);
    EXPECT_EQ(vip->getVipChargePercent(), 100);
    EXPECT_EQ(vip->getVipChargeTips(), StringManager::GetString(kTextNoHigherVip));
}

}
