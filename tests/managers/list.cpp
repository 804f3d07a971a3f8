#include "ModelManager/ListManager.h"
#include "tests/generals/roster.h"
#include "tests/managers/player.h"

namespace {

TEST_F(PlayerTest, TheSelectionListHasTheRowsOfItsTab)
{
    auto* list = ListManager::Instance();
    giveGenerals({ { 1, 50 }, { 2, 40 }, { 3, 30 }, { 4, 20 }, { 42, 10 } });
    list->setListContent(kListGenerals, kListNothing, kListLeagueShopSecond);
    list->setSortType(kByLevel);
    list->setFilter(false, 0);
    list->setExcept(true, 42);
    list->setExcept(false, 7); // this switches the exclusion off, so neither 42 nor 7 is left out
    list->callForTab(0);
    EXPECT_EQ(list->getCommonListCount(), 5);
    EXPECT_EQ(list->getGeneralIdForCommonList(0), 42);
    EXPECT_EQ(GeneralManager::Instance()->getGenerallistType(), kDetailFromSelection);
    list->setExcept(true, 42);
    list->callForTab(0);
    EXPECT_EQ(list->getCommonListCount(), 4);
    EXPECT_EQ(list->getGeneralIdForCommonList(0), 4);
    list->callForTab(1); // this tab shows no list, and keeps the previous count
    list->callForTab(3); // there is no such tab
    EXPECT_EQ(list->getCurTagIdx(), 1);
    EXPECT_EQ(list->getCommonListCount(), 4);
    list->callForTab(2);
    EXPECT_EQ(list->getCommonListCount(), 0);

    list->setFilter(true, 2);
    // The third id is ignored, because the filter has the size 2.
    std::ranges::copy(std::array { 4, 42, 3 }, list->getFilterIndex().begin());
    list->callForTab(0);
    GeneralManager::Instance()->sort(); // another screen may do this while the list is open
    EXPECT_EQ(list->getCommonListCount(), 3);
    EXPECT_EQ(list->getGeneralIdForCommonList(0), 3);
    EXPECT_EQ(list->getGeneralIdForCommonList(3), -1);
    list->setFilter(false, 0);

    std::pair<int, int> chosen;
    list->setTargeted(ListManager::Choice([&](LIST_CONTENT_TYPE type, int row) { chosen = { type, row }; }));
    list->selectCell(3);
    EXPECT_EQ(chosen, (std::pair { int(kListGenerals), 3 }));
    list->setTargeted({});
    list->selectCell(1);
}

}
