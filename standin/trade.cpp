// The store (commands 880, 884) and the mystic merchant (881 to 883).

#include "standin/trade.h"
#include "Model/store.pb.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/DialogMessages.h"
#include "network/protocol/StoreMessages.h"
#include "standin/client.h"
#include "standin/missions.h"
#include "standin/rewards.h"

#include <algorithm>
#include <ctime>
#include <sstream>

using namespace CProto;
using namespace standin;

namespace {

const auto& storeRows(Player& player)
{
    return player.world.table<store::storeitemlist>().storeitems();
}

// Whether the date is in the future. `date` is a local time, such as "202512312359". An empty date counts as past.
bool isStillBefore(World& world, const std::string& date)
{
    const time_t now = world.now();
    tm local;
    char digits[16];
    strftime(digits, sizeof digits, "%Y%m%d%H%M", localtime_r(&now, &local));
    // Comparing text works because both dates run from year to minute with a fixed number of
    // digits. In the very minute of the date, the result is already false.
    return digits < date;
}

struct StoreLimits {
    explicit StoreLimits(Player& player)
    {
        // An advanced player has already bought this hamper. Its last two digits are the VIP level
        // that buyFromStore() asks for, here 1.
        constexpr uint32_t kFirstVipHamper = 20001;
        if (player.isAdvanced)
            ever[kFirstVipHamper] = 1;
    }

    int left(const store::storeiteminfo& row) const // how many the player may still buy; -1: no limit
    {
        // A total limit takes precedence, and a daily limit on the same row is then ignored. With
        // a total of 5 and 2 bought so far, 3 are left, also on later days.
        if (row.limittotal())
            return int(row.limittotal()) - valueAt(ever, row.id());
        return row.limitperday() ? int(row.limitperday()) - valueAt(today, row.id()) : -1;
    }

    void tell(Client& client) const
    {
        ZQCMD_SC_STORE_ITEMS_SYNCSC sync;
        for (auto& row : storeRows(client.player()))
            sync.items.push_back({ row.id(), left(row) });
        client.push(sync);
    }

    std::map<uint32_t, int> today, ever; // how many the player has bought, by the offer's id
};

void buyFromStore(Client& client, const ZQCMD_CSC_BUYCS& request)
{
    enum Tab { kGoods, kVipGift, kRechargeGift };
    constexpr uint32_t kMostAtOnce = 9999;
    auto& player = client.player();
    // Just the first item of the request is handled.
    auto* wish = atIndex(request.items, 0);
    auto* row = wish ? firstWith(storeRows(player), &store::storeiteminfo::id, wish->id) : nullptr;
    // An empty end time means that the offer has no end. It needs its own check, because
    // isStillBefore() treats an empty date as past.
    if (!row || (!row->buyendtime().empty() && !isStillBefore(client.world, row->buyendtime())))
        return client.refuse("This isn't on sale.");
    // The last two digits of a VIP gift's id are the level it needs: 20003 requires level 3.
    if ((row->tab() == kVipGift && player.values.viplevel < int(row->id() % 100))
        || (row->tab() == kRechargeGift && !player.state<Rewards>().sync.purchased))
        return client.refuse("This gift isn't for you yet.");
    const int count = int(wish->count), left = player.state<StoreLimits>().left(*row);
    // The upper limit also keeps count * price within an int, for prices up to 214,769. A negative
    // `left` means that there is no limit.
    if (wish->count > kMostAtOnce || (left >= 0 && count > left))
        return client.refuse("There aren't so many left.");
    // price2 applies until its end time. A row without such a time has the normal price, since an
    // empty date counts as past.
    const int price = int(isStillBefore(client.world, row->price2endtime()) ? row->price2() : row->price());
    if (!player.pay({ { Kind::Gold, count * price } }))
        return client.refuse("You need more gold.");

    auto& limits = player.edit<StoreLimits>();
    // Both counts go up whatever limit the row has, and after the payment, so that a refused
    // purchase uses up nothing.
    limits.today[row->id()] += count;
    limits.ever[row->id()] += count;
    countErrand(player, kPurchaseErrand);
    client.award({ { Kind::Item, count, int(row->itemid()) } });
    ZQCMD_CSC_BUYSC reply;
    client.reply(reply);
}

// What the mystic merchant sells at the moment. Each time that the stock changes, the next eight of kMysticOffers go on
// sale. Each purchase names its stock as `box_id`, so the server can refuse offers that are no longer on sale.
struct MysticStock {
    static constexpr uint32_t kSize = 8;

    explicit MysticStock(Player& player)
    {
        restock(player.world);
        // For an advanced player, the second offer of the first stock is already sold. restock()
        // must have filled the list before.
        stock.items[1].canbuy = !player.isAdvanced;
    }

