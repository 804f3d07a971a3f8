// The tower's shop, where players exchange tickets for goods. Players also claim tickets here for yesterday's rank in
// the tower. These are the commands 1106 to 1108.

#include "Model/vmk.pb.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/TowerMessages.h"
#include "standin/client.h"
#include "standin/requests.h"
#include "standin/simulated_players.h"
#include "standin/tower.h"

using namespace CProto;
using namespace standin;

namespace {

// The same item as kTicket in tower.cpp, which guarded chests contain.
constexpr int kTowerTicket = 4446003;

struct TowerShop {
    explicit TowerShop(Player& player)
    {
        // The numbers left are stored in table order but looked up by offer id, so the ids must be
        // 0, 1, 2 and so on in that order. An offer without a total starts at 255, the most that
        // fits. beginDay() needs these entries, so it runs afterwards.
        for (auto& offer : player.world.table<vmk::vmklist>().exchange())
            state.left.push_back(uint8_t(offer.total_xch_num() > 0 ? offer.total_xch_num() : UINT8_MAX));
        beginDay(player);
    }

    void beginDay(Player& player)
    {
        // Offers with a daily number are filled up again. The others keep what is left of their
        // total.
        for (auto& offer : player.world.table<vmk::vmklist>().exchange())
            if (offer.daily_xch_num() > 0)
                state.left[offer.id()] = uint8_t(offer.daily_xch_num());
        const int score = bestClimbOf(player).score();
        const auto ahead = std::ranges::count_if(
            simulatedPlayers(), [&](auto& who) { return bestClimbOf(player.world, who).score() >= score; });
        // Ties go to the simulated players. If 4 of them have at least the player's score, the
        // rank is 5 and the reward is 26 tickets. From 30 on, the reward is 0 or less, which
        // claimTowerRank() refuses. Without any climb there is no rank (-1).
        state.yesterdays_rank = score > 0 ? int(ahead) + 1 : -1;
        state.rank_rewards = int16_t(score > 0 ? 30 - ahead : 0);
    }
    void tell(Client& client) { client.push(state); }

    ZQCMD_VMK_EXCHANGE_QUERYSC state;
};

Amount towerPrize(const vmk::exchangeinfo& offer)
{
    static const std::map<int, Kind> kKinds = { { 2, Kind::Item }, { 3, Kind::Soul }, { 8, Kind::Skill },
        { 9, Kind::General }, { 10, Kind::Present }, { 11, Kind::SkillFragment } };
    // Award type 2 covers both items and equipment, and the id tells them apart: 1000341 is
    // equipment, 4446001 is an item. An unlisted type makes at() throw.
    const bool isEquipment = offer.award_type() == 2 && offer.award_id() < 4'000'000;
    return { isEquipment ? Kind::Equipment : kKinds.at(offer.award_type()), offer.award_num(), offer.award_id() };
}

void openTowerShop(Client& client)
{
    // This is a copy, so that `open` is set in this reply but not in the state that tell() sends.
    auto reply = client.player().state<TowerShop>().state;
    reply.open = 1;
    client.reply(reply);
}

void tradeTickets(Client& client, const ZQCMD_VMK_EXCHANGECS& request)
{
    auto& player = client.player();
    auto* offer = firstWith(player.world.table<vmk::vmklist>().exchange(), &vmk::exchangeinfo::id, request.exchange);
    auto* left = atIndex(player.state<TowerShop>().state.left, request.exchange);
    if (!offer || !left || *left == 0)
        return client.refuse("That prize is gone.");
    // Payment comes after the check of what is left and before the count goes down, so a refused
    // trade changes neither.
    if (!player.pay({ { Kind::Item, offer->consume_num(), kTowerTicket } }))
        return client.refuse("More tickets are needed.");
    ZQCMD_VMK_EXCHANGESC reply;
    reply.exchange = request.exchange;
    reply.left = --*left;
    client.reply(reply);
    client.award({ towerPrize(*offer) });
}

void claimTowerRank(Client& client)
{
    auto& rewards = client.player().state<TowerShop>().state.rank_rewards;
    if (rewards <= 0)
        return client.refuse("There's nothing to claim.");
    // `rewards` refers to the stored state, so a second claim on the same day finds -1 and is
    // refused. beginDay() sets a new amount.
    const int tickets = std::exchange(rewards, -1); // -1: claimed
    ZQCMD_VMK_RANK_REWARDSC reply;
    client.reply(reply);
    client.award({ { Kind::Item, tickets, kTowerTicket } });
}

}

void standin::addTowerExchange(Rules& rules)
{
    rules.onEnter([](Client& client) { client.player().state<TowerShop>().tell(client); });
    rules.onNewDay([](Client& client) { client.player().edit<TowerShop>().beginDay(client.player()); });
    rules.answer(ZQCMD_VMK_EXCHANGE_QUERY, openTowerShop);
    rules.answer(tradeTickets);
    rules.answer(ZQCMD_VMK_RANK_REWARD, claimTowerRank);
}
