#pragma once
#include "LeagueRecords.h"

// Messages about a league's managers, monsters, prayers and attributes.
namespace CProto {

struct ZQCMD_CSC_LEAGUE_PRAY_LISTCS : Body<831, ZQCMD_CSC_LEAGUE_PRAY_LISTCS>, LeagueQuery { };

struct ZQCMD_CSC_LEAGUE_PRAY_LISTSC : Body<831, ZQCMD_CSC_LEAGUE_PRAY_LISTSC> {
    uint32_t league_prayers = 0; // how many prayers all members have made today
    uint32_t own_prayers = 0;
    List<int16_t> prayer_ids; // the prayers on offer; negative: an empty place
    List<leagueParyEvent> events;

    void fields(auto& c) { c(league_prayers, own_prayers, prayer_ids, events); }
};

struct ZQCMD_CSC_LEAGUE_PRAYCS : Body<832, ZQCMD_CSC_LEAGUE_PRAYCS> {
    uint64_t league = 0;
    uint16_t prayer_id = 0;

    void fields(auto& c) { c(league, prayer_id); }
};

struct ZQCMD_CSC_LEAGUE_ATTR_SYNCCS : Body<833, ZQCMD_CSC_LEAGUE_ATTR_SYNCCS>, LeagueQuery { };

struct ZQCMD_CSC_LEAGUE_ATTR_SYNCSC : Body<833, ZQCMD_CSC_LEAGUE_ATTR_SYNCSC> {
    // Each value is the number of a bit in `present`. The bit is 1 if the message contains the attribute.
    enum Attribute {
        baseLevel, // level of the league; its buildings of type 0 have the same level
        totalProsperity,
        prosperityPoints,
        unusedValue,
        ownContribution,
        ownIdentity,
        leagueName,
        leagueNotice,
        type1Level, // level of the buildings of type 1
        type2Level,
        redPoints,
    };

    Array<uint8_t, 8> present;
    uint32_t base_level = 0;
    uint32_t total_prosperity = 0;
    uint32_t prosperity = 0;
    uint32_t unused = 0;
    uint32_t contribution = 0;
    eIdentity identity = eIdentity::member;
    proto_string<> name;
    proto_string<> notice;
    uint32_t type1_level = 0;
    uint32_t type2_level = 0;
    Array<uint8_t, 8> red_points; // one bit per red dot: 0 applicants, 1 prayers, 2 wishing tree, 3 trial

    bool has(Attribute attribute) const { return bit(present, attribute); }

    void fields(auto& c)
    {
        c(present);
        given(c, present, baseLevel, base_level);
        given(c, present, totalProsperity, total_prosperity);
        given(c, present, prosperityPoints, prosperity);
        given(c, present, unusedValue, unused);
        given(c, present, ownContribution, contribution);
        given(c, present, ownIdentity, identity);
        given(c, present, leagueName, name);
        given(c, present, leagueNotice, notice);
        given(c, present, type1Level, type1_level);
        given(c, present, type2Level, type2_level);
        given(c, present, redPoints, red_points);
    }
};

// Tells the client that the player is no longer in a league.
struct ZQCMD_CSC_LEAGUE_NO_LEAGUESC : Body<835, ZQCMD_CSC_LEAGUE_NO_LEAGUESC> {
    proto_string<> text;

    void fields(auto& c) { c(text); }
};

struct ZQCMD_CSC_LEAGUE_MANAGER_LISTCS : Body<836, ZQCMD_CSC_LEAGUE_MANAGER_LISTCS>, LeagueQuery { };

struct ZQCMD_CSC_LEAGUE_MANAGER_LISTSC : Body<836, ZQCMD_CSC_LEAGUE_MANAGER_LISTSC> {
    uint64_t value = 0;
    List<leagueManagerInfo> managers;

    void fields(auto& c) { c(value, managers); }
};

struct ZQCMD_CSC_LEAGUE_MONSTER_LISTCS : Body<837, ZQCMD_CSC_LEAGUE_MONSTER_LISTCS>, LeagueQuery { };

struct ZQCMD_CSC_LEAGUE_MONSTER_LISTSC : Body<837, ZQCMD_CSC_LEAGUE_MONSTER_LISTSC> {
    List<leagueMonsterInfo> monsters;

    void fields(auto& c) { c(monsters); }
};

// Strengthens a monster of the league. This costs the player money and contribution points.
struct ZQCMD_CSC_LEAGUE_MONSTER_ZHULINGCS : Body<838, ZQCMD_CSC_LEAGUE_MONSTER_ZHULINGCS> {
    uint64_t league = 0;
    uint16_t growth_index = 0; // index of the monster's next level in the growth table
    uint8_t mode = 0; // 1: once, 2: ten times

    void fields(auto& c) { c(league, growth_index, mode); }
};

struct ZQCMD_CSC_LEAGUE_MONSTER_ZHULINGSC : Body<838, ZQCMD_CSC_LEAGUE_MONSTER_ZHULINGSC> {
    uint64_t value = 0;
    leagueMonsterInfo monster;

    void fields(auto& c) { c(value, monster); }
};

}
