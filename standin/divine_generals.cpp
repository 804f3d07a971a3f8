// The divine generals event. Its card draws are in card_draws.cpp. It lasts three days, and the next one begins at the
// following midnight. Test command:
//     guests 5    the event ends in five seconds

#include "network/protocol/GodGeneralMessages.h"
#include "standin/card_draws.h"
#include "standin/client.h"
#include "standin/requests.h"

using namespace CProto;
using namespace standin;

namespace {

struct GuestVisit {
    explicit GuestVisit(Player&) { }

    ZQCMD_CSC_GOD_GENERAL_INFOSC describe(Player& player) const
    {
        auto& draws = player.state<Draws>();
        auto secondsTo = [now = player.world.now()](int64_t moment) { return int(std::max<int64_t>(moment - now, 0)); };
        ZQCMD_CSC_GOD_GENERAL_INFOSC info;
        info.leftTime = secondsTo(draws.godEndsAt);
        info.freeLeftTime = secondsTo(draws.godFreeAt);
        info.drawTimes = draws.godBeforeLegend + 1;
        info.score = draws.godScore();
        info.rewardTaken = isRewardTaken;
        return info;
    }
    void tell(Client& client)
    {
        auto info = describe(client.player());
        client.push(info);
    }

    bool isRewardTaken = false;
};

Goods rewardFor(Player& player)
{
    constexpr int kGoldenChest = 4430013;
    Goods reward { { Kind::Item, 1, kGoldenChest } };
    if (const int score = player.state<Draws>().godScore(); score > 0)
        reward.push_back({ Kind::Gold, score });
    return reward;
}

void rewardGuestScore(Client& client)
{
    auto& player = client.player();
    const auto info = player.state<GuestVisit>().describe(player);
    if (info.leftTime > 0 || info.rewardTaken)
        return client.refuse("There's nothing to claim.");
    player.state<GuestVisit>().isRewardTaken = true;
    ZQCMD_CSC_GOD_GENERAL_REWARDSC reply;
    reply.result = 1;
    client.reply(reply);
    client.award(rewardFor(player));
}

// When the event is over, begins the next event. A player who has drawn cards in the old event, but hasn't claimed the
// reward, gets the reward now.
void welcomeNextGuests(Client& client)
{
    auto& player = client.player();
    auto& draws = player.state<Draws>();
    if (draws.godEndsAt > player.world.now())
        return;
    if (!std::exchange(player.edit<GuestVisit>().isRewardTaken, false) && draws.godDraws > 0)
        client.award(rewardFor(player));
    draws.godEndsAt = player.world.now() + Draws::kGodEventLasts;
    draws.godDraws = 0;
}

}

void standin::addDivineGenerals(Rules& rules)
{
    rules.answer(ZQCMD_CSC_GOD_GENERAL_INFO, [](Client& client) {
        auto info = client.player().state<GuestVisit>().describe(client.player());
        client.reply(info);
    });
    rules.answer(ZQCMD_CSC_GOD_GENERAL_REWARD, rewardGuestScore);
    rules.onNewDay(welcomeNextGuests);
    rules.order("guests", [](World& world, const std::string& seconds) {
        for (auto* client : world.playing()) {
            client->player().state<Draws>().godEndsAt = world.now() + std::stoi(seconds);
            client->player().edit<GuestVisit>();
        }
    });
}
