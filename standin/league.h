#pragma once

#include "network/protocol/LeagueMessages.h"
#include "standin/player.h"

#include <map>
#include <span>
#include <string>
#include <utility>
#include <vector>

namespace league {
class leagueLevelConfig;
}

namespace standin {

struct Person;

// What the members share, and what the player has earned there. It's kept for players who leave and come back.
struct League {
    League() = default; // no league
    // A league without members. It has the shrine of one god, and all other buildings.
    League(World& world, uint64_t guid, std::string_view name, int level, int god);

    bool exists() const { return info.guid != 0; }
    int levelOf(int building) const; // by CProto::eLeagueBuilding; 0: not built

    void earn(int contribution, int prosperity); // for the player, and for the league
    bool spend(int contribution); // false: there isn't enough

    void setLevel(World& world, int buildingType, int level);
    const CProto::leagueMemberInfo& add(World& world, const Person& who, CProto::eIdentity post, int hoursAway = 0);
    void record(World& world, const Person& about, const std::string& action, int hoursAgo = 0); // "has joined"

    CProto::ZQCMD_SC_LEAGUE_INFOSC info; // name, level, prosperity, the player's post, buildings and events
    uint32_t contribution = 0; // what the player has left
    uint32_t contributed = 0; // all that the player has ever earned here
    std::vector<CProto::leagueMemberInfo> members; // without the player
    std::vector<CProto::leagueApplicantsInfo> applicants;
    CProto::List<CProto::leagueMonsterInfo> beasts;
};

// The player's league. Changes through `player.edit<OwnLeague>()` are pushed as command 833.
struct OwnLeague : League {
    explicit OwnLeague(Player& player); // an old hand leads one, a new player has none
    using League::operator=;
    void tell(Client& client);

    bool treeWaits = true, trialWaits = true; // whether these buildings show a badge
};

// A feature's state in each league that the player has been in, by the league's guid.
template <class State>
struct ByLeague : std::map<uint64_t, State> {
    explicit ByLeague(Player&) { }
};

template <class State>
State& inLeague(Player& player) // in the current league
{
    const auto league = player.state<OwnLeague>().info.guid;
    return player.state<ByLeague<State>>().try_emplace(league, player).first->second;
}

// For the start of handlers that only members may use. False: the request was refused, and the client notified that the
// player has no league.
bool requireLeague(Client& client);
bool requirePost(Client& client, CProto::eIdentity least); // also refuses members of a lower rank

const league::leagueLevelConfig& limitsOfLeague(World& world, uint32_t level);
bool hasPrayed(Player& player, uint64_t member); // today, in the player's league
bool mayPray(Player& player); // once more today, in the player's league
void addGainsOfBeasts(Player& player, std::span<uint32_t> attributes); // on top of what a fighter has without them
void listLeaguesToJoin(Client& client); // replies with their first page
bool joinLeague(Player& player, uint64_t guid); // as a member; false: there is no such league
void leaveBehind(Player& player); // the league goes on without the player, if it has other members

}
