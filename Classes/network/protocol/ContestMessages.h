#pragma once
#include "codec.h"

// Messages of the sword contest, in which players fight for a place in a ranking.
namespace CProto {

// Defined by the protocol, but not used in any message.
struct stFightUserGeneralInfo {
    using Length = uint8_t;
    uint32_t value = 0;
    uint16_t value2 = 0;
    uint32_t value3 = 0;

    void fields(auto& c) { c(value, value2, value3); }
};

struct stFightUserInfo {
    int16_t rank = 0;
    uint64_t guid = 0;
    int32_t avatar = 0; // a general's id; negative: none
    proto_string<> name;
    int16_t level = 0;
    uint32_t combat_power = 0;

    void fields(auto& c) { c(rank, guid, avatar, name, level, combat_power); }
};

struct stTopUserInfo {
    using Length = uint8_t;
    int16_t rank = 0;
    uint64_t guid = 0;
    int32_t avatar = 0; // a general's id; -1: a woman's default picture; below -1: a man's default picture
    proto_string<> name;
    int16_t level = 0;
    uint32_t combat_power = 0;
    List<uint32_t> formation; // ids of generals or, from 10000 on, of battle NPCs

    void fields(auto& c) { c(rank, guid, avatar, name, level, combat_power, formation); }
};

struct ZQCMD_CSC_PINJIAN_OPENCS : Body<1000, ZQCMD_CSC_PINJIAN_OPENCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_PINJIAN_OPENSC : Body<1000, ZQCMD_CSC_PINJIAN_OPENSC> {
    int16_t rank = 0; // the player's present rank; 0: none
    int16_t last_rank = 0; // the player's rank when awards were last determined
    int32_t rank_award = 0; // the award for last_rank
    int8_t award_ready = 0;
    int8_t fights_used = 0;
    int8_t fights_allowed = 0;
    List<stFightUserInfo> rivals;

    void fields(auto& c) { c(rank, last_rank, rank_award, award_ready, fights_used, fights_allowed, rivals); }
};

struct ZQCMD_CSC_PINJIAN_FIGHTCS : Body<1001, ZQCMD_CSC_PINJIAN_FIGHTCS> {
    int16_t rank = 0;
    uint64_t rival_guid = 0;
    int16_t rival_rank = 0;

    void fields(auto& c) { c(rank, rival_guid, rival_rank); }
};

struct ZQCMD_CSC_PINJIAN_TOPLISTCS : Body<1002, ZQCMD_CSC_PINJIAN_TOPLISTCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_PINJIAN_TOPLISTSC : Body<1002, ZQCMD_CSC_PINJIAN_TOPLISTSC> {
    List<stTopUserInfo> players;
    int16_t rank = 0; // the player's own rank

    void fields(auto& c) { c(players, rank); }
};

struct ZQCMD_CSC_PINJIAN_AWARDCS : Body<1003, ZQCMD_CSC_PINJIAN_AWARDCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_PINJIAN_AWARDSC : Body<1003, ZQCMD_CSC_PINJIAN_AWARDSC> {
    int8_t result = 0;
    uint32_t value = 0;

    void fields(auto& c) { c(result, value); }
};

}
