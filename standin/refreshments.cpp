// Who is too tired for a fight can buy energy, as often a day as the VIP level allows. The dialog that offers it (900)
// sends its command back when the player agrees (903).

#include "standin/refreshments.h"

#include "network/protocol/DialogMessages.h"
#include "standin/activities.h"
#include "standin/client.h"

using namespace CProto;
using namespace standin;

namespace {

constexpr const char *kBuyEnergy = "101,1", *kRecharge = "1,0,0"; // codes up to 100 are the client's own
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
    const int bought = player.state<Refreshments>().today, limit = refreshmentsADay(player);
    ZQCMD_SC_SYSTEM_SPECIAL_DIALOGSC dialog;
    dialog.reason = 1; // purchases
    if (bought < limit) {
        dialog.style = kOffer;
        dialog.okcommand = kBuyEnergy;
        dialog.cancelcommand = kRecharge;
        dialog.content = "for " + std::to_string(kRefreshment.count) + " energy?";
        dialog.values.push_back(kRefreshmentPrice);
    } else {
        dialog.style = kUsedUp;
        dialog.okcommand = kRecharge;
        dialog.content = "You're too tired, and no more energy is sold today.";
    }
    for (int value : { bought, limit })
        dialog.values.push_back(value);
    if (const int more = refreshmentsADay(player, 1); more > limit)
        for (int value : { player.values.viplevel + 1, more })
            dialog.values.push_back(value);
    client.push(dialog);
}

void standin::addRefreshments(Rules& rules)
{
    rules.answer(buyRefreshment);
    onNewDay(rules, [](Client& client) { client.player().state<Refreshments>().today = 0; });
}
