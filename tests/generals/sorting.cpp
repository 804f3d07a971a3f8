/*
 * Checks the orders in which the manager lists generals and souls, and the general it picks as
 * best for an attribute. A sort call fills lists inside the manager, and the tests read them one
 * position at a time through its getters, so an expectation describes the last call that filled
 * its list. Several tests sort the same data again and again, which makes the order of their steps
 * matter.
 */
#include "tests/generals/table.h"

namespace {

class SortingTest : public GeneralsTest {
protected:
    // Asks for position 0, 1, 2 and so on, the size of the result being the next position, until
    // the getter answers -1. It would not end with a getter that has no such answer past its last
    // entry.
    std::vector<int> listed(int (GeneralManager::*at)(int) const)
    {
        std::vector<int> all;
        for (int id; (id = (generals->*at)(int(all.size()))) != -1;)
            all.push_back(id);
        return all;
    }
    std::vector<int> byLevel() { return listed(&GeneralManager::getGeneralIdBySortIndex_level); }
    std::vector<int> byQuality() { return listed(&GeneralManager::getGeneralIdBySortIndex_quality); }
    // The getter gives positions in the array of souls, not ids, so each one is looked up and
    // replaced by its record's id.
    std::vector<int> souls()
    {
        auto ids = listed(&GeneralManager::getSortedSoulIndexBySortIndex);
        for (int& id : ids)
            id = generals->getSoulDataByArrayIndex(id)->containerindex();
        return ids;
    }
};

TEST_F(SortingTest, GeneralsRiseByLevelOrByQuality)
{
    addRow(1, 3, 1), addRow(2, 4, 2), addRow(3, 2, 5), addRow(4, 3, 0), addRow(5, 3, 1), addRow(6, 1);
    logIn();
    giveGenerals({ { 5, 10 }, { 1, 10 }, { 2, 5 }, { 3, 10 }, { 4, 10 }, { 99, 20 } });
    generals->sort();
    // Level comes first, then quality, then rating. Among the generals of level 10, 3 has quality
    // 2, and 4 has a lower rating than 5 and 1. Those two are equal and keep the order in which
    // they were given.
    EXPECT_EQ(byLevel(), (std::vector { 2, 3, 4, 5, 1, 99 }));
    // General 99 has no row in the table and so comes before every quality.
    EXPECT_EQ(byQuality(), (std::vector { 99, 3, 4, 5, 1, 2 }));

    // This fills two lists of its own, without general 4. The ordinary lists keep all six, as the
    // last two checks show.
    generals->sort_except(4);
    EXPECT_EQ(listed(&GeneralManager::getGeneralIdBySortIndex_level_expect), (std::vector { 2, 3, 5, 1, 99 }));
    EXPECT_EQ(listed(&GeneralManager::getGeneralIdBySortIndex_quality_expect), (std::vector { 99, 3, 5, 1, 2 }));
    EXPECT_EQ(generals->getSortDynamicGeneralCount(), 6);
    EXPECT_EQ(byLevel().size(), 6u);

    // Here the ordinary lists themselves lose 5 and 99; the -1 matches nobody.
    generals->filterSort(std::array { -1, 5, 99 });
    EXPECT_EQ(byLevel(), (std::vector { 2, 3, 4, 1 }));
    EXPECT_EQ(generals->getFilterGeneralCount(), 4);

    // General 1 stands in the formation and 4 assists. With false both are listed, with true both
    // are left out.
    giveFormation({ { 1, 4 } });
    generals->sortDynamicGeneralByLevelOnlyAtQuality(3, false);
    EXPECT_EQ(byLevel(), (std::vector { 4, 5, 1 }));
    generals->sortDynamicGeneralByLevelOnlyAtQuality(GeneralManager::kAnyQuality, true);
    EXPECT_EQ(byLevel(), (std::vector { 2, 3, 5, 99 }));

    // This sorts the rows of the table and not the owned generals: 6 appears although nobody owns
    // it, and 99 is gone. 1 now precedes 5, as in the table.
    generals->sortStaticeGeneralsByQuality();
    EXPECT_EQ(byQuality(), (std::vector { 6, 3, 4, 1, 5, 2 }));
    // Level 10 itself is included, and the order is the one in which the generals were given.
    EXPECT_EQ(generals->getLvLowerGenIndex(10), (std::vector { 5, 1, 2, 3, 4 }));
}

TEST_F(SortingTest, ListsHaveRoomForEverybody)
{
    std::vector<OwnGeneral> crowd;
    for (int id = 0; id < 1000; ++id)
        crowd.push_back({ id, 1000 - id });
    // Levels fall as ids rise, so general 0 has the highest level, 1000, and must come last, at
    // position 999.
    giveGenerals(crowd);
    generals->sort();
    EXPECT_EQ(generals->getGeneralIdBySortIndex_level(999), 0);
    game->ReleaseData();
    EXPECT_TRUE(byLevel().empty());
    EXPECT_EQ(generals->getFilterGeneralCount(), 0);
}

TEST_F(SortingTest, SoulsThatCanBeSummonedComeLast)
{
    addRow(1, 1), addRow(2, 3), addRow(3, 2), addRow(4, 3), addRow(5, 3);
    logIn();
    giveGenerals({ { 2 } }, { { 1, 10 }, { 2, 500 }, { 3, 9 }, { 4, 9 }, { 5, 9 } });
    generals->sortSouls(false);
    EXPECT_EQ(souls(), (std::vector { 1, 3, 4, 5, 2 }));
    generals->sortSouls(true);
    // With true, those that can be summoned go to the end. Soul 1 has just the 10 it needs; 2 has
    // 500, but its general is already owned.
    EXPECT_EQ(souls(), (std::vector { 3, 4, 5, 2, 1 }));
    generals->sortDynamicSoulsByLevelOnlyAtQuality(3);
    EXPECT_EQ(souls(), (std::vector { 4, 5, 2 }));
    EXPECT_EQ(generals->getSortDynamicSoulsCount(), 3);
}

TEST_F(SortingTest, EachAttributePicksItsOwnBestGeneral)
{
    auto defence = &GeneralManager::getDefenceBestGeneralId, power = &GeneralManager::getZhandouliBestGeneralId,
         spirit = &GeneralManager::getLingBestGeneralId;
    // Each case sets two generals against each other. Defence compares the third attribute, then
    // the first, then the level. Spirit compares the fourth, then the second, then the fifth.
    // Power adds weighted attributes without fractions, so 87 and 80 tie and the level decides,
    // while a general whose power is 0 isn't picked at all.
    struct {
        decltype(defence) pick;
        OwnGeneral first, second;
        int best;
    } cases[] = {
        { defence, { 1, 9, { 99, 99, 5 } }, { 2, 1, { 0, 0, 6 } }, 2 },
        { defence, { 1, 9, { 1, 99, 5 } }, { 2, 1, { 2, 0, 5 } }, 2 },
        { defence, { 1, 1, { 1, 99, 5 } }, { 2, 2, { 1, 0, 5 } }, 2 },
        // Differences of less than a point are ignored.
        { defence, { 1, 1, { 1, 0, 5, 0 } }, { 2, 1, { 1, 0, 5, 1 } }, 1 },
        { power, { 1, 9, { 80 } }, { 2, 1, { 0, 11 } }, 2 },
        { power, { 1, 1, { 87 } }, { 2, 2, { 80 } }, 2 },
        { power, { 1, 0, { 7 } }, { 2, 0 }, -1 },
        { spirit, { 1, 9, { 0, 99, 0, 5 } }, { 2, 1, { 0, 0, 0, 6 } }, 2 },
        { spirit, { 1, 9, { 99, 1, 0, 5 } }, { 2, 1, { 0, 2, 0, 5 } }, 2 },
        { spirit, { 1, 9, { 9, 1, 0, 5, 0 } }, { 2, 1, { 0, 1, 0, 5, 1 } }, 2 },
        { spirit, { 1, 1, { 0, 0, 0, 0, 1 } }, { 2, 1, { 0, 0, 0, 0, INT_MAX } }, 2 },
    };
    for (int n = 0; auto& [pick, first, second, best] : cases) {
        // The ids are 1 and 2 in every case, so each round replaces the records of the one before.
        giveGenerals({ first, second });
        EXPECT_EQ((generals->*pick)({}), best) << n++;
        // The argument names generals to leave out; with both left out nobody remains.
        EXPECT_EQ((generals->*pick)(std::array { 1, 2 }), -1);
    }
}

}
