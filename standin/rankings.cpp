// Rankings of the player and the simulated players (command 150).

#include "standin/rankings.h"

#include "network/protocol/RankMessages.h"
#include "standin/campaign.h"
#include "standin/card_draws.h"
#include "standin/client.h"
#include "standin/friends.h"
#include "standin/simulated_players.h"
#include "standin/tower.h"

#include <stdexcept>

using namespace CProto;
using namespace standin;

namespace {

// Returns a player's score in a ranking. The scores of simulated players are made up, mostly from the players' levels.
int scoreIn(World& world, RankKind kind, const Person& who)
{
    switch (kind) {
    case RankKind::combat: return who.power;
    case RankKind::pve: return who.level * 6 + int(who.guid * 37 % 11) * 3;
    case RankKind::tower: return bestClimbOf(world, who).score();
    case RankKind::god: return who.level * who.level / 80 * 10;
    default: throw std::runtime_error("Unknown ranking " + std::to_string(int(kind)));
    }
}

RankInfo rankEntry(World& world, RankKind kind, const Person& who)
{
    RankInfo entry;
    entry.guid = who.guid;
    for (char letter : std::string_view(who.name))
        entry.name.push_back(letter);
    entry.avatar = int16_t(who.avatar());
    entry.level = int16_t(who.level);
    entry.vip_level = uint8_t(who.vip);
    entry.values = { scoreIn(world, kind, who) };
    entry.rank_value = entry.values[0];
    return entry;
}

// The tower's rankings show how far each player has come, and mark the friends.
void describeClimbs(Player& player, ZQCMD_CSC_RANKLISTSC& ranking)
{
    auto describe = [&](RankInfo& entry, Climb best) {
        entry.rank_value = best.score();
        entry.values = { best.floor, best.fights };
        entry.is_friend = isFriend(player, entry.guid);
    };
    ranking.limit = 20;
    describe(ranking.own, bestClimbOf(player));
    for (auto& entry : ranking.entries)
        describe(entry, bestClimbOf(player.world, *person(entry.guid)));
}

// The list contains only the other players. The client inserts the player.
ZQCMD_CSC_RANKLISTSC rankingFor(Player& player, const ZQCMD_CSC_RANKLISTCS& request)
{
    auto& me = player.values;
    const std::string name(me.name);
    ZQCMD_CSC_RANKLISTSC reply;
    reply.scope = request.scope;
    reply.kind = request.kind;
    reply.limit =
        // The ranking of friends needs room for one more: the player, whom the client adds at the end.
        request.scope == RankScope::friends ? 51 : 50;
    reply.own = rankEntry(
        player.world, request.kind, { player.guid, name.c_str(), me.sex, me.level, me.viplevel, me.combat, false });
    reply.own.avatar = int16_t(me.avatarid);
    for (auto& who : simulatedPlayers())
        if (request.scope != RankScope::friends || isFriend(player, who.guid))
            reply.entries.push_back(rankEntry(player.world, request.kind, who));
    if (request.kind == RankKind::tower)
        describeClimbs(player, reply);
    if (request.kind == RankKind::pve)
        reply.own.rank_value = reply.own.values[0] = starsWon(player);
    if (request.kind == RankKind::god)
        reply.own.rank_value = reply.own.values[0] = player.state<Draws>().godScore();
    reply.own_place = 1;
    for (auto& entry : reply.entries)
        reply.own_place += entry.rank_value >= reply.own.rank_value;
    return reply;
}

void tellRanking(Client& client, const ZQCMD_CSC_RANKLISTCS& request)
{
    auto reply = rankingFor(client.player(), request);
    client.reply(reply);
}

}

void standin::tellPlaceAmongFriends(Client& client)
{
    ZQCMD_CSC_RANKLISTCS request;
    request.kind = RankKind::pve;
    auto ranking = rankingFor(client.player(), request);
    ZQCMD_SC_UPDATERANK_AFTER_PVESC update;
    update.own = ranking.own;
    update.entries = ranking.entries;
    client.push(update);
}

void standin::addRankings(Rules& rules)
{
    rules.answer(tellRanking);
}
