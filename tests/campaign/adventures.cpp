/*
 * Checks the managers of three side features against data that the tests make up. The boss tests
 * send lists and replies as server messages and read the outcome from ChuangGongManager. The table
 * tests fill a protobuf table, download it and log in, which loads it, before they ask VmkManager
 * or VuzudIVArevovu. The managers are singletons that keep their state between messages, so the
 * order of the messages within a test matters.
 */
#include "Model/activity.pb.h"
#include "Model/battlemap.pb.h"
#include "Model/vmk.pb.h"
#include "ModelManager/adventures/ChuangGongManager.h"
#include "ModelManager/adventures/VmkManager.h"
#include "ModelManager/adventures/VuzudIVArevovu.h"
#include "ModelManager/formation/BattleMapManager.h"
#include "network/protocol/ActivityMessages.h"
#include "tests/campaign/campaign.h"

using namespace CProto;

namespace {

using AdventureTablesTest = ServedTest;

class BossTest : public ServedTest {
protected:
    // BattleMapManager must have a row for this index, because the first test reads the expected
    // icon and avatar from it.
    static constexpr int kNpc = 10107;

    // Sends a list of bosses with the ids 1, 2, 3 and so on.
    void tellBosses(int count, int timeLeft, int ranked = 0)
    {
        ZQCMD_CSC_BOSS_LISTSC list;
        for (int id = 1; id <= count; ++id)
            list.bosses.push_back({ .id = uint32_t(id), .npc = kNpc });
        list.time_left = timeLeft;
        list.fights_allowed = 5;
        list.ranking.boss = ranked;
        // Repeats the time left as the number of participants, so that a test can tell which list
        // a stored ranking came from.
        list.ranking.participants = timeLeft;
        tell(list);
    }

    ChuangGongManager* bosses = ChuangGongManager::Instance();
};

}

TEST_F(BossTest, ANewEventForgetsTheSelectionAndTheRankings)
{
    // A negative time means that no event is running. The next list, with time left, starts one,
    // and that drops the selection and the ranking of boss 2.
    tellBosses(5, -600, 2);
    EXPECT_FALSE(bosses->isActive());
    bosses->setSelectBoss(bosses->getBossItemByIndex(4));
    tellBosses(5, 600, 3);
    EXPECT_TRUE(bosses->isActive() && bosses->getRankList(3));
    EXPECT_FALSE(bosses->getSelectBoss() || bosses->getRankList(2));

    bosses->setSelectBoss(bosses->getBossItemByIndex(4));
    // The event is still running, so this shorter list takes nothing away: the ranking of boss 3
    // stays next to the new one, and boss 5 stays selected and keeps its icon although the list
    // now ends at 3.
    tellBosses(3, 500, 1);
    EXPECT_TRUE(bosses->getRankList(3) && bosses->getRankList(1));
    EXPECT_EQ(bosses->getSelectBoss()->id, 5u);
    EXPECT_EQ(bosses->getBossItemByIndex(3), nullptr);
    auto* npc = BattleMapManager::Instance()->getNpcInfoByIndex(kNpc);
    EXPECT_EQ(bosses->getBossIconById(5), npc->faceid());
    EXPECT_EQ(bosses->getBossAvatarById(1), npc->model_res());
    EXPECT_EQ(bosses->getBossIconById(6), "");

    logIn();
    EXPECT_FALSE(
        bosses->isActive() || bosses->getBossItemByIndex(0) || bosses->getMaxCount() || bosses->getRankList(1));
}

TEST_F(BossTest, FiveRankingsAreKept)
{
    // The -1 takes up no place, so bosses 1 to 5 fill the store and 6 is turned away.
    for (int boss : { -1, 1, 2, 3, 4, 5, 6 })
        tellBosses(5, 600, boss);
    // A ranking that is already stored is replaced even when the store is full; boss 6 has to wait
    // until the store is cleared.
    tellBosses(5, 400, 1);
    EXPECT_EQ(bosses->getRankList(1)->participants, 400);
    EXPECT_TRUE(bosses->getRankList(5) && !bosses->getRankList(6));
    bosses->clearRankList();
    tellBosses(5, 300, 6);
    EXPECT_NE(bosses->getRankList(6), nullptr);
}

