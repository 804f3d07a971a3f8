// Searching for leagues. A player can found a league, or apply to one, which accepts the player after a while.

#include "Model/league.pb.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/Lookup.h"
#include "standin/client.h"
#include "standin/generals.h"
#include "standin/league.h"
#include "standin/mail.h"
#include "standin/player_profiles.h"
#include "standin/simulated_players.h"

#include <cstring>
#include <set>

using namespace CProto;
using namespace standin;

namespace {

// Keeps the leagues that a player can search, apply to and compare with, and moves the player in
// and out of them. An application only notes a guid in LeagueApplications; `beAdmitted` later
// takes these notes and calls `joinLeague`. Joining takes a league out of this list and makes it
// the player's OwnLeague, while `leaveBehind` puts a copy back. The list therefore doesn't contain
// the league that the player has joined or founded, and code that covers all leagues must look at
// OwnLeague too.
struct OtherLeagues {
    explicit OtherLeagues(Player& player)
    {
        struct {
            std::string_view name, notice;
            int level;
            uint32_t prosperity;
            std::vector<uint64_t> members; // the leader first
        } const rows[] = {
            { "Herons", "Be still.", 8, 182'000, { 501, 504, 507 } },
            { "Timber", "Pray. Nap.", 7, 96'500, { 502, 503, 506 } },
            { "Kettle", "Always on", 5, 21'300, { 505, 508, 509 } },
            { "Puddle", "Jump in!", 1, 640, { 519, 522 } },
            { "Geese", "Honk.", 1, 210, { 521, 524 } },
            { "Wicks", "Hello?", 1, 30, { 523 } },
        };
        for (auto& row : rows) {
            // Read before the league is added, so the guids run from 71 to 76. The remainder fills
            // the argument for which `foundLeague` passes the requested god: 71 gives 2, 72 gives
            // 0, 73 gives 1.
            const uint64_t guid = 71 + all.size();
            auto& league = all.emplace_back(player.world, guid, row.name, row.level, int(guid % 3));
            league.info.notice = row.notice;
            league.info.total_prosperity = row.prosperity;
            league.info.prosperity = row.prosperity / 4;
            for (int away = 0; auto member : row.members) {
                league.add(player.world, *person(member), away == 0 ? eIdentity::leader : eIdentity::member, away);
                ++away;
            }
        }
    }

    std::vector<League> all;
    uint64_t founded = 80; // guid of the league that the player founded last, or 80; other leagues have lower guids
};

// Returns the stored list itself, so changes to it last. Adding or erasing a league can move the
// others, so pointers into the list don't survive `joinLeague` or `leaveBehind`.
std::vector<League>& otherLeagues(Player& player)
{
    return player.state<OtherLeagues>().all;
}

// A projection for lookups by guid, which a plain member pointer can't reach because the guid lies
// inside `info`.
constexpr auto guidOf = [](const League& league) { return league.info.guid; };

// Applying twice leaves one entry. The set is sorted, which decides which league `beAdmitted`
// picks.
struct LeagueApplications {
    explicit LeagueApplications(Player&) { }
    std::set<uint64_t> leagues;
};

uint32_t memberLimit(World& world, uint32_t level)
{
    return uint32_t(limitsOfLeague(world, level).league_user_limit());
}

bool hasApplied(Player& player, const League& league)
{
    return player.state<LeagueApplications>().leagues.contains(league.info.guid);
}

std::string_view leaderOf(Player& player, const League& league)
{
    // If none of the listed members leads, the leader is the player, whom `members` leaves out.
    // This happens when the player's own league is ranked.
    auto* leader = firstWith(league.members, &leagueMemberInfo::identity, eIdentity::leader);
    return leader ? std::string_view(leader->name) : std::string_view(player.values.name);
}

// Replies with one page of the list of leagues. The results of a search all fit on one page.
void listLeagues(Client& client, const ZQCMD_CSC_LEAGUE_LISTCS& request)
{
    constexpr int kOnAPage = 3;
    auto& player = client.player();
    ZQCMD_CSC_LEAGUE_LISTSC reply;
    for (auto& league : otherLeagues(player)) {
        auto& info = league.info;
        // The search ignores case, and an empty search matches every league.
        if (!strcasestr(info.name.c_str(), request.search.c_str()))
            continue;
        // `total` counts every match, also those on other pages. Pages start at 0: with six
        // leagues, matches 0 to 2 are on page 0 and matches 3 to 5 on page 1.
        if (reply.total++ / kOnAPage == request.page || !request.search.empty())
            reply.leagues.push_back({ info.guid, info.name, leaderOf(player, league), uint32_t(league.members.size()),
                memberLimit(player.world, info.level), info.notice, info.level, hasApplied(player, league) });
    }
    reply.page = request.page;
    reply.search = request.search;
    client.reply(reply);
}

void rankLeagues(Client& client, const ZQCMD_CSC_LEAGUE_RANKLISTCS&)
{
    auto& player = client.player();
    auto& own = player.state<OwnLeague>();
    ZQCMD_CSC_LEAGUE_RANKLISTSC reply;
    auto rank = [&](const League& league, size_t members) {
        auto& info = league.info;
        reply.leagues.push_back({ info.guid, info.name, leaderOf(player, league), info.total_prosperity, info.notice,
            info.level, hasApplied(player, league) });
        // Only `leagues` is sorted below, so the two lists end up in different orders and must be
        // matched by guid.
        reply.member_counts.push_back({ info.guid, uint32_t(members), memberLimit(player.world, info.level) });
    };
    for (auto& league : otherLeagues(player))
        rank(league, league.members.size());
    if (own.exists()) {
        // Adds the player, who isn't in `own.members`.
        rank(own, own.members.size() + 1);
        // The league counts itself, so the best rank is 1. With a prosperity of 500 against the
        // six initial leagues, four others are ahead and the rank is 5.
        reply.own_rank = uint32_t(std::ranges::count_if(
            reply.leagues, [&](auto& league) { return league.prosperity >= own.info.total_prosperity; }));
    }
    // The own league was added last, and a stable sort keeps it behind its equals. This agrees
    // with `own_rank`, which counts equals as ahead.
    std::ranges::stable_sort(reply.leagues, std::greater {}, &leagueRankData::prosperity);
    client.reply(reply);
}

// Players of any level can send this request by tapping a league's advertisement in the chat, so the level must be
// checked here.
void applyToLeague(Client& client, const ZQCMD_CSC_LEAGUE_APPLYCS& request)
{
    if (!requireFeature(client, kLeagueFeature))
        return;
    if (client.player().state<OwnLeague>().exists())
        return client.refuse("You're in a league already.");
    if (!firstWith(otherLeagues(client.player()), guidOf, request.league))
        return client.refuse("This league can't be found.");
    auto& leagues = client.player().state<LeagueApplications>().leagues;
    // Any option other than `apply` withdraws the application; withdrawing one that doesn't exist
    // changes nothing.
    if (request.option == eLeagueApplyOptType::apply)
        leagues.insert(request.league);
    else
        leagues.erase(request.league);
    ZQCMD_CSC_LEAGUE_APPLYSC reply;
    reply.result = 1;
    reply.league = request.league;
    reply.option = request.option;
    client.reply(reply);
}

void beAdmitted(Client& client, int64_t)
{
    auto& player = client.player();
    // Clears the applications even if the player has founded a league meanwhile, so that they
    // can't take effect after the player leaves it.
    auto applied = std::exchange(player.state<LeagueApplications>().leagues, {});
    if (applied.empty() || player.state<OwnLeague>().exists())
        return;
    // The lowest guid wins: a player who applied to 73 and then to 71 joins 71.
    joinLeague(player, *applied.begin());
    auto& own = player.state<OwnLeague>();
    // Relies on the leader being first in a league from the list. `leaveBehind` sorts the members
    // to keep it so.
    auto& leader = *person(own.members[0].guid);
    own.record(player.world, leader, "has let you in");
    player.edit<Generals>(); // updates the generals, because they get the bonus of the league's beasts
    sendLetter(client, leader, "You're one of us now!");
}

void foundLeague(Client& client, const ZQCMD_CSC_LEAGUE_CREATECS& request)
{
    constexpr int kInSilver = 1;
    auto& player = client.player();
    auto& prices = player.world.table<league::leaguelist>().leaguebaseinfos(0);
    if (player.state<OwnLeague>().exists())
        return client.refuse("You're in a league already.");
    if (std::ranges::count(otherLeagues(player), request.name, [](auto& league) { return league.info.name; }))
        return client.refuse("This name is taken.");
    // Paying comes after the other checks, so that a refusal for them costs nothing. Any currency
    // but silver means gold.
    if (request.currency == kInSilver ? !player.pay({ { Kind::Silver, prices.create_cost_silver() } })
                                      : !player.pay({ { Kind::Gold, prices.create_cost_gold() } }))
        return client.refuse(request.currency == kInSilver ? "You need more silver." : "You need more gold.");
    auto& own = player.edit<OwnLeague>();
    // The counter is raised first, so the first founded league gets guid 81 and later ones never
    // reuse a guid.
    own = League(player.world, ++player.state<OtherLeagues>().founded, request.name, 1, request.god);
    own.info.notice = "Welcome! Mind the wet paint.";
    ZQCMD_CSC_LEAGUE_CREATESC reply;
    reply.result = 1;
    client.reply(reply);
}

}

void standin::listLeaguesToJoin(Client& client)
{
    listLeagues(client, {});
}

stBasicLeagueProto standin::leagueOf(Player& player, uint64_t guid)
{
    // The player's own guid isn't found here, because `own.members` leaves the player out. A guid
    // without a league gives an empty result.
    if (auto& own = player.state<OwnLeague>(); firstWith(own.members, &leagueMemberInfo::guid, guid))
        return { own.info.name, int16_t(own.info.level) };
    for (auto& other : otherLeagues(player))
        if (firstWith(other.members, &leagueMemberInfo::guid, guid))
            return { other.info.name, int16_t(other.info.level) };
    return {};
}

bool standin::joinLeague(Player& player, uint64_t guid)
{
    auto* league = firstWith(otherLeagues(player), guidOf, guid);
    if (!league)
        return false;
    auto& own = player.edit<OwnLeague>();
    // The copy must come before the erasure below, because `league` points into the list. An
    // unknown guid has returned above without changing anything.
    own = *league;
    own.info.identity = eIdentity::member;
    return eraseFirstWith(otherLeagues(player), guidOf, guid);
}

// Must run while OwnLeague still holds the league, which it doesn't clear. A league without other
// members isn't kept.
void standin::leaveBehind(Player& player)
{
    auto& own = player.state<OwnLeague>();
    if (own.members.empty())
        return;
    // The highest post comes first, and among equals the earlier member. That member becomes
    // leader; if the league still has its leader, the next line changes nothing.
    std::ranges::stable_sort(own.members, std::greater {}, &leagueMemberInfo::identity);
    own.members[0].identity = eIdentity::leader;
    otherLeagues(player).push_back(own);
}

void standin::addLeagueSearch(Rules& rules)
{
    rules.answer(listLeagues);
    rules.answer(rankLeagues);
    rules.answer(applyToLeague);
    rules.answer(foundLeague);
    // Admission answers no request: it runs on a pass, some time after the application.
    rules.onPass(beAdmitted);
}
