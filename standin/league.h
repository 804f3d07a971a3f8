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

// A league with its members, and what the player has earned there. The server keeps this record when the player leaves
// the league, in case they return.
struct League {
    League() = default; // means that the player is in no league
    // Creates a league without members. It has every building, but of the gods' shrines only that of `god`.
    League(World& world, uint64_t guid, std::string_view name, int level, int god);

    bool exists() const { return info.guid != 0; }
    int levelOf(int building) const; // `building` is a CProto::eLeagueBuilding; 0: not built

    void earn(int contribution, int prosperity); // `contribution` goes to the player, `prosperity` to the league
    bool spend(int contribution); // false: the player hasn't enough

    void setLevel(World& world, int buildingType, int level);
    const CProto::leagueMemberInfo& add(World& world, const Person& who, CProto::eIdentity post, int hoursAway = 0);
    // Adds to the league's list of events; `action` is a text such as "has joined".
    void record(World& world, const Person& about, const std::string& action, int hoursAgo = 0);

    CProto::ZQCMD_SC_LEAGUE_INFOSC info; // name, level, prosperity, the player's post, buildings and events
    uint32_t contribution = 0; // what the player can still spend
    uint32_t contributed = 0; // all contribution that the player has earned in this league, including what was spent
    std::vector<CProto::leagueMemberInfo> members; // without the player
    std::vector<CProto::leagueApplicantsInfo> applicants;
    CProto::List<CProto::leagueMonsterInfo> beasts;
};

// The player's league. Changes through `player.edit<OwnLeague>()` are pushed as command 833.
struct OwnLeague : League {
    explicit OwnLeague(Player& player); // an advanced account leads a league, a new player has none
    using League::operator=;
    void tell(Client& client);

    bool treeWaits = true, trialWaits = true; // whether the tree and the trial have a badge that calls the player there
};

// A feature's state for each league that the player has been in, by the league's guid.
template <class State>
struct ByLeague : std::map<uint64_t, State> {
    explicit ByLeague(Player&) { }
};

template <class State>
State& inLeague(Player& player) // the feature's state for the player's current league
{
    const auto league = player.state<OwnLeague>().info.guid;
    return player.state<ByLeague<State>>().try_emplace(league, player).first->second;
}

// Refuses the request and returns false if the player has no league. Call it first in handlers that only members may
// use.
bool requireLeague(Client& client);
bool requirePost(Client& client, CProto::eIdentity least); // also refuses members with a lower post than `least`

const league::leagueLevelConfig& limitsOfLeague(World& world, uint32_t level);
bool hasPrayed(Player& player, uint64_t member); // whether the player has prayed for the member today
bool mayPray(Player& player); // whether the player may say another prayer today
// Adds the bonuses of the league's beasts. Call this after all other bonuses have been added, because the beasts'
// bonuses can be percentages of the sum.
void addGainsOfBeasts(Player& player, std::span<uint32_t> attributes);
void listLeaguesToJoin(Client& client); // replies with the first page of leagues
bool joinLeague(Player& player, uint64_t guid); // makes the player a member; false: there is no such league
void leaveBehind(Player& player); // removes the player from their league, which continues if it has other members

}
