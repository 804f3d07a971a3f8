// The leagues of the cast, and the one that the old hand leads.

#include "standin/league.h"

#include "Model/league.pb.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/LeagueManagementMessages.h"
#include "network/protocol/LeagueMessages.h"
#include "standin/acquaintance.h"
#include "standin/cast.h"
#include "standin/client.h"

using namespace CProto;
using namespace standin;

namespace {

struct OtherLeague {
    uint64_t guid;
    const char* name;
    const char* notice;
    uint32_t level;
    std::vector<uint64_t> members; // the leader first
};

const OtherLeague kOtherLeagues[] = {
    { 71, "Herons", "Stand still, then strike.", 8, { 501, 504, 507 } },
    { 72, "Timber", "We pray daily and nap often.", 7, { 502, 503, 506 } },
    { 73, "Kettle", "Always on. Everybody is welcome.", 5, { 505, 508, 509 } },
    { 74, "Puddle", "New here too. Jump in!", 1, { 519, 522 } },
};

uint32_t memberLimit(World& world, uint32_t level)
{
    auto& levels = world.table<league::leaguelist>().leaguelevelconfinfos();
    return uint32_t(firstWith(levels, &league::leagueLevelConfig::league_level, level)->league_user_limit());
}

void listLeagues(Client& client, const ZQCMD_CSC_LEAGUE_LISTCS& request)
{
    ZQCMD_CSC_LEAGUE_LISTSC reply; // one page holds them all
    for (auto& [guid, name, notice, level, members] : kOtherLeagues)
        if (std::string_view(name).find(request.search) != std::string_view::npos)
            reply.leagues.push_back({ guid, name, person(members[0])->name, uint32_t(members.size()),
                memberLimit(client.player().world, level), notice, level });
    reply.total = uint8_t(reply.leagues.size());
    reply.search = request.search;
    client.reply(reply);
}

void enterLeague(Client& client, const ZQCMD_CS_LEAGUE_ENTERCS&)
{
    if (auto& info = client.player().state<OwnLeague>().info; info.guid)
        client.reply(info);
    else
        listLeagues(client, {});
}

void listMembers(Client& client, const ZQCMD_CSC_LEAGUE_MEMBER_LISTCS&)
{
    auto& player = client.player();
    auto& own = player.state<OwnLeague>();
    if (!own.info.guid)
        return client.refuse("You aren't in a league.");
    ZQCMD_CSC_LEAGUE_MEMBER_LISTSC reply;
    auto& me = player.values;
    reply.members = { { player.guid, std::string_view(me.name), uint32_t(me.combat), own.contribution, 0, 0,
        uint32_t(me.level), uint16_t(me.avatarid), own.info.identity, uint32_t(me.viplevel) } };
    for (auto& member : own.members)
        reply.members.push_back(member);
    reply.member_count = uint32_t(reply.members.size());
    reply.member_limit = memberLimit(player.world, own.info.level);
    client.reply(reply);
}

void listApplicants(Client& client, const ZQCMD_CSC_LEAGUE_APPLICANTS_LISTCS&)
{
    ZQCMD_CSC_LEAGUE_APPLICANTS_LISTSC reply;
    for (auto& applicant : client.player().state<OwnLeague>().applicants)
        reply.applicants.push_back(applicant);
    client.reply(reply);
}

}

