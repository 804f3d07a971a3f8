#pragma once
#include "codec.h"

// Records that the league messages share.
namespace CProto {

// A member's position in the league.
enum class eIdentity : uint16_t { member, elder, leader };

// The buildings of a league. The five monsters are buildings as well.
enum eLeagueBuilding : uint16_t {
    eStatueNvwa = 0,
    eStatueFuxi = 1,
    eStatueShennong = 2,
    eMagicTree = 3,
    eLeagueStore = 4,
    eMonsterHall = 5,
    eFirstMonster = 6,
    eLastMonster = 10,
    eLeagueTrial = 11,
};

struct leagueBriefData {
    uint64_t guid = 0;
    proto_string<> name;
    proto_string<> leader;
    uint32_t members = 0;
    uint32_t member_limit = 0;
    proto_string<> notice;
    uint32_t level = 0;
    uint16_t applied = 0; // not 0: the player has asked to join this league

    void fields(auto& c) { c(guid, name, leader, members, member_limit, notice, level, applied); }
};

struct leagueRankData {
    uint64_t guid = 0;
    proto_string<> name;
    proto_string<> leader;
    uint32_t prosperity = 0;
    proto_string<> notice;
    uint32_t level = 0;
    uint16_t applied = 0;

    void fields(auto& c) { c(guid, name, leader, prosperity, notice, level, applied); }
};

// The number of members of a league in the ranking. The league's other values are in leagueRankData.
struct leagueRankData2 {
    uint64_t guid = 0;
    uint32_t members = 0;
    uint32_t member_limit = 0;

    void fields(auto& c) { c(guid, members, member_limit); }
};

struct leagueBuilding {
    uint16_t id = 0; // the building's value in eLeagueBuilding
    uint32_t level = 0;

    void fields(auto& c) { c(id, level); }
};

struct leagueMemberInfo {
    uint64_t guid = 0;
    proto_string<> name;
    uint32_t power = 0;
    uint32_t contribution = 0; // total of everything that the member has contributed
    uint8_t visit_status = 0;
    uint32_t last_offline = 0; // server time when the member was last online; 0: online now
    uint32_t level = 0;
    uint16_t head = 0;
    eIdentity identity = eIdentity::member;
    uint32_t viplevel = 0;

    void fields(auto& c)
    {
        c(guid, name, power, contribution, visit_status, last_offline, level, head, identity, viplevel);
    }
};

struct leagueApplicantsInfo {
    uint64_t guid = 0;
    proto_string<> name;
    uint32_t power = 0;
    uint32_t last_offline = 0; // server time when the applicant was last online; 0: online now
    uint32_t level = 0;
    uint16_t head = 0;
    uint32_t viplevel = 0;

    void fields(auto& c) { c(guid, name, power, last_offline, level, head, viplevel); }
};

struct leagueEventInfo {
    uint64_t guid = 0; // the player that the event is about
    int16_t icon = 0; // the player's picture or the building; negative: none
    uint8_t about_building = 0; // 0: the event is about a player, else about a building
    proto_string<> text;
    uint32_t time = 0;

    void fields(auto& c) { c(guid, icon, about_building, text, time); }
};

struct stLeagueStoreItem {
    uint16_t gridid = 0;
    int16_t required_level = 0; // level that the store must have to sell these goods; negative: any
    uint16_t kind = 0; // 0 item, 1 skill, 2 skill that the store shows with a description, 3 general
    uint32_t goods_id = 0;
    uint8_t count = 0;
    uint32_t price = 0; // in contribution points
    uint16_t reserved = 0;
    int32_t remaining = 0; // how many times the player can still buy it

    void fields(auto& c) { c(gridid, required_level, kind, goods_id, count, price, reserved, remaining); }
};

struct PeachInfo {
    uint16_t state = 0; // 0 no peach yet, 1 monkey on the peach, 2 peach ripening, 3 place hidden, 4 peach gone
    uint32_t seconds = 0; // seconds until the state ends

    void fields(auto& c) { c(state, seconds); }
};

struct leagueManagerInfo {
    std::array<uint16_t, 2> values {};

    void fields(auto& c) { c(values); }
};

struct leagueMonsterInfo {
    uint16_t id = 0; // the monster's value in eLeagueBuilding
    uint16_t level = 0;
    uint32_t spirit = 0; // spirit gathered for the next level

    void fields(auto& c) { c(id, level, spirit); }
};

// An entry in the list of members who have prayed.
struct leagueParyEvent {
    uint64_t guid = 0;
    proto_string<> name;
    eIdentity identity = eIdentity::member;
    uint32_t prayer_id = 0;

    void fields(auto& c) { c(guid, name, identity, prayer_id); }
};

// A request that carries only the id of the player's league.
struct LeagueQuery {
    uint64_t league = 0;

    void fields(auto& c) { c(league); }
};

struct LeagueReply {
    uint8_t result = 0; // 1: done

    void fields(auto& c) { c(result); }
};

}
