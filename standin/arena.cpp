// The arena is a ranking of the player and simulated players, in which a winner takes the loser's rank. A fight costs
// spirit, and one of the day's attempts or a token. Prestige from fights buys goods. Test commands:
//
//     rank 3        sets the player's rank; 0: none
//     challenger    a player with a lower rank challenges the player

#include "ModelManager/AdventureIds.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/ContestMessages.h"
#include "network/protocol/PrestigeMessages.h"
#include "standin/activities.h"
#include "standin/client.h"
#include "standin/fight.h"
#include "standin/fight_rewards.h"
#include "standin/mail.h"
#include "standin/missions.h"
#include "standin/rankings.h"
#include "standin/requests.h"
#include "standin/simulated_players.h"

using namespace CProto;
using namespace standin;

namespace {

// Keeps the ranking as a list of guids in which index 0 is rank 1. The simulated players are all
// in it from the start; the player's own guid is missing while the player has no rank, and must
// occur at most once. A rank is worked out from the position and isn't stored, so every change of
// rank is a change of `places`.
struct Ladder {
    explicit Ladder(Player& player)
        : own(player.guid)
    {
        for (auto& who : simulatedPlayers())
            places.push_back(who.guid);
        if (!player.isAdvanced)
            return;
        // The rank must be set before settle(), which derives the award from it. This way an
        // advanced player starts with an award to claim.
        moveTo(14);
        settle();
    }

    int rankOf(uint64_t guid) const // 0: the player has no rank
    {
        auto found = std::ranges::find(places, guid);
        return found == places.end() ? 0 : 1 + int(found - places.begin());
    }
    int rank() const { return rankOf(own); }
    void moveTo(int wanted)
    {
        // Removing the guid first prevents a duplicate and makes `wanted` the rank in the finished
        // list. A rank beyond the end puts the player last; 0 or less leaves the player out.
        std::erase(places, own);
        if (wanted > 0)
            places.insert(places.begin() + std::min<size_t>(wanted - 1, places.size()), own);
    }
    // A ranked player swaps places with a higher loser: if rank 9 beats rank 5, the loser gets 9
    // and nobody else moves. An unranked player is inserted at the loser's rank, which pushes the
    // loser and everyone below down by one. Beating someone of a lower rank changes nothing.
    void beat(int loser)
    {
        if (rank() == 0)
            moveTo(loser);
        else if (loser < rank())
            std::swap(places[loser - 1], places[rank() - 1]);
    }
    // Returns the player who challenges next. A few players with a slightly lower rank take turns. 0: there is none.
    uint64_t challenger()
    {
        constexpr int kNear = 4;
        const int below = rank() > 0 ? std::min(int(places.size()) - rank(), kNear) : 0;
        // As indexes start at 0, index rank() is the player just below. From rank 14, the indexes
        // 14 to 17 take turns, which are ranks 15 to 18. In last place or without a rank, `below`
        // is 0, and the test also avoids a division by zero.
        return below > 0 ? places[size_t(rank() + challenges++ % below)] : 0;
    }
    // The winner must stand below the player, as challenger() ensures, because the search starts
    // at the player's own place. Unlike in beat(), everyone between moves: if rank 14 loses to
    // rank 17, the winner gets 14, the player 15, and the former 15 and 16 become 16 and 17.
    void loseTo(uint64_t winner)
    {
        const auto self = std::ranges::find(places, own), from = std::find(self, places.end(), winner);
        std::rotate(self, from, from + 1);
    }
    void settle()
    {
        lastRank = rank();
        // Last place earns 40, and each rank above it 40 more: among 101 places, rank 14 earns 40
        // * 88 = 3520. This overwrites the previous award, so an unclaimed one must be paid out
        // before the call.
        award = lastRank > 0 ? 40 * (int(places.size()) + 1 - lastRank) : 0;
        isAwardDue = award > 0;
    }

    // Offers four players with a higher rank. In every second offer, their ranks are further apart. Near the top, the
    // offer is filled up with players of a lower rank.
    std::vector<int> rivals()
    {
        // A player without a rank is treated as standing just below the last place, and so meets
        // the lowest ranks first.
        const int from = rank() > 0 ? rank() : int(places.size()) + 1;
        // From rank 14, the offers alternate between 13, 12, 11, 10 and 13, 11, 9, 7. Steps of 2
        // need a rank of at least 8 to find four rivals above: 7, 5, 3 and 1.
        const int step = looks++ % 2 && from > 7 ? 2 : 1;
        std::vector<int> ranks;
        for (int above = from - 1; above > 0 && ranks.size() < 4; above -= step)
            ranks.push_back(above);
        // Rank 3 gets 2 and 1 from above, then 4 and 5. Rank 1 gets 2 to 5, so the list must have
        // at least five places. The player's own rank is never offered.
        for (int below = from + 1; ranks.size() < 4; ++below)
            ranks.push_back(below);
        return ranks;
    }