    void restock(World& world)
    {
        constexpr int64_t kPace = 2 * 3600;
        static const std::map<Kind, int8_t> types { { Kind::Soul, 1 }, { Kind::Skill, 2 }, { Kind::General, 3 } };
        static const std::map<Kind, uint32_t> moneys { { Kind::Silver, 1 }, { Kind::Gold, 2 }, { Kind::Crystal, 4 } };
        stock = {};
        // Counts from now, so a restock that the player paid for also starts a new wait of two
        // hours.
        stock.refresh_time = uint32_t(world.now() + kPace);
        for (uint32_t place = 0; place < kSize; ++place) {
            // An offer's id is its index in kMysticOffers. The first stock has the offers 0 to 7
            // and the second 8 to 15; then the list wraps around.
            const auto id = uint32_t((number * kSize + place) % std::size(kMysticOffers));
            auto& [goods, price] = kMysticOffers[id];
            stock.items.push_back({ number + 1, id, valueAt(types, goods.kind), uint32_t(goods.id),
                uint32_t(goods.count), moneys.at(price.kind), uint32_t(price.count), 1, place });
        }
        // Goes up after the loop, so `number` then equals the box_id of the stock on sale, and the
        // next stock gets a different one.
        ++number;
    }

    void tell(Client& client) { client.push(stock); }

    ZQCMD_CSC_MYSTIC_ITEMSSC stock;
    uint32_t number = 0;
};

void restockInTime(Client& client)
{
    // A player who was away for many hours gets one new stock, not one for each period missed.
    // Nothing is sent from here.
    if (client.player().state<MysticStock>().stock.refresh_time <= client.world.now())
        client.player().edit<MysticStock>().restock(client.world);
}

void restockNow(Client& client)
{
    auto& player = client.player();
    // The bell is tried first. The 10 gold are charged if that payment fails, so the player
    // doesn't pay both.
    if (!player.pay({ { Kind::Item, 1, 4443001 } }) && !player.pay({ { Kind::Gold, 10 } }))
        return client.refuse("You need a Shop Bell, or more gold.");
    player.state<MysticStock>().restock(client.world);
    client.reply(player.state<MysticStock>().stock);
}

void buyFromMerchant(Client& client, const ZQCMD_CSC_MYSTIC_BUYCS& request)
{
    auto& player = client.player();
    auto* wish = atIndex(request.items, 0);
    auto* offer = wish ? atIndex(player.edit<MysticStock>().stock.items, int(wish->gridid)) : nullptr;
    // `gridid` is the place in the current stock. An offer from an earlier stock fails on box_id,
    // even if the same goods are on sale again, and one that was already bought fails on canbuy.
    if (!offer || offer->box_id != wish->box_id || offer->id != wish->id || !offer->canbuy)
        return client.refuse("This is gone.");
    // The price and the goods come from the table and not from the request. The offer is marked as
    // sold after the payment, and stays so until the next restock.
    if (!player.pay({ kMysticOffers[offer->id].price }))
        return client.refuse("You can't afford this.");
    offer->canbuy = 0;
    countErrand(player, kPurchaseErrand);
    client.award({ kMysticOffers[offer->id].goods });
    ZQCMD_CSC_MYSTIC_BUYSC reply;
    client.reply(reply);
}

// Handles the test command "push dialog", which makes the client show a dialog. An example:
// push dialog style=0 reason=1 values=50,3,3,3,5 content="for 50 energy?" ok=101,0 cancel=1,0,0
void tellOfVipLevels(Client& client, const Rules::Values& values)
{
    auto text = [&](const char* name, const char* usual = "") {
        return values.contains(name) ? values.at(name) : usual;
    };
    ZQCMD_SC_SYSTEM_SPECIAL_DIALOGSC dialog;
    dialog.style = uint16_t(std::stoi(text("style", "0")));
    dialog.reason = uint16_t(std::stoi(text("reason", "0")));
    dialog.okcommand = text("ok");
    dialog.cancelcommand = text("cancel");
    dialog.content = text("content");
    std::istringstream numbers(text("values"));
    // Splits at the commas, so "50,3" gives 50 and 3. Without the argument, the list stays empty.
    // A part that isn't a number makes stoi() throw.
    for (std::string number; std::getline(numbers, number, ',');)
        dialog.values.push_back(std::stoi(number));
    client.push(dialog);
}

}

void standin::addTrade(Rules& rules)
{
    // Restocking comes first, so that the client isn't told of a stock whose time is over.
    rules.onEnter([](Client& client) {
        restockInTime(client);
        client.player().state<StoreLimits>().tell(client);
        client.player().state<MysticStock>().tell(client);
    });
    rules.onPass([](Client& client, int64_t) { restockInTime(client); });
    // Clears the daily counts. `ever` stays, because total limits hold across days.
    rules.onNewDay([](Client& client) { client.player().edit<StoreLimits>().today.clear(); });
    rules.answer(buyFromStore);
    rules.answer(buyFromMerchant);
    rules.answer(ZQCMD_CSC_MYSTIC_REFRESHCS::GetCommandID(), restockNow);
    rules.push<ZQCMD_SC_SYSTEM_SPECIAL_DIALOGSC>("dialog", tellOfVipLevels);
}
