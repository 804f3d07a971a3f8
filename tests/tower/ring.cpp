/*
 * Checks the rules of a tower floor without any screen: which fights have chests, when chests
 * open, whom the player meets and how the road runs. Floors are written as strings of digits,
 * which ringOf() parses before it calls initMigong().
 */
#include "ModelManager/adventures/TowerRing.h"

#include <gtest/gtest.h>

using namespace CProto;

namespace {

// Creates a floor of the tower. Each digit is the type of an event. The event's fight takes place on the stage whose id
// is the event's position, counted from 1.
VmkEvSeq floorOf(std::string_view types)
{
    VmkEvSeq floor;
    for (uint32_t position = 0; char type : types)
        floor.events.push_back({ .type = TowerEventType(type - '0'), .fight = { ++position } });
    return floor;
}

TowerRing ringOf(std::string_view types)
{
    TowerRing ring;
    ring.parseVmkEvSeq(floorOf(types));
    ring.initMigong();
    return ring;
}

TEST(TowerRing, ChestsBelongToTheFifthTenthAndLastFight)
{
    // Types 1 and 2 count as fights. In the first case the fifth fight is at position 7, and with
    // eight fights the last one has no chest of its own. A missing chest has stage 0.
    const std::pair<const char*, std::array<int, 3>> cases[] = { { "202202202220", { 7, 0, 0 } },
        { "22221", { 5, 0, 0 } }, { "2222252222261", { 5, 11, 13 } }, { "", {} } };
    for (auto [types, stages] : cases) {
        auto ring = ringOf(types);
        EXPECT_EQ((std::array { ring.getAwardStage(0), ring.getAwardStage(1), ring.getAwardStage(2) }), stages)
            << types;
    }
}

TEST(TowerRing, ChestsOpenOneAfterTheOther)
{
    // The letters stand for the states 0, 1 and 2. A chest is at 'r' when one more win opens it:
    // after 4, 9 or, with 12 fights, 11 wins.
    const std::tuple<int, int, std::string> cases[] = { { 0, 12, "ccc" }, { 4, 12, "rcc" }, { 9, 12, "trc" },
        { 10, 12, "ttc" }, { 11, 12, "ttr" }, { 12, 12, "ttt" }, { 7, 8, "tcc" }, { 8, 8, "tcc" } };
    for (auto& [won, fights, looks] : cases)
        for (int chest = 0; chest < 3; ++chest)
            EXPECT_EQ("crt"[int(chestState(chest, won, fights))], looks[chest]) << won << " of " << fights;
}

TEST(TowerRing, AnUnknownEventKeepsItsPlace)
{
    auto ring = ringOf("953");
    // These numbers count from 0, so opponent 8 belongs to the third event. Number 3 is beyond the
    // floor and is ignored. If the unknown event were dropped, the opponents would move to the
    // wrong places.
    const VmkPvpDataSyn news[] = { { 1, { 7 } }, { 2, { 8 } }, { 3, { 9 } } };
    ring.parsePVPSyn(news);
    EXPECT_EQ(ring.getEventType(0), TowerEventType::empty);
    EXPECT_EQ(ring.getEvent(1)->player.guid, 0u) << "a chest takes no opponent";
    EXPECT_EQ(ring.getEvent(2)->player.guid, 8u);
}

TEST(TowerRing, TheRoadBeginsStraightAndEndsAtTheStairs)
{
    EXPECT_EQ(ringOf("1").getRoad(0), kRoadExit);
    auto ring = ringOf(std::string(64, '2'));
    for (int index = -1; index <= 64; ++index) {
        auto road = ring.getRoad(index);
        EXPECT_TRUE(index == 63             ? road == kRoadExit
                : index <= 0 || index == 64 ? road == kRoadAhead
                                            : road < kRoadExit);
    }
}

TEST(TowerRing, AnotherFloorNeedsAnotherRoad)
{
    auto ring = ringOf("2221");
    // The floor has four events like the one before, so the road still fits although a type has
    // changed. Six events don't fit it.
    ring.parseVmkEvSeq(floorOf("2321"));
    EXPECT_TRUE(ring.hasRoad());
    ring.parseVmkEvSeq(floorOf("222221"));
    EXPECT_FALSE(ring.hasRoad());
}

}
