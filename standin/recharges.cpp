// Buying gold with real money. The web service assigns an order id. The payment platform reports the payment, which the
// test command "paid order-1 lamp.gold60" simulates. The gold is credited when the client requests it (command 885).

#include "engine/base/format.h"
#include "Model/charge_item_list.pb.h"
#include "Model/vip.pb.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/StoreMessages.h"
#include "standin/campaign.h"
#include "standin/client.h"
#include "standin/rewards.h"

#include <algorithm>
#include <set>
#include <sstream>
#include <stdexcept>

using namespace CProto;
using namespace standin;

namespace {

using Product = charge_item_list::charge_item_info;

const auto& productRows(World& world)
{
    return world.table<charge_item_list::chargeItemRet>().mchargeitemret();
}

struct Recharges {
    explicit Recharges(Player&) { }

    // The player's first purchase gives twice the gold. So does the first purchase of each expensive product.
    int bonusOf(Player& player, const Product& product) const
    {
        const bool isFirst = player.state<Rewards>().sync.second_charge == kOpenTestNotEarned;
        return isFirst || (product.price() > 100 && !bought.contains(product.id())) ? product.buy_num() : 0;
    }

    // Sends the products. The monthly card has no special offer, because its row has no room for one.
    void tell(Client& client) const
    {
        ZQCMD_SC_CHARAGE_ITEM_LISTSC list;
        for (auto& product : productRows(client.world)) {
            const int bonus = product.buy_day() > 0 ? 0 : bonusOf(client.player(), product);
            list.items.push_back({ uint32_t(product.id()), 0, bonus > 0, bonus });
        }
        client.push(list);
    }

    int orders = 0;
    std::map<std::string, std::string> unpaid; // the amounts of unpaid orders, by order id
    std::vector<const Product*> paid; // products that are paid for, but whose gold hasn't been credited yet
    std::set<int> bought;
};

std::string giveOrderId(World& world, const Rules::Values& query)
{
    for (auto* client : world.playing())
        if (auto& player = client->player(); std::to_string(player.guid) == valueAt(query, "userid")) {
            auto& recharges = player.state<Recharges>();
            auto id = engine::format("order-%d", ++recharges.orders);
            recharges.unpaid[id] = valueAt(query, "amount");
            return engine::format(R"({ "code": 0, "desc": "", "orderId": "%s" })", id);
        }
    return R"({ "code": 1, "desc": "Nobody of that number is playing." })";
}

void takePayment(World& world, const std::string& words)
{
    std::string order, name;
    std::istringstream(words) >> order >> name;
    auto* product = firstWhere(productRows(world), [&](auto& row) { return row.store_id() == name; });
    for (auto* client : world.playing()) {
        auto& recharges = client->player().state<Recharges>();
        if (product && valueAt(recharges.unpaid, order) == std::to_string(product->price())) {
            recharges.unpaid.erase(order);
            return recharges.paid.push_back(product);
        }
    }
    throw std::runtime_error("No unpaid order " + order + " has the price of " + name);
}

int vipLevelFor(World& world, int charged)
{
    int level = 0;
    for (auto& step : world.table<vip::vip_add_list>().vip_level_charge_list())
        if ((charged -= step.rmb()) >= 0)
            level = step.level();
    return level;
}

void creditProduct(Client& client, const Product& product)
{
    auto& player = client.player();
    auto& recharges = player.edit<Recharges>();
    client.award({ { Kind::Gold, product.buy_num() + product.present_num() + recharges.bonusOf(player, product) } });
    recharges.bought.insert(product.id());
    auto& values = player.values;
    values.charge += product.price();
    values.viplevel = std::max(values.viplevel, int8_t(vipLevelFor(client.world, values.charge)));

    auto& rewards = player.edit<Rewards>();
    rewards.sync.purchased = 1;
    if (rewards.sync.second_charge == kOpenTestNotEarned)
        rewards.sync.second_charge = kOpenTestClaimable;
    if (product.buy_day() > 0)
        rewards.cardDays = std::max(rewards.cardDays, 0) + product.buy_day();
}

void creditPayments(Client& client)
{
    constexpr int kGoldBit = 7;
    auto& player = client.player();
    const int vipLevel = player.values.viplevel;
    for (auto* product : std::exchange(player.state<Recharges>().paid, {}))
        creditProduct(client, *product);
    player.tellValues(client, [](int bit) { return bit == kGoldBit; });
    if (player.values.viplevel != vipLevel)
        tellDailyFights(client);
}

void payMonthlyCard(Client& client)
{
    if (client.player().state<Rewards>().cardDays >= 0)
        for (auto& product : productRows(client.world))
            client.player().give({ { Kind::Gold, product.present_per_day() } });
}

}

void standin::addRecharges(Rules& rules)
{
    rules.onEnter([](Client& client) { client.player().state<Recharges>().tell(client); });
    rules.onNewDay(payMonthlyCard);
    rules.serve("/api/2.0/getOrderId", giveOrderId);
    rules.order("paid", takePayment);
    rules.answer(ZQCMD_CS_GOLD_REFRESHCS::GetCommandID(), creditPayments);
}
