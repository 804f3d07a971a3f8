/*
 * Checks how the hubs order, limit and mark what they list. The adventure tests rewrite the game's
 * table through listAdventures and then ask the manager or the screen what is shown; the activity
 * test sends lists from the server instead. Both managers are singletons, so the members of the
 * fixture are only shortcuts to them.
 */
#include "GameUI/common/Hub.h"
#include "Model/activity.pb.h"
#include "ModelManager/activities/ActivityManager.h"
#include "ModelManager/adventures/VuzudIVArevovu.h"
#include "ModelManager/adventures/YouliManager.h"
#include "tests/support/play.h"

using namespace engine;

namespace {

class HubTest : public PlayTest {
protected:
    // Fills the table of adventures. Each row has an id, the level that unlocks the adventure, and its place in the
    // list.
    static void listAdventures(std::initializer_list<std::array<int, 3>> rows)
    {
        auto& table = const_cast<activity::activitylist&>(VuzudIVArevovu::Instance()->getActivityListDat());
        // This has to be a copy made before the table is cleared. It lends each new row the fields
        // that the test doesn't set, and it needs a table with at least one row.
        auto model = table.activities(0);
        table.clear_activities();
        for (auto [id, level, order] : rows) {
            auto& row = *table.add_activities() = model;
            row.set_id(id);
            row.set_minlevel(level);
            row.set_uiid(order);
        }
    }
    std::vector<int> shownAdventures() const
    {
        adventures->sortActivityByUiid();
        std::vector<int> ids;
        // The number of ids found so far is the next index to ask for. The null past the last row
        // ends the loop.
        while (auto* row = adventures->getActivityInfoByShownIndex(int(ids.size())))
            ids.push_back(row->id());
        return ids;
    }
    std::vector<int> shownActivities(std::initializer_list<int> ids) const
    {
        std::vector<int> places;
        for (int id : ids)
            places.push_back(activities->getActivityShownIndex(id));
        return places;
    }

    YouliManager* adventures = YouliManager::Instance();
    ActivityManager* activities = ActivityManager::Instance();
};

TEST_F(HubTest, AdventuresAreShownUpToTheFirstClosedOne)
{
    // The player is at level 30, so 102 is the first closed row. It is still shown, but after the
    // open ones, despite its place 1; 103 comes later in the table and is hidden although level 5
    // would do. Once 102 needs only 30, all four are shown by their places 0, 1, 3 and 7.
    listAdventures({ { 100, 10, 7 }, { 101, 30, 3 }, { 102, 31, 1 }, { 103, 5, 0 } });
    EXPECT_EQ(shownAdventures(), (std::vector { 101, 100, 102 }));
    EXPECT_FALSE(adventures->select(103));
    EXPECT_TRUE(adventures->select(102));
    EXPECT_EQ(adventures->getCurrent(), 2);

    listAdventures({ { 100, 10, 7 }, { 101, 30, 3 }, { 102, 30, 1 }, { 103, 5, 0 } });
    EXPECT_EQ(shownAdventures(), (std::vector { 103, 102, 101, 100 }));
}

TEST_F(HubTest, BadgesFollowTheirModesAndOnlyOpenOnesHaveAny)
{
    // Being static, these can be used by lambdas without captures and outlive the test, as the
    // modes that hold the lambdas may. A static is initialized only once, hence the reset of
    // `made`.
    static HubBadge badge;
    static int made;
    made = 0;
    listAdventures({ { 100, 1, 1 }, { 101, 99, 2 }, { 102, 99, 3 } });
    auto panel = [] { return ++made, Node::create(); };
    adventureMode(100) = { .panel = panel, .badge = [] { return badge; }, .marksButtonBar = true };
    adventureMode(101) = { .panel = panel, .badge = [] { return HubBadge { 9 }; }, .marksButtonBar = true };

    badge = {};
    PLAY("goto Adventure; until gone yl_view_list[0].jiaobiao; until gone yl_view_list[1].jiaobiao");
    EXPECT_FALSE(adventures->isActivityHint());
    // The badge is changed before the server's message, which is what makes the hub ask for it
    // again.
    badge = { .plain = true };
    PLAY("server attempts Arena 1; until member yl_view_list[0].jiaobiao; until gone yl_view_list[0].jiaobiao_num");
    EXPECT_TRUE(adventures->isActivityHint());
    badge = { 3 };
    PLAY("server attempts Arena 2; expect yl_view_list[0].jiaobiao_num 3");

    PLAY("tap yl_view_list[0]; tap yl_view_list[2]; until gone yl_view_list[0].yl_cell_select");
    EXPECT_EQ(made, 1) << "neither the chosen icon nor an empty one changes the panel";
    // The closed adventure answers with its level and makes no panel. Otherwise `made` would be 3
    // after the return to the first.
    PLAY("tap yl_view_list[1]; until text \"From level 99\"; tap yl_view_list[0]");
    EXPECT_EQ(made, 2);
}

TEST_F(HubTest, ANewListOfActivitiesKeepsTheOrderOfThoseThatStay)
{
    PLAY("server events; server events Announcements Divination DailyMissions; goto Activity");
    // The same three in reverse, with 65565, which would become 29 if it were cut to 16 bits. It
    // must not count, and a mere change of order is no news for the player.
    PLAY("server events DailyMissions 65565 Divination Announcements; not until text \"events have changed\"");
    EXPECT_EQ(activities->getActivityCount(), 3);

    PLAY("goto Home");
    // Place 2 is still DailyMissions, because the reversed list didn't reorder anything.
    activities->setCurrent(2);
    PLAY("server events TaskRewards DailyMissions TaskRewards Announcements");
    EXPECT_EQ(shownActivities({ 29, 7, 9, 6 }), (std::vector { 0, 1, 2, -1 }));
    EXPECT_EQ(activities->getCurrent(), 1) << "the daily missions stay selected at their new place";
    // The selected activity has gone, so the selection falls back to the first.
    PLAY("server events TaskRewards Announcements");
    EXPECT_EQ(activities->getCurrent(), 0);

    PLAY("logout");
    EXPECT_EQ(activities->getActivityCount(), 0);
}

}
