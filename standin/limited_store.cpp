// The pawnshop sells goods for gold. All players share its stock. Every fifth buyer of an offer gets it for free.

#include "ModelManager/EventIds.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/LimitedStoreMessages.h"
#include "standin/activities.h"
#include "standin/client.h"
#include "standin/requests.h"
#include "standin/simulated_players.h"

using namespace CProto;
using namespace standin;

namespace {

// Fills a shop in the player's state with four fixed offers, and plays their past sales through
// the same sell() that real purchases use, so that the totals and the lists of lucky buyers agree.
// buyLot() checks an offer, takes the gold, counts the sale and sends back the changed offer
// before it awards the goods. After a count changes, judge() must run, because buyLot() relies on
// the stored button state and doesn't compare the limits itself.
constexpr int kLuckyBuyer = 5, kNoLimit = -1;

// In each offer, `count1` is the number that the player has bought today, and `count2` the number that all players
// together have ever bought.
struct Pawnshop {
    explicit Pawnshop(Player&)
    {
        store.description = "Nobody came back for these. Every fifth buyer of a lot gets it for free!";
        store.time_text = "Open day and night, while stocks last";
        // All 20 pieces are gone from the start: buyers 5, 10, 15 and 20 enter the free list, and
        // judge() disables the offer because count2 equals limit2.
        add("Hero's Trunk", 680, 1, 20, 20, { { { 2, 84, 10 } }, { { 5, 211, 1 } }, { { 3, 4430013, 1 } } });
        add("Pet Basket", 90, kNoLimit, 3, kNoLimit, { { { 3, 4441012, 5 } }, { { 3, 4448001, 2 } } });
        // With 14 sold, the player's first purchase makes buyer 15, who gets the gold back.
        add("Scholar's Satchel", 180, 2, 14, 50,
            { { { 3, 4441002, 3 } }, { { 3, 4445002, 3 } }, { { 3, 4442001, 10 } } });
        add("Picnic for Four", 60, 2, 17, 100,
            { { { 3, 4431002, 1 } }, { { 3, 4431001, 4 } }, { { 3, 4431009, 1 } }, { { 3, 4430011, 1 } } });
    }

    // Adds an offer. The client lists the offers in reverse order, the newest first.
    void add(const char* name, int price, int aDay, int sold, int stock, std::initializer_list<stStoreItem> goods)
    {
        stLimitStoreItemInfo lot;
        lot.id = uint32_t(store.entries.size() + 1);
        lot.name = name;
        lot.price = price;
        lot.limit1 = aDay;
        lot.limit2 = stock;
        for (auto& item : goods)
            lot.items.push_back(item);
        // The index moves on by one with each sale and wraps round at the end of the simulated
        // players, of whom there must be at least one.
        while (lot.count2 < sold)
            sell(lot, simulatedPlayers()[(lot.id + size_t(lot.count2)) % simulatedPlayers().size()]);
        judge(lot);
        store.entries.push_back(lot);
    }

    static bool sell(stLimitStoreItemInfo& lot, const Person& buyer) // returns whether this buyer pays nothing
    {
        if (++lot.count2 % kLuckyBuyer != 0)
            return false;
        stFreeList lucky { buyer.guid, buyer.name, int16_t(buyer.avatar()), int16_t(buyer.vip), {} };
        lucky.freeText = "Buyer number " + std::to_string(lot.count2);
        lot.freeList.push_back(lucky);
        return true;
    }

    static void judge(stLimitStoreItemInfo& lot)
    {
        // The counts rise by one at a time, so equality is enough to catch a limit, and kNoLimit
        // is never met because they don't go below zero.
        lot.state =
            lot.count1 == lot.limit1 || lot.count2 == lot.limit2 ? ButtonStatus::disabled : ButtonStatus::enabled;
    }

    ZQCMD_CSC_TIMELIMIT_STORE_INFOSC store;
};

void buyLot(Client& client, const ZQCMD_CSC_TIMELIMIT_STORE_BUYCS& request)
{
    auto& player = client.player();
    auto& me = player.values;
    auto* lot = firstWith(player.state<Pawnshop>().store.entries, &stLimitStoreItemInfo::id, request.entry);
    if (!isRunning(player, kLimitedStoreEvent) || !lot || lot->state != ButtonStatus::enabled)
        return client.refuse("That lot isn't for sale.");
    if (!player.pay({ { Kind::Gold, lot->price } }))
        return client.refuse("More gold is needed.");
    Goods goods;
    for (auto& item : lot->items)
        goods.push_back(amountOfIcon(item.kind, int(item.id), int(item.count)));
    const std::string name(me.name);
    const int face = std::max<int>(me.avatarid, 0);
    // The price has been paid already, so a lucky buyer gets it back as part of the goods. Even
    // buyer 15 must therefore own the gold first.
    if (Pawnshop::sell(*lot, { player.guid, name.c_str(), me.sex, me.level, me.viplevel, me.combat, false, face }))
        goods.push_back({ Kind::Gold, lot->price });
    ++lot->count1;
    Pawnshop::judge(*lot);
    ZQCMD_CSC_TIMELIMIT_STORE_BUYSC reply;
    reply.success = 1;
    reply.entry = *lot;
    client.reply(reply);
    client.award(goods);
}

}

void standin::addLimitedStore(Rules& rules)
{
    rules.answer(
        ZQCMD_CSC_TIMELIMIT_STORE_INFO, [](Client& client) { client.reply(client.player().state<Pawnshop>().store); });
    rules.answer(buyLot);
    rules.onNewDay([](Client& client) {
        for (auto& lot : client.player().state<Pawnshop>().store.entries) {
            // The total in count2 stays, so a sold-out offer remains disabled on the next day.
            lot.count1 = 0;
            Pawnshop::judge(lot);
        }
        if (isRunning(client.player(), kLimitedStoreEvent))
            client.push(client.player().state<Pawnshop>().store);
    });
}
