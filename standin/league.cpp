// The player's league: its buildings and notice, and leaving it. An advanced account leads the league "Moths". Test
// commands:
//
//     league leader                   sets the player's post; "league elder" and "league member" do, too
//                                     (a player without a league joins the Moths)
//     league nobody                   removes the player from the league
//     league level 6                  sets the league's level; "league store 2" sets that of its store
//     league prosperity 500
//     league applicant                a player without a league applies
//     league god 1                    sets the god of the league's shrine, which the player sees at the next visit
//     push league contribution=70     sets what the player can spend there

#include "standin/league.h"

#include "engine/base/log.h"
#include "Model/league.pb.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/LeagueBuildingMessages.h"
#include "network/protocol/LeagueManagementMessages.h"
#include "network/protocol/TipMessages.h"
#include "standin/client.h"
#include "standin/generals.h"
#include "standin/player_profiles.h"
#include "standin/simulated_players.h"

#include <ranges>
#include <sstream>

using namespace CProto;
using namespace standin;

namespace {

enum BuildingType { kShrineType, kStoreType, kTreeType };
constexpr uint64_t kMoths = 70;

const league::leaguelist& leagueTable(World& world)
{
    return world.table<league::leaguelist>();
}

uint32_t hoursBack(World& world, int hours)
{
    return uint32_t(world.now() - 3600 * hours);
}

void recordUpgrade(OwnLeague& own, World& world, const league::buildingInfo& building, int hoursAgo = 0)
{
    own.info.events.push_back({ 0, int16_t(building.id()), 1,
        building.building_name() + " has reached level " + std::to_string(own.levelOf(building.id())) + ".",
        hoursBack(world, hoursAgo) });
}

void addApplicant(OwnLeague& own, const Person& who, uint32_t lastOnline = 0) // 0: online now
{
    own.applicants.push_back({ who.guid, who.name, uint32_t(who.power), lastOnline, uint32_t(who.level),
        uint16_t(who.avatar()), uint32_t(who.vip) });
}

void leadMoths(OwnLeague& own, World& world)
{
    own = League(world, kMoths, "Moths", 3, eStatueNvwa);
    own.setLevel(world, kShrineType, 4);
    own.info.notice = "Trial every day. Bring your own lamp.";
    own.info.prosperity = 5'200;
    own.info.total_prosperity = 9'400;
    own.contribution = own.contributed = 1'850;

    // The members are listed from the strongest to the weakest. The weaker a member, the longer they've been offline.
    for (int away = 0; uint64_t guid : { 510, 511, 512, 513, 514, 515, 516 }) {
        own.add(world, *person(guid), away == 0 ? eIdentity::elder : eIdentity::member, away < 2 ? 0 : away * away);
        ++away;
    }
    for (int away = 0; uint64_t guid : { 517, 518, 520 }) {
        addApplicant(own, *person(guid), away ? hoursBack(world, away) : 0);
        ++away;
    }
    own.record(world, *person(510), "has become an elder", 75);
    recordUpgrade(own, world, leagueTable(world).buildinginfos(eLeagueStore), 30);
    own.record(world, *person(516), "has joined the league", 5);
}

void tellOfNoLeague(Client& client, const char* why)
{
    ZQCMD_CSC_LEAGUE_NO_LEAGUESC notice;
    notice.text = why;
    client.push(notice);
}

// The home screen sends this request for players of any level, so the level must be checked here.
void enterLeague(Client& client, const ZQCMD_CS_LEAGUE_ENTERCS&)
{
    auto& player = client.player();
    if (auto& own = player.state<OwnLeague>(); own.exists())
        return client.reply(own.info);
    if (requireFeature(client, kLeagueFeature))
        listLeaguesToJoin(client);
}

// Upgrades the first building that `isMeant` accepts and whose conditions the league meets. False: there is no such
// building.
bool raiseBuilding(OwnLeague& own, World& world, auto isMeant)
{
    auto* step = firstWhere(leagueTable(world).buildinggrowinginfos(), [&](auto& row) {
        const int level = own.levelOf(row.id());
        return isMeant(row) && level > 0 && row.building_level() == level + 1
            && row.statue_level() <= int(own.info.level) && row.prosperity_point() <= int(own.info.prosperity);
    });
    if (!step)
        return false;
    own.info.prosperity -= uint32_t(step->prosperity_point());
    own.setLevel(world, step->building_type(), step->building_level());
    recordUpgrade(own, world, leagueTable(world).buildinginfos(step->id()));
    return true;
}

void upgradeBuilding(Client& client, const ZQCMD_CSC_LEAGUE_BUILDINGLEVELUPCS& request)
{
    if (!requirePost(client, eIdentity::elder))
        return;
    auto isAsked = [&](auto& step) {
        return step.building_type() == request.building_type && step.building_level() == request.level + 1;
    };
    if (!raiseBuilding(client.player().edit<OwnLeague>(), client.world, isAsked))
        return client.refuse("This building can't be raised now.");
    ZQCMD_CSC_LEAGUE_BUILDINGLEVELUPSC reply;
    reply.result = 1;
    reply.building_type = request.building_type;
    reply.level = uint16_t(request.level + 1);
    client.reply(reply);
}

void changeLeagueNotice(Client& client, const ZQCMD_CSC_LEAGUE_NOTICE_CHANGECS& request)
{
    if (!requirePost(client, eIdentity::elder))
        return;
    ZQCMD_CSC_LEAGUE_NOTICE_CHANGESC reply;
    reply.result = 1;
    reply.notice = client.player().edit<OwnLeague>().info.notice = request.notice;
    client.reply(reply);
}

// The weakest simulated player who has no league and hasn't applied yet. Null if there's none.
const Person* nextApplicant(Player& player)
{
    auto weakestFirst = std::views::reverse(simulatedPlayers());
    return firstWhere(weakestFirst, [&](auto& one) {
        return leagueOf(player, one.guid).name.empty()
            && !firstWith(player.state<OwnLeague>().applicants, &leagueApplicantsInfo::guid, one.guid);
    });
}

// Posts a call for new members in the chat. A simulated player without a league responds.
void callForMembers(Client& client, const ZQCMD_CSC_LEAGUE_HANHUACS&)
{
    auto& player = client.player();
    if (!requirePost(client, eIdentity::elder))
        return;
    auto& own = player.edit<OwnLeague>();
    auto* who = nextApplicant(player);
    if (!who)
        return client.refuse("Everybody else has a league, or is at your gate.");
    if (!player.pay({ { Kind::Gold, leagueTable(player.world).leaguebaseinfos(0).chat_cost() } }))
        return client.refuse("You need more gold.");
    ZQCMD_CSC_LEAGUE_HANHUASC reply;
    reply.result = 1;
    client.reply(reply);
    ZQCMD_SC_SYSTEM_TIPSC call;
    call.kind = 1;
    call.text = std::string(own.info.name) + " are looking for new members!";
    client.push(call);
    addApplicant(own, *who);
}

template <class Reply>
void leaveLeague(Client& client)
{
    client.player().edit<OwnLeague>() = League();
    client.player().edit<Generals>(); // updates the generals, because they lose the bonus of the league's beasts
    Reply reply;
    reply.result = 1;
    client.reply(reply);
}

void dissolveLeague(Client& client, const ZQCMD_CSC_LEAGUE_DISMISSCS&)
{
    if (requirePost(client, eIdentity::leader))
        leaveLeague<ZQCMD_CSC_LEAGUE_DISMISSSC>(client);
}

void quitLeague(Client& client, const ZQCMD_CSC_LEAGUE_QUITCS&)
{
    if (!requireLeague(client))
        return;
    if (client.player().state<OwnLeague>().info.identity == eIdentity::leader)
        return client.refuse("A leader can't leave.");
    leaveBehind(client.player());
    leaveLeague<ZQCMD_CSC_LEAGUE_QUITSC>(client);
}

// Gives the player a post. If the player isn't the leader, the first of the other members becomes the leader.
void givePost(Player& player, eIdentity post)
{
    auto& own = player.edit<OwnLeague>();
    if (!own.exists() && !joinLeague(player, kMoths))
        leadMoths(own, player.world);
    own.info.identity = post;
    auto* leader = firstWith(own.members, &leagueMemberInfo::identity, eIdentity::leader);
    if (leader && post == eIdentity::leader)
        leader->identity = eIdentity::elder;
    else if (!leader && post != eIdentity::leader && !own.members.empty())
        own.members[0].identity = eIdentity::leader;
}

void orderLeague(World& world, const std::string& order)
{
    const std::map<std::string, eIdentity> posts { { "leader", eIdentity::leader }, { "elder", eIdentity::elder },
        { "member", eIdentity::member } };
    std::string what;
    int number = 0;
    std::istringstream(order) >> what >> number;
    for (auto* client : world.playing()) {
        auto& own = client->player().edit<OwnLeague>();
        // Updates the generals, because the bonus of the league's beasts may have changed.
        client->player().edit<Generals>();
        if (posts.contains(what)) {
            givePost(client->player(), posts.at(what));
        } else if (what == "nobody") {
            leaveBehind(client->player());
            own = League();
            tellOfNoLeague(*client, "You have been removed from your league.");
        } else if (what == "level" || what == "store") {
            own.setLevel(world, what == "level" ? kShrineType : kStoreType, number);
        } else if (what == "applicant") {
            if (auto* who = nextApplicant(client->player()))
                addApplicant(own, *who);
        } else if (what == "prosperity") {
            own.info.prosperity = uint32_t(number);
        } else if (what == "god" && own.exists()) {
            own.info.buildings[0].id = uint16_t(number);
        } else {
            throw std::runtime_error(
                "usage: league leader|elder|member|nobody|applicant, or league level|store|prosperity|god NUMBER");
        }
    }
}

}

