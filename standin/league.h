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

// What the members share, and what the player has earned there. Whoever comes back finds all as he has left it.
struct League {
    League() = default; // none
    // With nobody in it. It has the shrine of one god, and all other buildings.
    League(World& world, uint64_t guid, std::string_view name, int level, int god);

    bool exists() const { return info.guid != 0; }
    int levelOf(int building) const; // by CProto::eLeagueBuilding; 0: not built

    void earn(int contribution, int prosperity); // for the player, and for the league
    bool spend(int contribution); // false: he hasn't that much

    void setLevel(World& world, int buildingType, int level);
    const CProto::leagueMemberInfo& add(World& world, const Person& who, CProto::eIdentity post, int hoursAway = 0);
    void record(World& world, const Person& about, const std::string& deed, int hoursAgo = 0); // "has joined"

    CProto::ZQCMD_SC_LEAGUE_INFOSC info; // name, level, prosperity, the player's post, buildings and events
    uint32_t contribution = 0; // what the player has left
    uint32_t contributed = 0; // all that he has ever earned here
    std::vector<CProto::leagueMemberInfo> members; // but for the player
    std::vector<CProto::leagueApplicantsInfo> applicants;
    CProto::List<CProto::leagueMonsterInfo> beasts;
};

// The player's league. What is changed through `player.edit<OwnLeague>()` follows as command 833.
struct OwnLeague : League {
    explicit OwnLeague(Player& player); // an old hand leads one, a new player has none
    using League::operator=;
    void tell(Client& client);

    bool treeWaits = true, trialWaits = true; // the badges of these buildings
};

// What goes on in each league that the player has been in, by its guid.
template <class State>
struct ByLeague : std::map<uint64_t, State> {
    explicit ByLeague(Player&) { }
};

template <class State>
State& inLeague(Player& player) // in the one that he's in
{
    const auto league = player.state<OwnLeague>().info.guid;
    return player.state<ByLeague<State>>().try_emplace(league, player).first->second;
}

// What a member's request begins with. Anybody else's is refused, and he hears that he has no league.
bool requireLeague(Client& client);
bool requirePost(Client& client, CProto::eIdentity least); // the same, and whoever stands lower is refused

const league::leagueLevelConfig& limitsOfLeague(World& world, uint32_t level);
bool hasPrayed(Player& player, uint64_t member); // today, in the player's league
bool mayPray(Player& player); // there, once more today
void addGainsOfBeasts(Player& player, std::span<uint32_t> attributes); // to those that a fighter has without them
void listLeaguesToJoin(Client& client); // their first page, as the reply
bool joinLeague(Player& player, uint64_t guid); // another one, as a member; false: there's none
void leaveBehind(Player& player); // whose league goes on without him, if there's anybody else

}
