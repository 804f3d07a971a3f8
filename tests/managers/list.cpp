#include "ModelManager/ListManager.h"
#include "tests/managers/player.h"

namespace {

TEST_F(PlayerTest, TheSelectionListHasTheRowsOfItsTab)
{
    auto* list = ListManager::Instance();
    std::vector<int> leftOut;
    ::answers().sortGenerals = [&](int except) {
        leftOut.push_back(except);
        return except < 0 ? 5 : 4;
    };
    ::answers().filterGenerals = [](int criterion, std::array<int, 300>& rows) {
        rows[0] = criterion;
        return 1;
    };
    list->setListContent(kListGenerals, kListNothing, kListLeagueShopSecond);
    list->setSortType(kByLevel);
    list->setFilter(false, 0);
    list->setExcept(true, 42);
    list->setExcept(false, 7); // keeps the 42, which nobody asks for now
    list->callForTab(0);
    EXPECT_EQ(list->getCommonListCount(), 5);
    list->setExcept(true, 42);
    list->callForTab(0);
    EXPECT_EQ(list->getCommonListCount(), 4);
    EXPECT_EQ(leftOut, (std::vector { -1, 42 }));
    list->callForTab(1); // shows nothing, and leaves the count
    list->callForTab(3); // no such tab
    EXPECT_EQ(list->getCurTagIdx(), 1);
    EXPECT_EQ(list->getCommonListCount(), 4);
    list->callForTab(2);
    EXPECT_EQ(list->getCommonListCount(), 0);

    list->setFilter(true, 9);
    list->callForTab(0);
    EXPECT_EQ(list->getCommonListCount(), 1);
    EXPECT_EQ(list->getFilterIndex()[0], 9);
    EXPECT_EQ(list->getFilterIndex()[1], -1);

    std::pair<int, int> chosen;
    list->setTargeted(ListManager::Choice([&](LIST_CONTENT_TYPE type, int row) { chosen = { type, row }; }));
    list->selectCell(3);
    EXPECT_EQ(chosen, (std::pair { int(kListGenerals), 3 }));
    list->setTargeted({});
    list->selectCell(1);
}

}