OwnLeague::OwnLeague(Player& player)
{
    if (player.isAdvanced)
        leadMoths(*this, player.world);
}

// Sends the league's values without its guid and buildings, which enterLeague() sends. An empty name tells the client
// that the player has no league.
void OwnLeague::tell(Client& client)
{
    ZQCMD_CSC_LEAGUE_ATTR_SYNCSC sync;
    sync.present = { 0xff, 0b111 };
    sync.base_level = info.level;
    sync.type1_level = uint32_t(levelOf(eLeagueStore));
    sync.type2_level = uint32_t(levelOf(eMagicTree));
    sync.total_prosperity = info.total_prosperity;
    sync.prosperity = info.prosperity;
    sync.contribution = contribution;
    sync.identity = info.identity;
    sync.name = info.name;
    sync.notice = info.notice;
    const bool applicantsWait = !applicants.empty() && info.identity != eIdentity::member;
    if (exists())
        sync.red_points = { uint8_t(
            applicantsWait | mayPray(client.player()) << 1 | treeWaits << 2 | trialWaits << 3) };
    client.push(sync);
}

int League::levelOf(int id) const
{
    auto* building = firstWith(info.buildings, &leagueBuilding::id, id);
    return building ? int(building->level) : 0;
}

void League::earn(int points, int prosperity)
{
    contribution += uint32_t(points);
    contributed += uint32_t(points);
    info.prosperity += uint32_t(prosperity);
    info.total_prosperity += uint32_t(prosperity);
}

