// The running events, their announcements, and how often each activity may still be done today. Test commands:
//     events Honey Exchange    only these events run from now on
//     attempts Arena 0         sets the attempts left today
//     announce TITLE           adds an announcement

#include "standin/activities.h"

#include "engine/base/log.h"
#include "Model/activity.pb.h"
#include "ModelManager/AdventureIds.h"
#include "ModelManager/EventIds.h"
#include "network/protocol/ActivityMessages.h"
#include "network/protocol/DailyMissionMessages.h"
#include "network/protocol/NoticeMessages.h"
#include "standin/client.h"
#include "standin/names.h"

#include <sstream>

using namespace CProto;
using namespace standin;

namespace {

// Pairs of an activity's id and its attempts a day. An id that isn't listed gets no limit from
// here: DailyCounts::of() then creates a record with nothing but its type set.
constexpr std::pair<uint16_t, uint8_t> kAttemptsADay[] = {
    { kTowerAdventure, 2 },
    { kArenaAdventure, 10 },
    { kHoneyEvent, 1 },
    { kEarthVeinsAdventure, 3 },
    { kTrialCaveAdventure, 3 },
    { kTreasureBowlAdventure, 2 },
    { kWorldBossAdventure, 5 },
};

// One player's counts, keyed by activity. A new state starts like a new day, with the limits of
// the table above.
struct DailyCounts {
    explicit DailyCounts(Player&) { beginDay(); }

    // Replaces each listed record as a whole. This clears the used attempts and also takes back a
    // total that the order "attempts" has raised.
    void beginDay()
    {
        for (auto [activity, allowed] : kAttemptsADay)
            byActivity[activity] = { .type = activity, .openFlag = 1, .totalCount = allowed };
    }
    // Finds the record or adds one, so even a lookup through countsOf() can add an entry that
    // tell() sends later. The reference stays valid when other activities are added, because a
    // std::map doesn't move its elements.
    stActivityData& of(int activity)
    {
        return byActivity.try_emplace(activity, stActivityData { .type = uint16_t(activity) }).first->second;
    }
    // Sends the complete set of counts, not just those that changed.
    void tell(Client& client)
    {
        ZQCMD_SC_ACTIVITYS_SYNSC sync;
        for (auto& [activity, counts] : byActivity)
            sync.activities.push_back(counts);
        client.push(sync);
    }

    std::map<int, stActivityData> byActivity;
};

// Keeps the running events in the very message that tells the client about them, so isRunning()
// and the client go by the same list. It starts with the rows of type 0 in the activity table.
struct RunningEvents {
    explicit RunningEvents(Player& player)
    {
        for (auto& row : player.world.table<activity::activitylist>().activities())
            if (row.activitytype() == 0)
                list.activityIds.push_back(row.id());
    }
    void tell(Client& client) { client.push(list); }

    ZQCMD_SC_DAILYACTIVITY_SC_LISTSC list;
};

// Keeps the announcements as the message that is sent. Their order matters: orderAnnouncement()
// puts new ones at the front.
struct Announcements {
    explicit Announcements(Player&)
    {
        all.messages = {
            { "The Swap Meet", "Every week",
                "The stalls stand all along Lamp Lane, and guest stars come to stay at the inn.",
                "Some swaps are counted anew each day." },
            { "The Appraiser Is In", "Until further notice",
                "Bring him your gold, and he'll tell you what it was worth. Some of his finds are very fine.", "" },
            { "Lost: One Goose", "Since Tuesday", "White, loud, answers to nothing. Do not approach.",
                "There is no reward." },
        };
    }
    void tell(Client& client) { client.push(all); }

