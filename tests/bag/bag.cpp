// The screen of the bag, where players choose, use and sell things.

#include "engine/draw/frame.h"
#include "engine/draw/sprite.h"
#include "GameUI/Bag/BagParts.h"
#include "GameUI/common/Marks.h"
#include "Model/battleArray.pb.h"
#include "Model/equip.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/ListManager.h"
#include "ModelManager/things/EquipManager.h"
#include "network/protocol/ItemMessages.h"
#include "tests/bag/bag_test.h"

namespace {

BattleArrayManager& formation()
{
    return *BattleArrayManager::Instance();
}

// The popup call carries just the view's id, so role, column and purpose go through the managers
// and have to be set before the bag opens.
void pickFor(FormationRole role, int column, BagListData purpose)
{
    formation().setChangeGeneralListType(role);
    formation().setCurrentChangeManColumIndex(column);
    InventoryManager::Instance()->setBagListData(purpose);
    CGame::Instance()->ShowPopup(kBagView);
}

}

TEST_F(BagScreenTest, APieceIsPickedAmongThoseOfItsSlotAndLeavesItsFormerWearer)
{
    // Both are read before the pick, which changes who wears what.
    const int pole = gridOf(1000050), before = formation().getYuanhuEquipId(0, 1);
    pickFor(kAssistGeneral, 1, { BagListData::kPickEquipment, 0 });
    PLAY(R"(expect first_tab "Weapons"; expect yaopin 10; not tap "Items"; not until member general_list["Wet Carp"])");
    shot("bag_picking");
    PLAY(R"(tap general_list["Lamplighter's Pole"]."Choose"; until idle; wait 0.5)");
    // Three things must change together: the assistant in column 1 wears the pole, the fighting
    // general who had it is left with nothing, which reads as a negative id, and the piece it
    // replaced no longer counts as worn.
    EXPECT_EQ(formation().getYuanhuEquipId(0, 1), pole);
    EXPECT_LT(formation().getBattleGeneralEquipId(0, 1), 0);
    EXPECT_FALSE(bag().getEquipDynamicDataByGridId(before)->onoffdata().ison());
}

TEST_F(BagScreenTest, ASkillIsPickedAmongThoseThatTheGeneralLacks)
{
    const int before = formation().getBackupBattleGeneral(1)->equip_skill();
    pickFor(kFightingGeneral, 1, { BagListData::kPickSkill, 6, kBagSkills });
    PLAY(R"(tap "Skills"; expect yaopin 19; not until member general_list["Make a Wish"])");
    PLAY("tap general_list[0].\"Choose\"; until idle; wait 0.5");
    EXPECT_NE(formation().getBackupBattleGeneral(1)->equip_skill(), before);
    // A changed value alone could also mean that the skill was lost, so it must be a valid one
    // too.
    EXPECT_GE(formation().getBackupBattleGeneral(1)->equip_skill(), 0);
}

TEST_F(BagScreenTest, TheSelectionListTellsWhichPieceWasChosen)
{
    int chosen = -1;
    auto* list = ListManager::Instance();
    list->setListContent(kListEquipment, kListNothing, kListNothing);
    list->setCurTagIdx(0);
    // The callback gets a row, not an item, so the row is looked up in the bag's sorted order to
    // find the piece.
    list->setTargeted([&](auto, int row) { chosen = int(bag().getsortedItem(row)->itemid()); });
    game->ShowPopup(kSelectionView);
    PLAY(R"(not tap "Refine"; tap list_table_01["Cormac's Hammer"]."Choose"; until view Home)");
    EXPECT_EQ(chosen, 1000040);
}

TEST_F(BagScreenTest, AUsedRowKeepsItsPlaceWhenRowsAppearAboveIt)
{
    PLAY(
        R"(tap button_shejiao; tap "Items"; until member general_list["Purse of Silver"]; drag 320,400 by 0,100; wait 2)");
    // World coordinates tell where the row stands on screen, so the comparison notices a list that
    // grows without adjusting its scroll position.
    auto height = [] { return shown(R"("Purse of Silver")")->toWorldSpace({}).y; };
    const float before = height();
    // The server stays silent, so the row is still in use when the new item arrives above it.
    PLAY(R"(server ignore ITEM_OPER; tap general_list["Purse of Silver"]."Use")");
    PLAY(R"(server give "Member's Hamper" 1; wait 1)");
    EXPECT_EQ(textOf("yaopin"), "48");
    EXPECT_NEAR(height(), before, 0.01);
}

TEST_F(BagScreenTest, SparIsNotSpentOnAnItemThatTookTheFragmentsGrid)
{
    PLAY(R"(tap button_shejiao; tap "Items"; tap general_list["Hedge Cloak"]."Join"; until text "Fragments missing")");
    // While the question is open, the fragments are taken away and another item comes in, so "Yes"
    // answers for a grid whose content has changed.
    PLAY("server give 4420240 -7; server give \"Miller's Savings\" 1; tap \"Yes\"; until idle; wait 1");
    EXPECT_EQ(bag().getItemTotalOverlap(4431006), 1);
}

TEST_F(BagScreenTest, ASkillsRowCountsElementsAsItsDetailsDo)
{
    auto* row = ZQCCBNode::create(BagParts::kPieceRowFile);
    skill::skillinfo info;
    info.set_icon("D_SKILL_NAME028");
    for (auto [element, word] : { std::pair { 0, "wu" }, { 1, "wu" }, { 2, "lei" }, { 6, "huo" }, { 7, "wu" } }) {
        info.set_ele(element);
        BagParts::showSkill(*row, info, "chong_num");
        // A sprite doesn't tell its frame's name, so the two are compared by their place in the
        // texture. Elements 0, 1 and 7 share one mark.
        auto* wanted = engine::FrameCache::find(markFrame(engine::format("shuxin_%s.png", word)));
        EXPECT_TRUE(wanted && row->member<engine::Sprite>("chong_num")->getTextureRect() == wanted->getRect())
            << element;
    }
}

TEST_F(BagScreenTest, ACoveredBagCatchesUpAndAnEmptyTabSaysSo)
{
    PLAY("tap button_shejiao; tap \"Items\"; tap suipianalphabtn; tap general_list[-1].detail; until view Item");
    // Removes the fragments while the details cover the bag, so the count of 0 appears only if the
    // list is refreshed when they close.
    for (auto [id, count] : { std::pair { 141, 12 }, { 240, 7 }, { 41, 3 }, { 341, 2 }, { 350, 6 }, { 150, 3 } })
        PLAY("server give %d %d", 4420000 + id, -count);
    PLAY(R"(tap closebtn; expect yaopin 0; expect zerostr "Items: none in your bag yet.")");
}

TEST_F(BagScreenTest, ABatchListsHundredsOfGainsWithoutGaps)
{
    CProto::ZQCMD_CSC_ITEM_BAT_OPER_RETSC batch;
    // This line must leave no empty cell in front of the 300 that follow. The last line has a
    // count of 0 and is the one expected to show as 1.
    batch.lines.push_back({ 3, 4999000, 1 }); // an item that is in no table
    for (int i = 0; i < 300; ++i)
        batch.lines.push_back({ 3, 4431001, 2 });
    batch.lines.push_back({ 3, 4431002, 0 });
    ResultManager::Instance()->setBatchUseResultData(batch);
    game->ShowPopup(kBatchUseView);
    PLAY(R"(expect scrollview[75].label "Poppy's Roll"; expect scrollview[75].num 1)");
}

TEST_F(BagScreenTest, ThirtyThingsAreSoldAtOnceAndTicksSurviveScrolling)
{
    PLAY("tap button_shejiao; tap \"Items\"; tap \"Sell\"");
    // Ticks 31 rows, one more than a sale allows: the last is turned down and the total stays at
    // 30.
    for (int row = 0; row < 31; ++row)
        PLAY("tap selllist[%d].selectedbtn", row);
    PLAY("until text $TooManyToSell; expect totalcount 30; wait 4");
    for (auto [row, ticked] : { std::pair { 30, false }, { 0, true }, { 31, false } }) {
        PLAY("until member selllist[%d]", row);
        EXPECT_EQ(engine::as<engine::Control>(shown(engine::format("selllist[%d].selectedbtn", row)))->isHighlighted(),
            ticked);
    }
    // With row 0 unticked, 29 are sold. The 3 things left are the two rows that were not ticked,
    // 30 and 31, and row 0.
    PLAY("tap selllist[0].selectedbtn; expect totalcount 29; tap salebtn; expect yaopin 3");
}

TEST_F(BagScreenTest, ASaleReturnsWhatItPromised)
{
    PLAY(R"(tap button_shejiao; tap "Sell"; tap selllist["Rocket on a Stick"].selectedbtn)");
    PLAY(R"(until text "Whetstone*25"; until text "Stick Fragment*2"; tap "OK"; tap salebtn; expect totalcount 0)");
    // The bag held 35 whetstones and 3 fragments before; the sale adds the 25 and 2 that the
    // question named.
    EXPECT_EQ(bag().getItemTotalOverlap(4411001), 35 + 25);
    EXPECT_EQ(bag().getItemTotalOverlap(4420041), 3 + 2);
}

TEST_F(BagScreenTest, ASkillThatFindsNoRoomWaitsUntilOthersAreSold)
{
    PLAY("server give skill \"Old Friends\" 109; until text \"waits until\"; wait 4");
    PLAY("tap button_shejiao; tap \"Skills\"; expect yaopin 128; tap \"Sell\"; until view Sell; expect yaopin 124");
    // Two of the 124 skills for sale go, which leaves 122, and the waiting one moves in to make
    // 123.
    PLAY("tap selllist[0].selectedbtn; tap selllist[1].selectedbtn; tap salebtn; until idle; expect yaopin 123");
}
