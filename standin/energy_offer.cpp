// When a player lacks the energy for a fight, the client is told of the food in the bag (command 902). If there is
// none, a dialog offers energy for gold (900). The VIP level limits the number of purchases in a day. When the player
// agrees, the client sends the dialog's command back (903).

#include "standin/energy_offer.h"

#include "engine/base/format.h"
#include "Model/item.pb.h"
#include "network/protocol/DialogMessages.h"
#include "standin/bag.h"
#include "standin/client.h"

using namespace CProto;
using namespace standin;

namespace {

// What the dialog's buttons do: a code with its arguments. The client carries out codes up to 100 itself, and sends
// higher ones back to the server.
constexpr const char *kBuyEnergy = "101,1", *kRecharge = "1,0,0", *kOpenBag = "0,8";
constexpr int kRefreshmentPrice = 50;
constexpr Amount kRefreshment { Kind::Energy, 60 };

struct Refreshments {
    explicit Refreshments(Player&) { }

    int today = 0;
};

int refreshmentsADay(Player& player, int higherVipLevel = 0)
{
    constexpr int kPurchasesOfEnergy = 30;
    return std::max(1, player.privilege(kPurchasesOfEnergy, higherVipLevel));
}

// Returns the energy that the food in the player's bag would give.
int64_t energyInBag(Player& player)
{
    int64_t energy = 0;
    for (auto& item : player.world.table<item::itemlist>().items())
        if (item.getjing() > 0 && !isStale(player.world, item))
            energy += int64_t(item.getjing()) * player.owned(Kind::Item, int(item.id()));
    return energy;
}

void leadToBag(Client& client, int64_t energy)
{
    ZQCMD_SC_SYSTEM_DIALOGSC dialog;
    dialog.hastitle = dialog.hasleft = dialog.hasright = 1;
    dialog.title = "Hungry?";
    dialog.text =
        engine::format("You're too tired for this. Your bag has food for %d energy, among the items.", energy);
    dialog.lefttext = "To the bag";
    dialog.leftcommand = kOpenBag;
    dialog.righttext = "Cancel";
    client.push(dialog);
}

void buyRefreshment(Client& client, const ZQCMD_CS_SYSTEM_RECYCLECHECKCS& request)
{
    auto& player = client.player();
    auto& bought = player.state<Refreshments>().today;
    if (std::string(request.command) != kBuyEnergy || bought >= refreshmentsADay(player))
        return client.refuse("This offer is over.");
    if (!player.pay({ { Kind::Gold, kRefreshmentPrice } }))
        return client.refuse("You need more gold.");
    ++bought;
    client.award({ kRefreshment });
    client.acknowledge();
}

}

void standin::refuseForEnergy(Client& client)
{
    enum Style : uint16_t { kOffer, kUsedUp };
    client.refuse();
    auto& player = client.player();
    if (const auto energy = energyInBag(player); energy > 0)
        return leadToBag(client, energy);
    const int bought = player.state<Refreshments>().today, limit = refreshmentsADay(player);
    ZQCMD_SC_SYSTEM_SPECIAL_DIALOGSC dialog;
    dialog.reason = 1; // tells the client what is limited; 1: the number of purchases
    if (bought < limit) {
        dialog.style = kOffer;
        dialog.okcommand = kBuyEnergy;
        dialog.cancelcommand = kRecharge;
        dialog.content = "for " + std::to_string(kRefreshment.count) + " energy?";
        dialog.values.push_back(kRefreshmentPrice);
    } else {
        dialog.style = kUsedUp;
        dialog.okcommand = kRecharge;
        dialog.content = "You're too tired, but the store still sells food.";
    }
    for (int value : { bought, limit })
        dialog.values.push_back(value);
    if (const int more = refreshmentsADay(player, 1); more > limit)
        for (int value : { player.values.viplevel + 1, more })
            dialog.values.push_back(value);
    client.push(dialog);
}

void standin::addEnergyOffer(Rules& rules)
{
    rules.answer(buyRefreshment);
    rules.onNewDay([](Client& client) { client.player().state<Refreshments>().today = 0; });
}
