// The leagues that the player isn't in, and how he gets one: he founds it, or applies and is admitted as time passes.

#include "Model/league.pb.h"
#include "ModelManager/Lookup.h"
#include "standin/acquaintance.h"
#include "standin/cast.h"
#include "standin/client.h"
#include "standin/generals.h"
#include "standin/league.h"
#include "standin/mail.h"

#include <cstring>
#include <set>

using namespace CProto;
using namespace standin;

namespace {

struct OtherLeague {
    uint64_t guid;
    std::string name, notice;
    uint32_t level, prosperity;
    std::vector<uint64_t> members; // the leader first
    std::optional<ZQCMD_SC_LEAGUE_INFOSC> grounds = {}; // as the player has left them
};

struct OtherLeagues {
    explicit OtherLeagues(Player&) { }

    std::vector<OtherLeague> all {
        { 71, "Herons", "Be still.", 8, 182'000, { 501, 504, 507 } },
        { 72, "Timber", "Pray. Nap.", 7, 96'500, { 502, 503, 506 } },
        { 73, "Kettle", "Always on", 5, 21'300, { 505, 508, 509 } },
        { 74, "Puddle", "Jump in!", 1, 640, { 519, 522 } },
        { 75, "Geese", "Honk.", 1, 210, { 521, 524 } },
        { 76, "Wicks", "Hello?", 1, 30, { 523 } },
    };
    uint64_t founded = 80; // the last league of the player's own
};

std::vector<OtherLeague>& otherLeagues(Player& player)
{
    return player.state<OtherLeagues>().all;
}

struct LeagueApplications {
    explicit LeagueApplications(Player&) { }
    std::set<uint64_t> leagues;
};

uint32_t memberLimit(World& world, uint32_t level)
{
    return uint32_t(limitsOfLeague(world, level).league_user_limit());
}

bool hasApplied(Player& player, const OtherLeague& league)
{
    return player.state<LeagueApplications>().leagues.contains(league.guid);
}

// What a search finds comes on one page.
void listLeagues(Client& client, const ZQCMD_CSC_LEAGUE_LISTCS& request)
{
    constexpr int kOnAPage = 3;
    auto& player = client.player();
    ZQCMD_CSC_LEAGUE_LISTSC reply;
    for (auto& league : otherLeagues(player)) {
        if (!strcasestr(league.name.c_str(), request.search.c_str()))
            continue;
        if (reply.total++ / kOnAPage == request.page || !request.search.empty())
            reply.leagues.push_back(
                { league.guid, league.name, person(league.members[0])->name, uint32_t(league.members.size()),
                    memberLimit(player.world, league.level), league.notice, league.level, hasApplied(player, league) });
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
    auto rank = [&](const leagueRankData& league, size_t members) {
        reply.leagues.push_back(league);
        reply.member_counts.push_back({ league.guid, uint32_t(members), memberLimit(player.world, league.level) });
    };
    for (auto& league : otherLeagues(player))
        if (league.guid != own.info.guid)
            rank({ league.guid, league.name, person(league.members[0])->name, league.prosperity, league.notice,
                     league.level, hasApplied(player, league) },
                league.members.size());
    if (auto& info = own.info; own.exists()) {
        auto* leader = firstWith(own.members, &leagueMemberInfo::identity, eIdentity::leader);
        rank({ info.guid, info.name, leader ? std::string_view(leader->name) : std::string_view(player.values.name),
                 info.total_prosperity, info.notice, info.level },
            own.members.size() + 1);
        reply.own_rank = uint32_t(std::ranges::count_if(
            reply.leagues, [&](auto& league) { return league.prosperity >= info.total_prosperity; }));
    }
    std::ranges::stable_sort(reply.leagues, std::greater {}, &leagueRankData::prosperity);
    client.reply(reply);
}

// A call for members in the chat lets anybody ask, at any level.
void applyToLeague(Client& client, const ZQCMD_CSC_LEAGUE_APPLYCS& request)
{
    if (!requireLevelForLeagues(client))
        return;
    if (client.player().state<OwnLeague>().exists())
        return client.refuse("You're in a league already.");
    if (!firstWith(otherLeagues(client.player()), &OtherLeague::guid, request.league))
        return client.refuse("This league can't be found.");
    auto& leagues = client.player().state<LeagueApplications>().leagues;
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
    auto applied = std::exchange(player.state<LeagueApplications>().leagues, {});
    if (applied.empty() || player.state<OwnLeague>().exists())
        return;
    auto& league = *firstWith(otherLeagues(player), &OtherLeague::guid, *applied.begin());
    auto& own = player.edit<OwnLeague>();
    own.begin(player.world, league.guid, league.name, int(league.level), int(league.guid % 3));
    own.info.notice = league.notice;
    own.info.total_prosperity = league.prosperity;
    own.info.prosperity = league.prosperity / 4;
    if (league.grounds)
        own.info = *league.grounds;
    own.info.identity = eIdentity::member;
    for (int away = 0; auto guid : league.members) {
        own.add(player.world, *person(guid), away == 0 ? eIdentity::leader : eIdentity::member, away);
        ++away;
    }
    own.record(player.world, *person(league.members[0]), "has let you in");
    player.edit<Generals>(); // the league's beasts are with them from now on
    sendLetter(client, *person(league.members[0]), "You're one of us now!");
}

void foundLeague(Client& client, const ZQCMD_CSC_LEAGUE_CREATECS& request)
{
    constexpr int kInSilver = 1;
    auto& player = client.player();
    auto& prices = player.world.table<league::leaguelist>().leaguebaseinfos(0);
    if (player.state<OwnLeague>().exists())
        return client.refuse("You're in a league already.");
    if (firstWith(otherLeagues(player), &OtherLeague::name, std::string(request.name)))
        return client.refuse("This name is taken.");
    if (request.currency == kInSilver ? !player.pay({ { Kind::Silver, prices.create_cost_silver() } })
                                      : !player.pay({ { Kind::Gold, prices.create_cost_gold() } }))
        return client.refuse(request.currency == kInSilver ? "You need more silver." : "You need more gold.");
    auto& own = player.edit<OwnLeague>();
    own.begin(player.world, ++player.state<OtherLeagues>().founded, request.name, 1, request.god);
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
    if (auto& own = player.state<OwnLeague>(); firstWith(own.members, &leagueMemberInfo::guid, guid))
        return { own.info.name, int16_t(own.info.level) };
    auto* other =
        firstWhere(otherLeagues(player), [=](auto& league) { return std::ranges::count(league.members, guid); });
    return other ? stBasicLeagueProto { other->name, int16_t(other->level) } : stBasicLeagueProto {};
}

void standin::leaveBehind(Player& player)
{
    auto& own = player.state<OwnLeague>();
    if (own.members.empty())
        return;
    std::ranges::stable_sort(own.members, std::greater {}, &leagueMemberInfo::identity);
    OtherLeague left { own.info.guid, std::string(own.info.name), std::string(own.info.notice), own.info.level,
        own.info.total_prosperity, {}, own.info };
    for (auto& member : own.members)
        left.members.push_back(member.guid);
    replaceOrAppend(otherLeagues(player), left, &OtherLeague::guid);
}

void standin::addLeagueSearch(Rules& rules)
{
    rules.answer(listLeagues);
    rules.answer(rankLeagues);
    rules.answer(applyToLeague);
    rules.answer(foundLeague);
    rules.onPass(beAdmitted);
}
