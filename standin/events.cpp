// The limited-time exchange, the fortune talisman, and gifts for a player who returns after a long time. The test
// command "welcome" simulates such a return at the next login.

#include "Model/activity.pb.h"
#include "ModelManager/EventIds.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/ExchangeMessages.h"
#include "network/protocol/NoticeMessages.h"
#include "standin/activities.h"
#include "standin/client.h"
#include "standin/requests.h"

#include <ctime>

using namespace CProto;
using namespace standin;

namespace {

// nextCharm subtracts the day's uses from this, and rubCharm refuses once nothing is left. The
// new-day rule in addEvents sets the uses back to 0.
constexpr int kCharmsADay = 5;

// The exchange has new limits every week. Returns the week's Monday, in days since 1970.
int64_t weekOfExchange(World& world)
{
    // Day 0 was a Thursday, three days after a Monday, hence the 3. Sunday, day 10, gives 10 - 13
    // % 7 = 4, which is Monday, 5 January 1970. A Monday gives itself.
    const int64_t today = dayAt(world.now());
    return today - (today + 3) % 7;
}

struct EventUses {
    explicit EventUses(Player& player)
        : meet(weekOfExchange(player.world))
    {
    }

    void tell(Client& client); // pushes the next offer of the talisman

    // The Monday of the week that `swaps` belongs to. The new-day rule compares it with the
    // current Monday to see whether the counts are out of date.
    int64_t meet;
    std::map<int, int> swaps; // how often the player has made each exchange this week, by the exchange's key
    int charms = 0;
    // True while a welcome gift is waiting. The "welcome" command sets it, and welcomeBack clears
    // it when it hands out the gift.
    bool isWelcomed = false;
};

exchangelist swapsLeft(Player& player, const activity::exchange_item_info& offer)
{
    // An exchange that the player hasn't made yet has no entry in `swaps`, and looking it up
    // creates one with 0. Erasing an entry therefore restores the full limit.
    const int key = offer.exchange_index();
    return { int16_t(key), int16_t(offer.exchangeresult(0).exchange_times() - player.state<EventUses>().swaps[key]) };
}

ZQCMD_EXCHANGE_INFOSC describeSwaps(Player& player)
{
    // Formats a day of the week as a UTC date, where 0 is Monday and 6 is Sunday. With Monday on
    // day 4, dayOfMeet(6) is day 10, or "1970/01/11".
    auto dayOfMeet = [monday = weekOfExchange(player.world)](int day) {
        const time_t when = (monday + day) * kDay;
        char text[32];
        tm date;
        return std::string(text, strftime(text, sizeof text, "%Y/%m/%d", gmtime_r(&when, &date)));
    };
    ZQCMD_EXCHANGE_INFOSC reply;
    reply.open = isRunning(player, kExchangeEvent);
    reply.timeText = dayOfMeet(0) + " 00:00:00 - " + dayOfMeet(6) + " 23:59:59";
    auto& offers = player.world.table<activity::activitylist>().exchangeinfos();
    // In reverse, because the client shows the last offer on top.
    for (auto offer = offers.rbegin(); offer != offers.rend(); ++offer)
        reply.exchangeList.push_back(swapsLeft(player, *offer));
    return reply;
}

void listSwaps(Client& client)
{
    auto swaps = describeSwaps(client.player());
    client.reply(swaps);
}

void makeSwap(Client& client, const ZQCMD_EXCHANGECS& request)
{
    auto& player = client.player();
    auto* offer = firstWith(player.world.table<activity::activitylist>().exchangeinfos(),
        &activity::exchange_item_info::exchange_index, int(request.exchangeIndex));
    // `offer` must be tested before swapsLeft, which dereferences it. The request must bring
    // exactly one id for each slot, because the loop below picks ids by the slot's position, which
    // is the number of costs gathered so far.
    if (!isRunning(player, kExchangeEvent) || !offer || swapsLeft(player, *offer).count <= 0
        || offer->exchangeitems_size() != int(request.materialIds.size()))
        return client.refuse("That trade isn't on offer.");
    Goods cost;
    for (auto& slot : offer->exchangeitems()) {
        const int id = slot.exchange_type() == 1 ? request.materialIds[cost.size()] : slot.material_id();
        cost.push_back(amountOfIcon(slot.material_type(), id, slot.material_num()));
    }
    if (!player.pay(cost))
        return client.refuse("Something is missing for that trade.");
    // Counted only after the payment succeeds, and before the reply is filled in, so that the
    // reply shows the reduced number.
    ++player.state<EventUses>().swaps[request.exchangeIndex];
    ZQCMD_EXCHANGESC reply;
    reply.result = 1;
    reply.entry = swapsLeft(player, *offer);
    client.reply(reply);
    auto& result = offer->exchangeresult(0);
    client.award({ amountOfIcon(result.material_type(), result.material_id(), result.material_num()) });
}

// Works out the price and yield of the next use without changing anything. Gold rises by 10 with
// each use, and silver by half of the first yield. At level 10, the first use costs 10 gold for
// 4000 silver, the second 20 for 6000, and the fifth 50 for 12000.
ZQCMD_CSC_ZHAOCAIFU_DETAILSC nextCharm(Player& player)
{
    const int used = player.state<EventUses>().charms;
    ZQCMD_CSC_ZHAOCAIFU_DETAILSC charm;
    charm.leftTimes = kCharmsADay - used;
    charm.goldCost = 10 * (used + 1);
    charm.silverGet = (2000 + 200 * player.values.level) * (used + 2) / 2;
    return charm;
}

void EventUses::tell(Client& client)
{
    auto charm = nextCharm(client.player());
    client.push(charm);
}

void tellCharm(Client& client)
{
    auto charm = nextCharm(client.player());
    client.reply(charm);
}

void rubCharm(Client& client)
{
    auto& player = client.player();
    // Taken before the counter goes up, so the gold paid and the silver awarded belong to the same
    // use. Calling nextCharm again after the increment would give the following offer.
    const auto charm = nextCharm(player);
    if (!isRunning(player, kTalismanEvent) || charm.leftTimes <= 0)
        return client.refuse("The charm needs its sleep.");
    if (!player.pay({ { Kind::Gold, charm.goldCost } }))
        return client.refuse("More gold is needed.");
    ++player.edit<EventUses>().charms;
    client.acknowledge();
    client.award({ { Kind::Silver, charm.silverGet } });
}

void welcomeBack(Client& client)
{
    // Reads and clears the flag in one step, so one "welcome" command yields one gift, however
    // often the player enters afterwards.
    if (!std::exchange(client.player().state<EventUses>().isWelcomed, false))
        return;
    ZQCMD_SC_REWARD_NOTICESC notice;
    notice.notices = { { { 9, 0, 200 } }, { { 8, 0, 50'000 } }, { { 2, 84, 10 } }, { { 3, 4445005, 3 } },
        { { 3, 4430012, 1 } }, { { 5, 211, 1 } } };
    // The gifts come from the same list that the client is shown, so the notice and the bag can't
    // disagree.
    for (auto& gift : notice.notices)
        client.player().give({ amountOfIcon(gift.kind, gift.id, gift.count) });
    client.push(notice);
}

}

void standin::addEvents(Rules& rules)
{
    rules.answer(ZQCMD_EXCHANGE_INFO, listSwaps);
    rules.answer(makeSwap);
    rules.answer(ZQCMD_CSC_ZHAOCAIFU_DETAIL, tellCharm);
    rules.answer(ZQCMD_CS_ZHAOCAIFU_BUY, rubCharm);
    rules.onNewDay([](Client& client) {
        auto& uses = client.player().state<EventUses>();
        uses.charms = 0;
        // Stores the new Monday and compares the old one with it. Because whole weeks are
        // compared, the counts are also cleared for a player who was away on Monday itself.
        if (auto meet = weekOfExchange(client.world); std::exchange(uses.meet, meet) != meet)
            uses.swaps.clear();
        // Offers with a nonzero time type start afresh on each new day. The others keep their
        // counts until the week changes.
        for (auto& offer : client.player().world.table<activity::activitylist>().exchangeinfos())
            if (offer.exchangeresult(0).exchange_time_type() != 0)
                uses.swaps.erase(offer.exchange_index());
        if (isRunning(client.player(), kTalismanEvent))
            uses.tell(client);
        // Comes after both resets, so that the client receives the renewed limits. Nothing is
        // pushed while the exchange is closed.
        if (auto swaps = describeSwaps(client.player()); swaps.open)
            client.push(swaps);
    });
    rules.onEnter(welcomeBack);
    // Only marks the players who are in the world now. The gifts follow when welcomeBack runs at
    // their next entry.
    rules.order("welcome", [](World& world, const std::string&) {
        for (auto* client : world.playing())
            client->player().state<EventUses>().isWelcomed = true;
    });
}