    ZQCMD_SC_ACTIVITY_MESSAGESC all;
};

// Replaces the list of everyone who is playing, rather than adding to it. Names are split at white
// space, so "Honey Exchange" means two events, and an order without names leaves none running.
void orderEvents(World& world, const std::string& ids)
{
    for (auto* client : world.playing()) {
        auto& running = client->player().edit<RunningEvents>().list.activityIds;
        running.clear();
        std::istringstream words(ids);
        for (std::string event; words >> event;)
            running.push_back(uint32_t(eventOf(event)));
    }
}

// Sets the attempts left by adjusting the used ones, and raises the total only if it's too small.
// With Arena's total of 10, "attempts Arena 3" gives 7 used of 10, and "attempts Arena 15" gives 0
// used of 15.
void orderAttempts(World& world, const std::string& rest)
{
    std::string activity;
    int left = 0;
    // Checked before the loop, so a malformed order changes no player.
    if (!(std::istringstream(rest) >> activity >> left))
        throw std::runtime_error("usage: attempts ACTIVITY LEFT");
    for (auto* client : world.playing()) {
        auto& counts = editCounts(client->player(), activityOf(activity));
        counts.totalCount = std::max<int>(counts.totalCount, left);
        counts.usedCount = counts.totalCount - left;
    }
}

void orderAnnouncement(World& world, const std::string& title)
{
    for (auto* client : world.playing()) {
        auto& messages = client->player().edit<Announcements>().all.messages;
        // Added at the end and then rotated to the front, which keeps the others in order: A, B,
        // new becomes new, A, B.
        messages.push_back({ title.c_str(), "Just now", "Hear ye, hear ye.", "" });
        std::rotate(messages.begin(), messages.end() - 1, messages.end());
    }
}

}

const stActivityData& standin::countsOf(Player& player, int activity)
{
    return player.state<DailyCounts>().of(activity);
}

// Goes through edit() instead of state(), which is what gets the changed counts sent after the
// request.
stActivityData& standin::editCounts(Player& player, int activity)
{
    return player.edit<DailyCounts>().of(activity);
}

// Checks with countsOf() first, so that a refusal doesn't cause the counts to be sent again. With
// 9 of 10 attempts used, the call takes the tenth and returns true; the next one returns false.
bool standin::useAttempt(Player& player, int activity)
{
    if (auto& counts = countsOf(player, activity); counts.usedCount >= counts.totalCount)
        return false;
    ++editCounts(player, activity).usedCount;
    engine::log("Taken: an attempt");
    return true;
}

// Several numbers can mean the same kind: 3, 6 and 14 are all items. A number that isn't in the
// map, such as 10, makes at() throw std::out_of_range.
Amount standin::amountOfIcon(int kind, int id, int count)
{
    static const std::map<int, Kind> kKinds = { { 1, Kind::General }, { 2, Kind::Soul }, { 3, Kind::Item },
        { 4, Kind::Equipment }, { 5, Kind::Skill }, { 6, Kind::Item }, { 7, Kind::Present }, { 8, Kind::Silver },
        { 9, Kind::Gold }, { 13, Kind::SkillFragment }, { 14, Kind::Item }, { 19, Kind::Pet }, { 20, Kind::PetSoul } };
    // Amount takes the count before the id, the reverse of this function's parameters.
    return { kKinds.at(kind), count, id };
}

bool standin::isRunning(Player& player, int activity)
{
    return std::ranges::count(player.state<RunningEvents>().list.activityIds, uint32_t(activity)) > 0;
}

void standin::addActivities(Rules& rules)
{
    rules.onEnter([](Client& client) {
        auto& player = client.player();
        // The running events must come first, because the client ignores the counts of events that aren't running.
        player.state<RunningEvents>().tell(client);
        player.state<DailyCounts>().tell(client);
        player.state<Announcements>().tell(client);
    });
    // Uses edit() so that a player who is online at the change of day receives the new counts.
    rules.onNewDay([](Client& client) { client.player().edit<DailyCounts>().beginDay(); });
    rules.order("events", orderEvents);
    rules.order("attempts", orderAttempts);
    rules.order("announce", orderAnnouncement);
}