    uint64_t own;
    std::vector<uint64_t> places;
    // `looks` counts the calls of rivals(); it also goes into the seed of a duel.
    int lastRank = 0, award = 0, looks = 0, challenges = 0;
    bool isAwardDue = false;
};

struct PrestigeShop {
    enum Sold : uint32_t { kItem = 2, kSoul = 3, kSkill = 8, kGeneral = 9 };

    explicit PrestigeShop(Player&)
    {
        struct {
            Sold kind;
            int id;
            uint32_t count, price;
            // Each row needs one of the two limits. Unlike in the appraiser's table, a row with 0
            // for both could never be bought, since spendPrestige would compare its count with 0.
            uint8_t aDay, inAll;
        } const rows[] = {
            { kItem, 4446001, 10, 100, 5, 0 },
            { kItem, 4442001, 5, 150, 3, 0 },
            { kItem, 4445005, 1, 400, 1, 0 },
            { kSoul, 84, 5, 600, 2, 0 },
            { kItem, 4430012, 1, 800, 0, 10 },
            { kSkill, 211, 1, 2000, 0, 3 },
            { kGeneral, 13, 1, 12000, 0, 1 },
        };
        for (auto& row : rows)
            offers.push_back({ uint8_t(offers.size() + 1), 1, row.kind, row.id, row.count, "", row.price, 0, 0,
                row.aDay, row.inAll });
    }

    static Amount goodsOf(const stExchangeInfo& offer)
    {
        static const std::map<uint32_t, Kind> kKinds = { { kItem, Kind::Item }, { kSoul, Kind::Soul },
            { kSkill, Kind::Skill }, { kGeneral, Kind::General } };
        // at() throws for a kind that isn't in the map, so a new value of Sold needs an entry
        // there too.
        return { kKinds.at(offer.rewardKind), int(offer.rewardCount), offer.rewardId };
    }