OwnLeague::OwnLeague(Player& player)
{
    if (!player.isOldHand)
        return;
    auto hoursAgo = [&](int hours) { return uint32_t(player.world.now() - 3600 * hours); };
    info.guid = 70;
    info.name = "Moths";
    info.notice = "Trial at eight. Bring your own lamp.";
    info.level = 4;
    info.prosperity = 5'200;
    info.total_prosperity = 9'400;
    info.identity = eIdentity::leader;
    for (auto& building : player.world.table<league::leaguelist>().buildinginfos())
        info.buildings.push_back({ uint16_t(building.id()), building.building_type() == 0 ? info.level : 3 });
    info.events = { { 516, int16_t(person(516)->avatar()), 0, "Tobias has joined the league.", hoursAgo(5) },
        { 0, eLeagueStore, 1, "The League Store has reached level 3.", hoursAgo(30) },
        { 510, int16_t(person(510)->avatar()), 0, "Oakley has become an elder.", hoursAgo(75) } };
    contribution = contributed = 1'850;

    // The weaker they are, the longer they've been away.
    for (int away = 0; uint64_t guid : { 510, 511, 512, 513, 514, 515, 516 }) {
        auto& who = *person(guid);
        members.push_back({ guid, who.name, uint32_t(who.power), uint32_t(who.power / 10), away < 3,
            away < 2 ? 0 : hoursAgo(away * away), uint32_t(who.level), uint16_t(who.avatar()),
            away == 0 ? eIdentity::elder : eIdentity::member, uint32_t(who.vip) });
        ++away;
    }
    for (int away = 0; uint64_t guid : { 517, 518, 520 }) {
        auto& who = *person(guid);
        applicants.push_back({ guid, who.name, uint32_t(who.power), away ? hoursAgo(away) : 0, uint32_t(who.level),
            uint16_t(who.avatar()), uint32_t(who.vip) });
        ++away;
    }
}

void OwnLeague::tell(Client& client)
{
    ZQCMD_CSC_LEAGUE_ATTR_SYNCSC sync;
    sync.present = { 0xff, 1 << (sync.redPoints - 8) };
    sync.base_level = info.level;
    sync.total_prosperity = info.total_prosperity;
    sync.prosperity = info.prosperity;
    sync.contribution = contribution;
    sync.identity = info.identity;
    sync.name = info.name;
    sync.notice = info.notice;
    if (info.guid)
        sync.red_points = { uint8_t(int(!applicants.empty()) | prayerWaits << 1 | treeWaits << 2 | trialWaits << 3) };
    client.push(sync);
}

int OwnLeague::levelOf(int id) const
{
    auto* building = firstWith(info.buildings, &leagueBuilding::id, id);
    return building ? int(building->level) : 0;
}

void OwnLeague::earn(int points, int prosperity)
{
    contribution += uint32_t(points);
    contributed += uint32_t(points);
    info.prosperity += uint32_t(prosperity);
    info.total_prosperity += uint32_t(prosperity);
}

bool OwnLeague::spend(int points)
{
    if (contribution < uint32_t(points))
        return false;
    contribution -= uint32_t(points);
    return true;
}

bool standin::requireLeague(Client& client)
{
    if (client.player().state<OwnLeague>().exists())
        return true;
    client.refuse();
    ZQCMD_CSC_LEAGUE_NO_LEAGUESC notice;
    notice.text = "You aren't in a league any more.";
    client.push(notice);
    return false;
}

stBasicLeagueProto standin::leagueOf(Player& player, uint64_t guid)
{
    if (auto& own = player.state<OwnLeague>(); firstWith(own.members, &leagueMemberInfo::guid, guid))
        return { own.info.name, int16_t(own.info.level) };
    auto* other = firstWhere(kOtherLeagues, [=](auto& league) { return std::ranges::count(league.members, guid); });
    return other ? stBasicLeagueProto { other->name, int16_t(other->level) } : stBasicLeagueProto {};
}

void standin::addLeague(Rules& rules)
{
    auto tell = [](Client& client) { client.player().state<OwnLeague>().tell(client); };
    rules.onEnter(tell);
    rules.answer(ZQCMD_CSC_LEAGUE_ATTR_SYNCCS::GetCommandID(), tell);
    rules.push(ZQCMD_CSC_LEAGUE_ATTR_SYNCSC::GetCommandID(), [](Client& client, const Rules::Values& values) {
        auto& league = client.player().edit<OwnLeague>();
        if (values.contains("contribution"))
            league.contribution = uint32_t(std::stoul(values.at("contribution")));
    });
    rules.answer(enterLeague);
    rules.answer(listLeagues);
    rules.answer(listMembers);
    rules.answer(listApplicants);
}
