/*
 * Checks the list of generals, both on the screen and as a bare table without one. The order comes
 * from the manager's last sort, while the texts of the rows come from the current records, so the
 * two can differ until the list is sorted again. The tests bring about such differences and check
 * what the rows show.
 */
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/General/AssetsSelectList.h"
#include "tests/generals/roster.h"
#include "tests/support/play.h"

namespace {

using GeneralListTest = PlayTest;

TEST_F(GeneralListTest, WithoutGeneralsOrSoulsItSaysSo)
{
    // Drops what the login brought, so both tabs are empty.
    GeneralManager::Instance()->readLocalData();
    PLAY("tap btn_kapaipu; expect list_count 0; expect zerostr2 $NobodyFree; tap second_tab.yeqian_btn; expect "
         "zerostr2 $NoSoulsYet");
}

TEST_F(GeneralListTest, APushChangesRowsButNotTheirOrder)
{
    PLAY("tap btn_kapaipu; tap levelalphabtn; expect general_list[19].name_str Barnaby");
    PLAY("show my general \"Barnaby\"; tap level_add_btn; tap btn_103; until member level_str; tap btn_close; tap "
         "closebtn");
    // The level has changed in its row, but the row stays where it was. Only the tap on the tab
    // sorts again and moves Barnaby to row 20.
    PLAY("expect general_list[19].name_str Barnaby; not expect general_list[19].num_node \"29 lvl\"");
    PLAY("tap first_tab.yeqian_btn; expect general_list[20].name_str Barnaby");
}

TEST_F(GeneralListTest, TheAlbumButtonIsHiddenUntilTheAlbumOpens)
{
    PLAY("server push player level=3; tap btn_kapaipu; until view Generals");
    EXPECT_FALSE(shown("compareBtn") || shown("cmpBtnWenzi"));
}

TEST_F(GeneralListTest, ThePlainListFollowsTheLastSortAndReadsNothingBeyondIt)
{
    auto* generals = GeneralManager::Instance();
    generals->readLocalData();
    giveGenerals({ { 125, 1 }, { 40, 9 } });
    generals->sort();
    // The third general arrives after the sort: the table counts three rows, but the sorted list
    // has only two, so the last row gets -1.
    giveGenerals({ { 41, 5 } });

    SelectGeneralDelegate rows;
    auto* table = engine::make<engine::TableView>();
    auto idAt = [&](int row) { return engine::as<GeneralListCell>(rows.tableCellAtIndex(table, row))->getGeneralId(); };
    EXPECT_EQ(rows.numberOfCellsInTableView(table), 3);
    EXPECT_EQ((std::vector { idAt(0), idAt(1), idAt(2) }), (std::vector { 125, 40, -1 }));
    rows.setSortType(kByQuality);
    EXPECT_EQ(idAt(0), 40);
}

}