bool League::spend(int points)
{
    if (contribution < uint32_t(points))
        return false;
    contribution -= uint32_t(points);
    engine::log("Taken: %d points", points);
    return true;
}

League::League(World& world, uint64_t guid, std::string_view name, int level, int god)
{
    info.guid = guid;
    info.name = name;
    info.level = uint32_t(level);
    info.identity = eIdentity::leader;
    for (auto& building : leagueTable(world).buildinginfos())
        if (building.building_type() != kShrineType || building.id() == god)
            info.buildings.push_back({ uint16_t(building.id()), uint32_t(level) });
    for (uint16_t id = eFirstMonster; id <= eLastMonster; ++id)
        beasts.push_back({ id, uint16_t(std::max(level - 1 - id % 2, 0)), 10u * id });
}

void League::setLevel(World& world, int type, int level)
{
    for (auto& building : info.buildings)
        if (leagueTable(world).buildinginfos(building.id).building_type() == type)
            building.level = uint32_t(level);
    if (type == kShrineType)
        info.level = uint32_t(level);
}

const leagueMemberInfo& League::add(World& world, const Person& who, eIdentity post, int hoursAway)
{
    members.push_back({ who.guid, who.name, uint32_t(who.power), uint32_t(who.power / 10), false,
        hoursAway ? hoursBack(world, hoursAway) : 0, uint32_t(who.level), uint16_t(who.avatar()), post,
        uint32_t(who.vip) });
    return members.back();
}

void League::record(World& world, const Person& about, const std::string& action, int hoursAgo)
{
    info.events.push_back(
        { about.guid, int16_t(about.avatar()), 0, about.name + (" " + action + "."), hoursBack(world, hoursAgo) });
}

bool standin::requireLeague(Client& client)
{
    if (client.player().state<OwnLeague>().exists())
        return true;
    client.refuse();
    tellOfNoLeague(client, "You aren't in a league any more.");
    return false;
}

bool standin::requirePost(Client& client, eIdentity least)
{
    if (!requireLeague(client))
        return false;
    if (client.player().state<OwnLeague>().info.identity >= least)
        return true;
    client.refuse(
        least == eIdentity::leader ? "Only the leader can do this." : "Only the leader and the elders can do this.");
    return false;
}

const league::leagueLevelConfig& standin::limitsOfLeague(World& world, uint32_t level)
{
    auto& levels = leagueTable(world).leaguelevelconfinfos();
    return levels[std::clamp(int(level), 1, levels.size()) - 1];
}

void standin::addLeague(Rules& rules)
{
    auto tell = [](Client& client) { client.player().state<OwnLeague>().tell(client); };
    rules.onEnter(tell);
    rules.answer(ZQCMD_CSC_LEAGUE_ATTR_SYNCCS::GetCommandID(), tell);
    rules.push<ZQCMD_CSC_LEAGUE_ATTR_SYNCSC>("league", [](Client& client, const Rules::Values& values) {
        auto& league = client.player().edit<OwnLeague>();
        if (values.contains("contribution"))
            league.contribution = uint32_t(std::stoul(values.at("contribution")));
    });
    rules.answer(enterLeague);
    rules.answer(upgradeBuilding);
    rules.answer(changeLeagueNotice);
    rules.answer(callForMembers);
    rules.answer(dissolveLeague);
    rules.answer(quitLeague);
    // If the player is an ordinary member, who can't build, the leader builds something each day.
    rules.onNewDay([](Client& client) {
        auto& player = client.player();
        if (auto& own = player.state<OwnLeague>(); own.exists() && own.info.identity == eIdentity::member)
            raiseBuilding(player.edit<OwnLeague>(), client.world, [](auto&) { return true; });
    });
    rules.order("league", orderLeague);
}
