/*
 * Tests the world map's model by pushing server packets and reading `map` back. The tests look
 * places up by general, index and id, and check how a sync merges into what is known, how local
 * event counts relate to the server's, and when a pickup reaches the screen. The screen's
 * reactions are read as witness notes.
 */
#include "Model/worldmap.pb.h"
#include "tests/affection/affection_test.h"

using namespace CProto;

namespace {

class WorldMapTest : public CourtingTest {
protected:
    // `place` is captured by reference, so `push` has to run the lambda before it returns.
    void report(stScenarioData place)
    {
        push<ZQCMD_SC_SCENARIO_SYNSC>([&](auto& sync) { sync.scenarios = { place }; });
    }
};

TEST_F(WorldMapTest, AGeneralLivesAtTheFirstPlaceThatNamesHer)
{
    EXPECT_EQ(map->getScenarioInfoByGeneralId(kHer), map->getScenarioInfoById(kInn));
    EXPECT_EQ(map->getScenarioInfoByGeneralId(kRover), nullptr);
    for (auto [index, id] : { std::pair { -1, -1 }, { 2, kTower }, { 3, -1 } })
        EXPECT_EQ(map->getScenarioIdByIndex(index), id);
}

TEST_F(WorldMapTest, ASyncReplacesWhatLiesAtAPlaceAndKeepsItsStateUnlessItSaysOne)
{
    report({ .id = 200,
        .state = { 3 },
        .drops = { 4, -1 },
        .hidden_stages = { { -2, eScenarioType(0xffff), 1'900'000'000, kHer } },
        .friend_visits = 2,
        .friend_drops = { { 1ull << 40, 6 } } });
    auto* place = map->getScenarioDataById(200);
    ASSERT_TRUE(place);
    EXPECT_EQ(Ids(place->scenario_drop().begin(), place->scenario_drop().end()), (Ids { 4, -1 }));
    auto& stage = place->hidestage_data(0);
    EXPECT_EQ((Ids { stage.stage_id(), stage.stage_type(), stage.remain_time(), stage.general_id() }),
        (Ids { -2, 0xffff, 1'900'000'000, kHer }));
    EXPECT_EQ(place->frienddrop_list(0).friend_guid(), 1ll << 40);
    EXPECT_EQ(map->getOpenedScenarioNum(), 3);

    // This sync names kInn alone, so place 200 must keep its data, friend drops included.
    report({ .id = kInn, .state = { 2 } });
    EXPECT_FALSE(map->isScenarioOpen(kInn));
    EXPECT_EQ(map->getScenarioDataById(kInn)->firstopen_state(), 1);
    EXPECT_TRUE(map->isHasFriendDrops()) << "at a place that this sync doesn't name";

    // No state is given, so the 3 from the first sync stands and the place stays open. The stages,
    // visits and friend drops left out here are emptied, not kept. `place` is still the pointer
    // from before, so the entry has to be updated where it lies.
    report({ .id = 200, .drops = { 9 } });
    EXPECT_TRUE(map->isScenarioOpen(200));
    EXPECT_EQ((Ids { place->scenario_drop_size(), place->hidestage_data_size(), place->friendvisitnum() }),
        (Ids { 1, 0, 0 }));
    EXPECT_FALSE(map->isHasFriendDrops());

    map->readLocalData();
    EXPECT_FALSE(map->isScenarioOpen(200)) << "each login begins with an empty map";
}

TEST_F(WorldMapTest, ExpiredEventsAreTakenOffTheirOwnCount)
{
    auto counts = [&] {
        Ids all;
        for (int type = 0; type <= 4; ++type)
            all.push_back(map->getEventNum(type));
        return all;
    };
    push<ZQCMD_SC_SCENARIO_SYNSC>([](auto& sync) {
        sync.first = 9;
        sync.boss_events = 1;
        sync.story_events = 3;
        sync.date_events = 200;
    });
    // Type 1 is taken off twice but had one event, so it stops at 0; type 2 goes from 3 to 1.
    // Types 0, 4 and 0xffff have no count to change.
    for (int type : { 0, 1, 1, 2, 2, 4, 0xffff })
        map->decEventNum(type);
    EXPECT_EQ(counts(), (Ids { 0, 0, 1, 200, 0 }));
    // The deductions are kept apart from the server's counts, so clearing them brings 1 and 3
    // back.
    map->clearDec();
    EXPECT_EQ(counts(), (Ids { 0, 1, 3, 200, 0 }));
}

TEST_F(WorldMapTest, WhatIsPickedUpLeavesThePlacesScreen)
{
    auto pickUp = [&](int result) {
        push<ZQCMD_CSC_GET_DROPSC>([=](auto& reply) { reply.result = uint8_t(result), reply.drop = 4; });
        push<ZQCMD_CSC_GET_FRIEND_DROPSC>([=](auto& reply) {
            reply.result = uint8_t(result);
            reply.drop = 5;
            reply.friend_guid = 77;
            reply.message = "From %s";
        });
        return Witness::notes();
    };
    EXPECT_EQ(pickUp(1), Notes {});
    game->ChangeView(kGameScene, kAffectionPlaceView);
    EXPECT_EQ(pickUp(2), Notes {});
    // The "%s" has to arrive as it was sent: the message is text, not a format to fill in.
    EXPECT_EQ(pickUp(1), (Notes { "drop 4", "friend's drop 5", "77: From %s" }));
}

}
