// The daily missions, and the activities with lists of tasks. The test command "errand "On the Road" 5" counts five
// more actions for that mission.

#include "standin/missions.h"

#include "Model/activity.pb.h"
#include "ModelManager/EventIds.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/DailyGrowingMessages.h"
#include "network/protocol/DailyMissionMessages.h"
#include "standin/activities.h"
#include "standin/client.h"
#include "standin/names.h"
#include "standin/requests.h"
#include "standin/rewards.h"

#include <iomanip>
#include <set>
#include <sstream>

using namespace CProto;
using namespace standin;

namespace {

// The position in `counters` is a mission's cond_id(0), the same numbers as in the enum Errand.
// Twelve entries hold the ids 0 to 11, so a new kind of action with a higher id needs a larger
// array.
struct Errands {
    explicit Errands(Player&) { }

    std::array<uint16_t, 12> counters {};
    uint8_t collected = 0; // the reward boxes that the player has opened, as bits
};

// The score is worked out anew from the counters each time, so there's no stored sum to keep in
// step with them. A mission adds its whole score once its counter reaches count(), and nothing
// before that.
int errandScore(Player& player)
{
    int score = 0;
    for (auto& mission : player.world.table<activity::activitylist>().dmi())
        if (player.state<Errands>().counters.at(mission.cond_id(0)) >= mission.count())
            score += mission.score();
    return score;
}

// The progress is listed by counter, not by mission. Several missions may share one counter, so
// the two lists in the reply can differ in length.
ZQCMD_CSC_DAILYMISSION_QUERYSC describeErrands(Player& player)
{
    auto& table = player.world.table<activity::activitylist>();
    ZQCMD_CSC_DAILYMISSION_QUERYSC reply;
    for (auto count : player.state<Errands>().counters)
        reply.condProgress.push_back(count);
    reply.curScore = errandScore(player);
    reply.awardBits = { player.state<Errands>().collected };
    reply.rewardId = table.dmai(0).id();
    for (auto& mission : table.dmi())
        reply.myTaskIds.push_back(mission.id());
    return reply;
}

void listErrands(Client& client)
{
    auto errands = describeErrands(client.player());
    client.reply(errands);
}

void claimErrandBox(Client& client, const ZQCMD_CSC_DAILYMISSION_GETAWARDCS& request)
{
    auto& player = client.player();
    auto& boxes = player.world.table<activity::activitylist>().dmai(0).award();
    auto& collected = player.state<Errands>().collected;
    auto* box = atIndex(boxes, request.boxIndex);
    // The order matters: `box` is null for an index outside the table, and the later tests run
    // only for a valid one. The shift binds before the `&`: if `collected` is 5 (boxes 0 and 2), 5
    // >> 1 & 1 is 0, so box 1 can still be opened.
    if (!box || errandScore(player) < box->score() || collected >> request.boxIndex & 1)
        return client.refuse("That box can't be opened.");
    collected |= 1 << request.boxIndex;
    ZQCMD_CSC_DAILYMISSION_GETAWARDSC reply;
    reply.boxIndex = request.boxIndex;
    client.reply(reply);
    client.award(awardList(player, box->ref_id()));
    // True when the lowest boxes.size() bits are all set: with four boxes, 15 + 1 == 1 << 4.
    // `collected` has eight bits, so this works for up to eight boxes.
    if (ZQCMD_CSC_DAILYMISSION_ALL_AWARD_COLLECTEDSC all; collected + 1 == 1 << boxes.size())
        client.push(all);
}

void orderErrand(World& world, const std::string& rest)
{
    Names counters;
    // Cuts trailing spaces from the table's names, so that a command can give the name without
    // them. The views point into the table's rows and aren't copies.
    for (auto& mission : world.table<activity::activitylist>().dmi())
        counters.emplace_back(
            std::string_view(mission.name()).substr(0, mission.name().find_last_not_of(' ') + 1), mission.cond_id(0));
    std::string name;
    int count = 0;
    // std::quoted reads a name with spaces as one word if it's in quotation marks. A single word
    // works without them.
    if (!(std::istringstream(rest) >> std::quoted(name) >> count))
        throw std::runtime_error("usage: errand MISSION COUNT");
    const int counter = idOf(name, counters);
    // Raises the counter of everyone who is playing. at() throws if a number was given as the
    // mission and it's no valid counter.
    for (auto* client : world.playing())
        client->player().state<Errands>().counters.at(counter) += count;
}

// Two lists of tasks that bring rewards: reaching certain levels, and playing on seven evenings.

constexpr int kPlanPrice = 100;

// Unlike Errands, this isn't reset on a new day: claimed rewards stay claimed, and `evenings` goes
// on counting.
struct TaskLists {
    explicit TaskLists(Player&) { }