    List<stExchangeInfo> offers;
};

// Fills the fields that the list of rivals and the list of the best have in common. Both record
// types must have these names.
template <class Record>
Record contestant(const Person& who, int rank)
{
    Record record;
    record.rank = int16_t(rank);
    record.guid = who.guid;
    record.avatar = who.avatar();
    record.name = who.name;
    record.level = int16_t(who.level);
    record.combat_power = uint32_t(who.power);
    return record;
}

void openArena(Client& client)
{
    auto& ladder = client.player().state<Ladder>();
    auto& day = countsOf(client.player(), kArenaAdventure);
    ZQCMD_CSC_PINJIAN_OPENSC reply;
    reply.rank = int16_t(ladder.rank());
    reply.last_rank = int16_t(ladder.lastRank);
    reply.rank_award = ladder.award;
    reply.award_ready = ladder.isAwardDue;
    reply.fights_used = int8_t(day.usedCount);
    reply.fights_allowed = int8_t(day.totalCount);
    // person() finds simulated players, not the player. The dereference relies on rivals() leaving
    // out the player's own rank.
    for (int rank : ladder.rivals())
        reply.rivals.push_back(contestant<stFightUserInfo>(*person(ladder.places[rank - 1]), rank));
    client.reply(reply);
}

void fightInArena(Client& client, const ZQCMD_CSC_PINJIAN_FIGHTCS& request)
{
    constexpr int kSpirit = 2, kToken = 4440002;
    auto& player = client.player();
    auto& ladder = player.state<Ladder>();
    auto* rival = person(request.rival_guid);
    // The client's list can be out of date. Both ranks must still hold, because beat() later
    // relies on the rival's rank from the request. An unranked player must send 0.
    if (!rival || request.rank != ladder.rank() || request.rival_rank != ladder.rankOf(rival->guid))
        return client.refuse("The ranks have changed. Refresh your rivals.");
    // Checked before an attempt or a token is used up, so that a refusal costs nothing. It also
    // lets the later payment of spirit go without a check of its result.
    if (player.owned(Kind::Spirit) < kSpirit)
        return client.refuse("You haven't the spirit for a duel.");
    // The token is taken only when no attempt is left for the day.
    if (!useAttempt(player, kArenaAdventure) && !player.pay({ { Kind::Item, 1, kToken } }))
        return client.refuse("No duels are left today, and you have no Ring Token.");
    player.pay({ { Kind::Spirit, kSpirit } });

    // The seed depends on the rival and on the number of offers so far, so it stays the same for a
    // rival until the list is opened again.
    auto battle = fight(client.world, sideOf(player), sideOf(client.world, *rival),
        { .type = eBattleType::arena, .seed = uint32_t(rival->guid + ladder.looks) });
    const int prestige = battle.won() ? 20 : 10;
    payOut(player, { .exp = 20, .silver = battle.won() ? 100 * rival->level : 0 }, battle.result);
    player.give({ { Kind::Prestige, prestige } });
    countErrand(player, kDuelErrand);
    battle.result.reputation = prestige;
    // Uses the rank that was verified above. A lost duel leaves the ranking as it is.
    if (battle.won())
        ladder.beat(request.rival_rank);
    client.reply(battle.record);
    client.push(battle.result);
}

void tellBestDuellists(Client& client)
{
    constexpr int kListed = 10;
    auto& player = client.player();
    auto& ladder = player.state<Ladder>();
    auto& values = player.values;
    const std::string name(values.name);
    const Person self { player.guid, name.c_str(), values.sex, values.level, values.viplevel, values.combat, false,
        std::max<int>(values.avatarid, 0) };

    ZQCMD_CSC_PINJIAN_TOPLISTSC reply;
    reply.rank = int16_t(ladder.rank());
    for (int rank = 1; rank <= kListed; ++rank) {
        auto* other = person(ladder.places[rank - 1]);
        // person() returns null for the player, whose entry and formation are then built from the
        // player's own data.
        auto entry = contestant<stTopUserInfo>(other ? *other : self, rank);
        const auto side = other ? sideOf(client.world, *other) : sideOf(player);
        for (auto& fighter : side.waves.at(0).fighters)
            entry.formation.push_back(uint32_t(fighter.id));
        reply.players.push_back(entry);
    }
    client.reply(reply);
}

void claimRankAward(Client& client)
{
    auto& ladder = client.player().state<Ladder>();
    // Tests and clears the flag in one step, so a second claim is refused. The amount itself stays
    // in `award` for the payment and the reply below.
    if (!std::exchange(ladder.isAwardDue, false))
        return client.refuse("There's nothing to claim.");
    client.player().give({ { Kind::Prestige, ladder.award } });
    ZQCMD_CSC_PINJIAN_AWARDSC reply;
    reply.value = uint32_t(ladder.award);
    client.reply(reply);
}

void listPrestigeOffers(Client& client)
{
    ZQCMD_CSC_PRESTIGE_EXCHANGE_LISTSC reply;
    reply.entries = client.player().state<PrestigeShop>().offers;
    client.reply(reply);
}

void spendPrestige(Client& client, const ZQCMD_CSC_PRESTIGE_EXCHANGECS& request)
{
    auto& player = client.player();
    auto* offer = firstWith(player.state<PrestigeShop>().offers, &stExchangeInfo::exchangeId, request.exchangeId);
    // Only one limit applies: the daily one if it is set, otherwise the overall one.
    if (!offer
        || (offer->limitTimes2 > 0 ? offer->usedTimes2 >= offer->limitTimes2 : offer->usedTimes >= offer->limitTimes))
        return client.refuse("None of these is left.");
    if (!player.pay({ { Kind::Prestige, int(offer->prestigeCost) } }))
        return client.refuse("That takes more prestige.");
    ++offer->usedTimes;
    ++offer->usedTimes2;
    ZQCMD_CSC_PRESTIGE_EXCHANGESC reply;
    reply.entries = { *offer };
    client.reply(reply);
    client.award({ PrestigeShop::goodsOf(*offer) });
}

void beChallenged(World& world, const std::string&)
{
    for (auto* client : world.playing()) {
        auto& ladder = client->player().state<Ladder>();
        // A challenger of 0 ends the condition before person() is called. The ranks change only if
        // the player fails to repel the attack.
        if (const auto who = ladder.challenger(); who && !repelsAttack(*client, *person(who), Attack::Duel))
            ladder.loseTo(who);
    }
}

}

int standin::placeInArena(Player& player)
{
    return player.state<Ladder>().rank();
}

void standin::addArena(Rules& rules)
{
    rules.answer(ZQCMD_CSC_PINJIAN_OPEN, openArena);
    rules.answer(fightInArena);
    rules.answer(ZQCMD_CSC_PINJIAN_TOPLIST, tellBestDuellists);
    rules.answer(ZQCMD_CSC_PINJIAN_AWARD, claimRankAward);
    rules.answer(ZQCMD_CSC_PRESTIGE_EXCHANGE_LIST, listPrestigeOffers);
    rules.answer(spendPrestige);
    rules.onPass([](Client& client, int64_t since) {
        auto& ladder = client.player().state<Ladder>();
        // Runs once for each change of day: from day 5 to day 8, it settles three times. The
        // awards of the earlier rounds are paid out by the next round, and the last one remains to
        // be claimed. Within the same day, nothing happens.
        for (auto day = dayAt(since); day < dayAt(client.world.now()); ++day) {
            if (ladder.isAwardDue) // gives the player an unclaimed award, so that it isn't lost
                client.player().give({ { Kind::Prestige, ladder.award } });
            ladder.settle();
        }
    });
    rules.onNewDay([](Client& client) {
        for (auto& offer : client.player().state<PrestigeShop>().offers)
            offer.usedTimes2 = 0;
    });
    rules.order("challenger", beChallenged);
    rules.order("rank", [](World& world, const std::string& rank) {
        for (auto* client : world.playing())
            client->player().state<Ladder>().moveTo(std::stoi(rank));
    });
}
