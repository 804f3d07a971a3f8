/*
 * Opens the league's screens and gives their managers replies and table entries with gaps, unknown
 * ids and zeros. The tests then read the labels and buttons to see that the screens bear them.
 * Managers, tables and reply handlers are shared by the whole process, so a changed handler must
 * be put back.
 */
#include "engine/base/clock.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/league.pb.h"
#include "ModelManager/league/SacrificeManager.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/league/XMBossManager.h"
#include "ModelManager/league/XMTreeManager.h"
#include "network/commands/Replies.h"
#include "network/SocketThread.h"
#include "tests/support/play.h"

using namespace CProto;

namespace {

class LeagueActivitiesTest : public PlayTest {
protected:
    XianMengDPManager* league = XianMengDPManager::Instance();
};

TEST_F(LeagueActivitiesTest, TheTreeCountsDownAndAsksAgainWhenAPeachIsDue)
{
    PLAY("goto LeagueTree; until idle");
    auto* tree = XMTreeManager::Instance();
    ZQCMD_CSC_LEAGUE_MAGICTREE_INFOSC info; // all limits are 0: the player can neither water nor pick
    info.peaches = { { 1, 1 }, { 1, 1 }, { 3, 0 }, { 2, 9 } };
    info.water_seconds = 3725;
    tree->parseTreeInfo(info);
    for (auto* hidden : { "label_water_time", "label_pick_time", "node_monkey_03" })
        EXPECT_FALSE(shown(hidden)) << hidden;
    EXPECT_FALSE(tree->isPeachDue());
    // Moves the clock past the one second that the first two peaches still need.
    engine::Clock::step(2);
    EXPECT_TRUE(tree->isPeachDue());

    // The message is reused, so it still has 3725 seconds until the next watering, which is 1
    // hour, 2 minutes and 5 seconds.
    info.peaches = { { 0, 40 }, { 2, 3 } };
    info.water_limit = 3;
    tree->parseTreeInfo(info);
    tree->parseWatering({}); // an empty reply means a refusal
    EXPECT_EQ(textOf("label_water_time"), "01:02:05");
    EXPECT_EQ(textOf("label_monkey_text_01"), "Buds in 40 s");
    EXPECT_FALSE(shown("node_monkey_03")) << "a shorter list leaves the others as they were";
    PLAY("expect label_monkey_text_02 \"Ripe in 00:00:01\"; expect label_pick_num 2/3; until member btn_monkey_01");

    info.peaches = { { 0, 40 }, { 2, 7200 } };
    tree->parseTreeInfo(info);
    // Of the 3725 seconds, 125 are left, or 00:02:05. The label shows 00:02:04 one second later. A
    // countdown that only subtracted frames would still be above an hour.
    engine::Clock::step(3600); // an hour passes without frames, as when the game is in the background
    PLAY("expect label_water_time 00:02:04");
}

// Even if the server keeps replying that a countdown is at 0, the client mustn't send a request every second.
TEST_F(LeagueActivitiesTest, CountdownsThatStayAtZeroCauseFewRequests)
{
    // Replaces the handler, so that whatever the server replies, a peach is due again at once.
    onReply([](const ZQCMD_CSC_LEAGUE_MAGICTREE_INFOSC&) {
        ZQCMD_CSC_LEAGUE_MAGICTREE_INFOSC info;
        info.peaches = { { XMTreeManager::kRipening, 0 } };
        XMTreeManager::Instance()->parseTreeInfo(info);
    });
    onReply([](const ZQCMD_CSC_LEAGUE_TRIAL_INFOSC& reply) {
        auto info = reply;
        info.trial_time = 0;
        XMBossManager::Instance()->parseTrialInfo(info);
    });
    for (auto* way : { "goto LeagueTree", "goto TrialGuards" }) {
        const auto before = SocketThread::Instance()->framesSent();
        PLAY("%s; wait 600", way);
        // One request per second would make about 600 in this time. Fewer than 150 means at least
        // four seconds between them on average.
        EXPECT_LT(SocketThread::Instance()->framesSent() - before, 150u) << way;
    }
    // The handlers outlive the test, so the managers' own must be put back.
    onReply(&XMTreeManager::parseTreeInfo);
    onReply(&XMBossManager::parseTrialInfo);
}

TEST_F(LeagueActivitiesTest, OddPrayersLeaveTheirCardsEmptyAndNamesStayInTheBundle)
{
    // The table's entry is changed in place. The name leads out of the folder for pictures, and
    // the screen must open regardless.
    const_cast<league::leaguePrayInfo*>(league->getPrayInfoById(2))->set_tribute_icon("../secret.png");
    PLAY("goto LeaguePrayer; until idle; until gone btn_right");
    ZQCMD_CSC_LEAGUE_PRAY_LISTSC list;
    // No prayers have the ids -1 and 77. Their cards stay empty instead of closing the gap, so
    // prayer 2 is the third card and prayer 3 the fifth.
    list.prayer_ids = { -1, 77, 2, 1, 3 };
    SacrificeManager::Instance()->parseSacrificeInfo(list);
    PLAY("until member empty; until gone table_view[0].btn_sacrifice; until gone table_view[1].btn_sacrifice");
    PLAY("tap btn_right; expect table_view[4].label_cost 100; tap btn_left; expect table_view[2].label_cost 20");

    ZQCMD_CSC_LEAGUE_ATTR_SYNCSC unknownLevel;
    unknownLevel.present = { 1 };
    // The table has no level 99, so no limit is known: the label shows -1, and a prayer can't be
    // tapped.
    unknownLevel.base_level = 99;
    league->parseXianmengAttSync(unknownLevel);
    refreshView(kLeaguePrayerView);
    PLAY("expect label_all_count 0/-1; not tap table_view[2].btn_sacrifice");
}

TEST_F(LeagueActivitiesTest, BeastsBearGapsInTheirTable)
{
    auto step = [&](int id, int level) {
        return const_cast<league::leagueMonsterGrowInfo*>(league->getMosterStaticInfoById(id, level));
    };
    // A step that needs 0 would mean a division by zero in the progress bar, which must show 0%
    // instead.
    step(7, 2)->set_sprite_needed(0);
    // Beast 8 can no longer find its second level. It still shows its present bonus, but a tap on
    // the button must not add spirit.
    step(8, 2)->set_id(0);
    const_cast<league::buildingInfo*>(league->getBuildingInfoById(9))->set_ccb_path("../beast_spirit");
    ZQCMD_CSC_LEAGUE_MONSTER_LISTSC list;
    // Beast 6 is at level 10, where nothing is left to reach, so the screen shows dashes and no
    // button for ten.
    list.monsters = { { 6, 10, 0 }, { 7, 1, 50 }, { 8, 1, 0 }, { 9, 1, 0 } };
    league->parseZQCMD_CSC_LEAGUE_MONSTER_LIST(list);

    PLAY("until view LeagueBeasts; until gone long04.button; until gone long05.button");
    PLAY("tap long01.button; expect lingli_label --/--; until member level_full_text; not tap ten_button; tap "
         "xmBackButton");
    PLAY("tap long02.button; expect lingli_label 50/0; expect progress 0%%; tap xmBackButton");
    PLAY("tap long03.button; expect buff_label Defence+2%%; tap one_button; until idle");
    EXPECT_EQ(league->getMosterDynamicInfoById(8)->spirit, 0u);
}

}
