// The honey event. The player can gather honey once before noon and once after.

#include "ModelManager/EventIds.h"
#include "network/protocol/HoneyMessages.h"
#include "standin/activities.h"
#include "standin/client.h"
#include "standin/requests.h"

#include <set>

using namespace CProto;
using namespace standin;

namespace {

// Used for both the amount that honeyTimes() announces and the amount that gatherHoney() gives, so
// that the two agree.
constexpr int kHoneyEnergy = 30;

struct Hive {
    explicit Hive(Player&) { }

    std::set<int64_t> gathered; // the half-days in which the player has gathered honey
};

// Numbers the half-days. An even number is a morning and the next odd one the afternoon of the
// same day: 37 hours of local time give 3, the second day's afternoon.
int64_t halfDayAt(int64_t time)
{
    return localTime(time) / (kDay / 2);
}

int64_t halfDay(Player& player)
{
    return halfDayAt(player.world.now());
}

ZQCMD_QUERY_OKISC honeyTimes(Player& player)
{
    enum { kReady, kMissed, kGathered, kToCome };
    // Rounds down to the day's morning: if `now` is 7, the windows are 6 and 7.
    const auto now = halfDay(player), morning = now - now % 2;
    ZQCMD_QUERY_OKISC times;
    times.vigor = kHoneyEnergy;
    // The test for gathered honey comes first, because a half-day stays the current one, or
    // becomes a past one, after the player has gathered in it.
    for (auto half : { morning, morning + 1 })
        times.windows.push_back(player.state<Hive>().gathered.contains(half) ? kGathered
                : half == now                                                ? kReady
                : half < now                                                 ? kMissed
                                                                             : kToCome);
    return times;
}

// Sets the event's count to 1 if the player has gathered in the current half-day, otherwise to 0.
// Edits nothing if the count is right already.
void countHoney(Player& player)
{
    if (const bool isGathered = player.state<Hive>().gathered.contains(halfDay(player));
        isGathered != countsOf(player, kHoneyEvent).usedCount)
        editCounts(player, kHoneyEvent).usedCount = isGathered;
}

void gatherHoney(Client& client)
{
    auto& player = client.player();
    // The order matters: insert() marks the half-day as used, so it may only run while the event
    // does. It returns false in `second` if the half-day was in the set already.
    if (!isRunning(player, kHoneyEvent) || !player.state<Hive>().gathered.insert(halfDay(player)).second)
        return client.refuse("The pot is empty.");
    player.give({ { Kind::Energy, kHoneyEnergy } });
    countHoney(player);
    ZQCMD_DO_OKISC reply;
    client.reply(reply);
}

}

void standin::addHoneyEvent(Rules& rules)
{
    rules.answer(ZQCMD_QUERY_OKI, [](Client& client) {
        auto times = honeyTimes(client.player());
        client.reply(times);
    });
    rules.answer(ZQCMD_DO_OKI, gatherHoney);
    rules.onPass([](Client& client, int64_t since) {
        auto& player = client.player();
        // Goes on only if noon or midnight has passed since `since`. Then the count falls back to
        // 0 and the client gets the new windows.
        if (halfDayAt(since) == halfDay(player))
            return;
        countHoney(player);
        auto times = honeyTimes(player);
        client.push(times);
    });
}
