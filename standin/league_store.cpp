// The league's store has two lists of goods. The first list is restocked each day. The second list has rarities, which
// change every six hours.

#include "ModelManager/Lookup.h"
#include "network/protocol/LeagueBuildingMessages.h"
#include "standin/client.h"
#include "standin/league.h"

using namespace CProto;
using namespace standin;

namespace {

// Sells goods for league contribution from a stock that belongs to the player. The constant lists
// below are templates: LeagueStock copies them, and purchases lower `remaining` only in the
// copies. Listing and buying both go through `LeagueStock::of`, which changes the rarities when
// their time is up, so a purchase can't use an expired list. The staples are copied anew by
// `restock` on a new day.
enum : uint16_t { kStoreItem, kStoreSkill = 2, kStoreSouls };
constexpr int16_t kAnyStore = -1;
constexpr int64_t kRaritiesLast = 6 * 3600;

// Entry id, required level of the store, kind, id, count, price, an unused value, and how often it can be bought
const std::vector<stLeagueStoreItem> kLeagueStaples = {
    { 1, kAnyStore, kStoreItem, 4431002, 1, 60, 0, 3 },
    { 2, kAnyStore, kStoreItem, 4446001, 5, 100, 0, 5 },
    { 3, 2, kStoreItem, 4441002, 2, 150, 0, 2 },
    { 4, 3, kStoreItem, 4430012, 1, 300, 0, 1 },
    { 5, 4, kStoreSouls, 84, 2, 500, 0, 2 },
    { 6, 6, kStoreItem, 4430013, 1, 2400, 0, 1 },
    { 7, 7, kStoreItem, 4446002, 3, 500, 0, 2 },
    { 8, 8, kStoreSouls, 103, 2, 500, 0, 2 },
    { 9, 9, kStoreItem, 4445005, 1, 500, 0, 1 },
    { 10, 10, kStoreSouls, 125, 2, 600, 0, 2 },
};
// Ids start at 1 in each list, so an entry is identified only together with its store type and,
// for rarities, the current round.
const std::vector<stLeagueStoreItem> kLeagueRarities[] = {
    { { 1, kAnyStore, kStoreSouls, 121, 3, 900, 0, 1 }, { 2, kAnyStore, kStoreSkill, 212, 1, 1200, 0, 1 },
        { 3, 4, kStoreItem, 4415001, 2, 600, 0, 2 } },
    { { 1, kAnyStore, kStoreSouls, 85, 3, 900, 0, 1 }, { 2, kAnyStore, kStoreSkill, 211, 1, 1200, 0, 1 },
        { 3, 5, kStoreItem, 4415002, 1, 1500, 0, 1 } },
};

struct LeagueStock {
    explicit LeagueStock(Player& player)
        : opened(player.world.now())
    {
    }

    std::vector<stLeagueStoreItem>& of(eLeagueStoreType type, int64_t now)
    {
        // Rounds count from `opened`, not from the time of day. Seven hours after opening, 25200 /
        // 21600 gives round 1 and the second list; after 13 hours, round 2 brings back the first
        // list with its full counts.
        if (auto due = (now - opened) / kRaritiesLast; std::exchange(round, due) != due)
            rarities = kLeagueRarities[size_t(round) % std::size(kLeagueRarities)];
        return type == eLeagueStoreType::fixed ? staples : rarities;
    }

    // No real round is -1, so the first call of `of` fills the rarities, which start empty.
    int64_t opened, round = -1;
    std::vector<stLeagueStoreItem> staples = kLeagueStaples, rarities;
};

ZQCMD_CSC_LEAGUE_STORE_LISTSC describeStock(Player& player, eLeagueStoreType type)
{
    auto& stock = player.state<LeagueStock>();
    const auto now = player.world.now();
    ZQCMD_CSC_LEAGUE_STORE_LISTSC list;
    list.type = type;
    for (auto& offer : stock.of(type, now))
        list.items.push_back(offer);
    // Seven hours after opening, 3600 seconds of the round are over and 18000 remain. At the
    // moment of a change this gives the full 21600, never 0.
    list.refresh_seconds = uint32_t(kRaritiesLast - (now - stock.opened) % kRaritiesLast);
    return list;
}

void listLeagueStock(Client& client, const ZQCMD_CSC_LEAGUE_STORE_LISTCS& request)
{
    if (!requireLeague(client))
        return;
    auto list = describeStock(client.player(), request.type);
    client.reply(list);
}

void restock(Client& client)
{
    auto& player = client.player();
    // Done even without a league, so that a player who joins one later finds full counts.
    player.state<LeagueStock>().staples = kLeagueStaples;
    if (!player.state<OwnLeague>().exists())
        return;
    auto list = describeStock(player, eLeagueStoreType::fixed);
    client.push(list);
}

void exchangeContribution(Client& client, const ZQCMD_CSC_LEAGUE_STORE_EXCHANGECS& request)
{
    if (!requireLeague(client))
        return;
    auto& player = client.player();
    auto& own = player.edit<OwnLeague>();
    // Points into the stock, so the decrement below lasts.
    auto* offer = firstWhere(player.state<LeagueStock>().of(request.type, player.world.now()),
        [&](auto& one) { return one.gridid == request.gridid; });
    if (!offer || offer->remaining <= 0 || offer->required_level > own.levelOf(eLeagueStore))
        return client.refuse("This isn't to be had now.");
    // Contribution is spent only after the offer has passed its checks.
    if (!own.spend(int(offer->price)))
        return client.refuse("You need more contribution.");
    ZQCMD_CSC_LEAGUE_STORE_EXCHANGESC reply;
    reply.result = 1;
    reply.gridid = request.gridid;
    // A purchase takes one off `remaining` but awards `count` goods: staple 2 gives five for 100,
    // up to five times a day.
    reply.remaining = --offer->remaining;
    client.reply(reply);
    const auto kind = offer->kind == kStoreItem ? Kind::Item : offer->kind == kStoreSouls ? Kind::Soul : Kind::Skill;
    client.award({ { kind, offer->count, int(offer->goods_id) } });
}

}

void standin::addLeagueStore(Rules& rules)
{
    rules.answer(listLeagueStock);
    rules.answer(exchangeContribution);
    rules.onNewDay(restock);
}