    int evenings = 0; // the evening that the player has reached, counted from 1; 0: the player hasn't joined
    std::set<std::pair<int, int>> claimed; // the claimed rewards, each as its activity's id and its row
};

// Builds the whole list from the player's level, evenings and claims. claimTask relies on the same
// list to decide what can be claimed, so what is shown and what is granted can't differ.
ZQCMD_CSC_ACTIVITY_TASK_DETAILSC describeTasks(Player& player, int activity)
{
    auto& lists = player.state<TaskLists>();
    ZQCMD_CSC_ACTIVITY_TASK_DETAILSC detail;
    auto add = [&](const std::string& text, bool earned, List<stRewardItem> items) {
        auto state = earned ? ButtonStatus::enabled : ButtonStatus::none;
        // Before the push, the size of the list is the new row's index, which is also what
        // claimTask stores. Changing the order of the rows would thus move old claims to other
        // rewards. A claimed row is disabled even though it's still earned.
        if (lists.claimed.contains({ activity, int(detail.rewardDetails.size()) }))
            state = ButtonStatus::disabled;
        detail.rewardDetails.push_back({ "<S>" + text + "</S>", state, items });
    };
    // Silver and gold have the id 1 below, because the client shows no reward without an id.
    constexpr int16_t kItem = 3, kSilver = 8, kGold = 9;
    if (activity == kTaskRewardsEvent) {
        detail.layoutName = "tasks_thanks";
        detail.content = "<S>The valley thanks those who keep its lamps lit.</S>";
        detail.timeText = "No end in sight";
        detail.funcButtonId = 3;
        detail.funcButtonText = "Set out";
        // For example, level 30 brings 60 gold, 15000 silver and 1 + 30 / 10 = 4 items.
        for (uint32_t level : { 5, 15, 30, 40, 50 })
            add("Reach level " + std::to_string(level) + ".", player.values.level >= int(level),
                { { { kGold, 1, 2 * level } }, { { kSilver, 1, 500 * level } },
                    { { kItem, 4445001, 1 + level / 10 } } });
    } else {
        detail.layoutName = "tasks_evenings";
        detail.content =
            "<S>Join for " + std::to_string(kPlanPrice) + " gold, and get a gift on each of seven evenings.</S>";
        // `evenings` keeps growing after the seventh evening, so the text stops at 7.
        detail.timeText =
            lists.evenings ? "Evening " + std::to_string(std::min(lists.evenings, 7)) : "Begins when you join";
        detail.funcButtonText = lists.evenings ? "Joined" : "Join";
        detail.funcButtonEnabled = !lists.evenings;
        // Evening 3 brings 20 + 5 * 3 = 35 gold and three items. A gift that wasn't claimed on its
        // evening can be claimed later, because the comparison is >=.
        for (uint32_t evening = 1; evening <= 7; ++evening)
            add("Come by on evening " + std::to_string(evening) + ".", lists.evenings >= int(evening),
                { { { kGold, 1, 20 + 5 * evening } }, { { kItem, 4431001, evening } } });
    }
    return detail;
}

// The hint is on while at least one row is earned and unclaimed. Call this after each change to
// levels, evenings or claims that should show. The counts are edited only if the hint really
// changes.
void hintAtTasks(Player& player)
{
    for (int activity : { kTaskRewardsEvent, kSevenEveningsEvent }) {
        const bool waits = std::ranges::count(
            describeTasks(player, activity).rewardDetails, ButtonStatus::enabled, &stRewardDetail::state);
        if (waits != bool(countsOf(player, activity).redHint))
            editCounts(player, activity).redHint = waits;
    }
}

void listTasks(Client& client, const ZQCMD_CSC_ACTIVITY_TASK_DETAILCS& request)
{
    if (!isRunning(client.player(), request.activityId))
        return client.refuse("That event is over.");
    auto detail = describeTasks(client.player(), request.activityId);
    client.reply(detail);
    hintAtTasks(client.player());
}

void claimTask(Client& client, const ZQCMD_CSC_ACTIVITY_TASK_REWARDCS& request)
{
    auto& player = client.player();
    auto detail = describeTasks(player, request.activityId);
    auto* task = atIndex(detail.rewardDetails, request.rowIndex);
    // `enabled` means earned and not yet claimed, so this one test also refuses a second claim.
    if (!isRunning(player, request.activityId) || !task || task->state != ButtonStatus::enabled)
        return client.refuse("There's nothing to claim.");
    // The claim must be stored before hintAtTasks runs below, or the hint would still count this
    // row.
    player.state<TaskLists>().claimed.insert({ request.activityId, request.rowIndex });
    ZQCMD_CSC_ACTIVITY_TASK_REWARDSC reply;
    reply.buttonStatus = ButtonStatus::disabled;
    client.reply(reply);
    Goods reward;
    // The rows hold icons as the client shows them; amountOfIcon turns each into goods that can be
    // awarded. `task` points into `detail`, which must live until here.
    for (auto& item : task->items)
        reward.push_back(amountOfIcon(item.kind, item.id, item.count));
    client.award(reward);
    hintAtTasks(player);
}

void joinPlan(Client& client)
{
    auto& player = client.player();
    // Tested before the payment, so that nobody pays twice.
    if (player.state<TaskLists>().evenings)
        return client.refuse("You have joined already.");
    if (!player.pay({ { Kind::Gold, kPlanPrice } }))
        return client.refuse("More gold is needed.");
    // Joining counts as the first evening, so the first gift can be claimed at once.
    player.state<TaskLists>().evenings = 1;
    ZQCMD_DLGRW_JOINSC reply;
    client.reply(reply);
    hintAtTasks(player);
}

}

// The index isn't checked here, so `errand` must be below the size of `counters`. The client isn't
// told about the new count.
void standin::countErrand(Player& player, Errand errand, int times)
{
    player.state<Errands>().counters[errand] += uint16_t(times);
}

void standin::addMissions(Rules& rules)
{
    rules.onEnter([](Client& client) { hintAtTasks(client.player()); });
    rules.onNewDay([](Client& client) {
        auto& player = client.player();
        // Clears the counters and the opened boxes together.
        player.state<Errands>() = Errands(player);
        // Only players who have joined move on to the next evening; 0 stays 0. This must come
        // before hintAtTasks, which then sees the new evening's gift.
        if (auto& evenings = player.state<TaskLists>().evenings)
            ++evenings;
        hintAtTasks(player);
        auto errands = describeErrands(player);
        client.push(errands);
    });
    rules.answer(ZQCMD_CSC_DAILYMISSION_QUERY, listErrands);
    rules.answer(claimErrandBox);
    rules.order("errand", orderErrand);
    rules.answer(listTasks);
    rules.answer(claimTask);
    rules.answer(ZQCMD_DLGRW_JOIN, joinPlan);
}