TEST_F(BossTest, FightsAreCountedAndRefusalsExplained)
{
    tellBosses(2, 600, 2);
    ZQCMD_CSC_BOSS_BATTLESC fight;
    fight.boss = 2;
    fight.fights_used = 1;
    fight.rest_time = 30;
    fight.own_damage = 900;
    tell(fight);
    // From here on the replies are refusals. Their count of 2 must not be taken over, so the fight
    // before still counts as 1 below. An empty message brings no tip.
    fight.result = 1;
    fight.fights_used = 2;
    for (auto* message : { "", "Too tired" }) {
        fight.message = message;
        tell(fight);
        EXPECT_EQ(takeTip(), message);
    }
    EXPECT_EQ(std::tuple(bosses->getCount(), bosses->getResttime(), bosses->getRankList(2)->own_damage),
        std::tuple(1, 30, 900));

    ZQCMD_CSC_BOSS_REST_CLEARSC rested;
    ZQCMD_CSC_BOSS_CNTSC bought;
    bought.message = "Too poor";
    bought.fights_allowed = 6;
    // The refusal comes first, while the old rest time of 30 and the limit of 5 are still there to
    // be kept. The accepted replies then bring 0 and 6.
    for (bool refused : { true, false }) {
        rested.result = bought.result = refused;
        tell(rested);
        tell(bought);
        EXPECT_EQ(bosses->getResttime(), refused ? 30 : 0);
        EXPECT_EQ(bosses->getMaxCount(), refused ? 5 : 6);
        EXPECT_EQ(dialogText(), refused ? "Too poor" : "(none)");
        // Closes the refusal's dialog, or the next round would find it still open.
        tips->CloseDialog();
    }

    // The same manager also takes its counts from the entry of type 37 in the general list of
    // activities; a closed entry sets both to 0, whatever counts it carries.
    for (uint8_t open : { 1, 0 }) {
        ZQCMD_SC_ACTIVITYS_SYNSC sync;
        sync.activities = { { .type = 37, .openFlag = open, .usedCount = 2, .totalCount = 8 } };
        tell(sync);
        EXPECT_EQ(std::pair(bosses->getCount(), bosses->getMaxCount()), open ? std::pair(2, 8) : std::pair(0, 0));
    }
}

TEST_F(AdventureTablesTest, TheTowersTableIsThereAfterEveryLogin)
{
    vmk::vmklist table;
    table.set_version(1);
    // The rows are id, shown and order. Row 1 isn't shown, and any other value than 0 counts as
    // shown. Sorting by order puts id 2, with -1, before id 0, with 5.
    for (auto [id, shown, order] : { std::array { 0, 1, 5 }, { 1, 0, 0 }, { 2, 2, -1 } }) {
        auto* offer = table.add_exchange();
        offer->set_id(id);
        offer->set_is_show(shown);
        offer->set_sort_id(order);
    }
    auto* retry = table.add_resuscitates();
    retry->set_times(1);
    retry->set_gold(20);
    auto* floor = table.add_levelattrs();
    floor->set_id(3);
    floor->set_firsttime_story_id(300);
    download("vmk.proto.dat", table);
    logIn();

    auto* tower = VmkManager::Instance();
    auto offers = tower->getExgInfos();
    ASSERT_EQ(offers.size(), 2u);
    EXPECT_EQ(offers[0]->id(), 2);
    // A number of retries or a floor that the table doesn't list gives 0.
    EXPECT_EQ(std::pair(tower->getRetryCost(0), tower->getRetryCost(1)), std::pair(0, 20));
    EXPECT_EQ(std::pair(tower->getStoryByLevel(0), tower->getStoryByLevel(3)), std::pair(0, 300));
}

TEST_F(AdventureTablesTest, ActivitiesAreCountedByTypeAndOffersFoundByKey)
{
    activity::activitylist table;
    // The ids become 10, 20, 50 and 60. Types 1, 2 and 6 count together as adventures, while type
    // 5 is counted apart.
    for (int type : { 1, 2, 5, 6 }) {
        auto* row = table.add_activities();
        row->set_id(uint32_t(10 * type));
        row->set_activitytype(type);
    }
    auto* offer = table.add_exchangeinfos();
    offer->set_exchange_index(7);
    for (auto [material, exchange] : { std::pair { 1, 1 }, { 2, 0 }, { 1, 1 } }) {
        auto* slot = offer->add_exchangeitems();
        slot->set_material_type(material);
        slot->set_exchange_type(exchange);
    }
    download("activity.proto.dat", table);
    logIn();

    auto* activities = VuzudIVArevovu::Instance();
    EXPECT_EQ(activities->getActivityCount(kAdventureActivity), 3);
    EXPECT_EQ(activities->getActivityCount(ACTIVITYTYPE(5)), 1);
    auto* last = activities->getActivityById(60);
    EXPECT_EQ(activities->getActivityByIndex(2, kAdventureActivity), last);
    // The place depends on the type asked for. Activity 60 is third among the adventures 10, 20
    // and 60, first in its own type 6, and not found in type 2, which gives -1.
    for (auto [type, index] : { std::pair { 1, 2 }, { 6, 0 }, { 2, -1 } })
        EXPECT_EQ(activities->getActivityIndex(*last, ACTIVITYTYPE(type)), index);
    // The argument is the offer's own exchange_index, not its place in the table, so 0 finds
    // nothing although the table has a first row.
    EXPECT_EQ(activities->getExchangeItemInfoByIndex(0), nullptr);
    EXPECT_EQ(activities->getExchangeItemCountByIndex(7), 1);
}
