#pragma once
#include "codec.h"

// Messages about the world bosses, which all players fight together.
namespace CProto {

struct BossItem {
    uint32_t id = 0;
    proto_string<> name;
    uint16_t level = 0;
    uint32_t npc = 0; // the boss's id in the table of NPCs
    int32_t life = 0; // below 1: the boss is beaten
    int32_t max_life = 0;
    List<uint32_t> skills;
    proto_string<> killer;
    proto_string<> time_text;

    void fields(auto& c) { c(id, name, level, npc, life, max_life, skills, killer, time_text); }
};

struct RankItem {
    uint64_t guid = 0;
    proto_string<> name;
    int32_t damage = 0;

    void fields(auto& c) { c(guid, name, damage); }
};

// A ranking of players by the damage that they did to one boss.
struct RankList {
    int32_t boss = 0;
    int32_t own_damage = 0;
    int32_t own_rank = 0; // negative: not ranked
    int32_t participants = 0;
    List<RankItem> players;

    void fields(auto& c) { c(boss, own_damage, own_rank, participants, players); }
};

struct ZQCMD_CSC_BOSS_LISTCS : Body<1243, ZQCMD_CSC_BOSS_LISTCS> {
    uint32_t boss = 0; // the boss whose ranking is requested

    void fields(auto& c) { c(boss); }
};

struct ZQCMD_CSC_BOSS_LISTSC : Body<1243, ZQCMD_CSC_BOSS_LISTSC> {
    Array<BossItem, 5> bosses;
    int32_t time_left = 0; // positive: seconds until the event ends; negative: seconds until it begins
    int32_t fights_used = 0;
    int32_t fights_allowed = 0;
    int32_t rest_time = 0; // seconds until the player can fight again
    int32_t price = 0; // price of additional fights; 0 and below: not for sale
    RankList ranking;

    void fields(auto& c) { c(bosses, time_left, fights_used, fights_allowed, rest_time, price, ranking); }
};

struct ZQCMD_CSC_BOSS_BATTLECS : Body<1244, ZQCMD_CSC_BOSS_BATTLECS> {
    uint32_t boss = 0;

    void fields(auto& c) { c(boss); }
};

struct ZQCMD_CSC_BOSS_BATTLESC : Body<1244, ZQCMD_CSC_BOSS_BATTLESC> {
    uint32_t boss = 0;
    uint16_t result = 0;
    proto_string<> message; // says why the fight didn't take place
    int32_t fights_used = 0;
    int32_t rest_time = 0;
    int32_t own_damage = 0;

    void fields(auto& c) { c(boss, result, message, fights_used, rest_time, own_damage); }
};

// Buys additional fights.
struct ZQCMD_CSC_BOSS_CNTCS : Body<1245, ZQCMD_CSC_BOSS_CNTCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_BOSS_CNTSC : Body<1245, ZQCMD_CSC_BOSS_CNTSC> {
    uint32_t result = 0;
    proto_string<> message; // says why no additional fights were sold
    uint32_t value = 0;
    int32_t fights_allowed = 0;
    int32_t price = 0;

    void fields(auto& c) { c(result, message, value, fights_allowed, price); }
};

struct ZQCMD_CSC_BOSS_REST_CLEARCS : Body<1246, ZQCMD_CSC_BOSS_REST_CLEARCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_BOSS_REST_CLEARSC : Body<1246, ZQCMD_CSC_BOSS_REST_CLEARSC> {
    uint32_t result = 0;

    void fields(auto& c) { c(result); }
};

}
