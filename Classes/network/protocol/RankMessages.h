#pragma once
#include "codec.h"

// Rankings of players.
namespace CProto {

enum class RankScope : uint16_t { friends, server };
enum class RankKind : uint16_t { combat, pve, tower, god };

struct RankInfo {
    int64_t rank_value = 0; // the higher, the better the place
    List<char> name;
    int16_t avatar = 0; // a general's id; -1 the female picture, below the male one
    int16_t level = 0;
    uint64_t guid = 0;
    uint8_t is_friend = 0;
    uint8_t vip_level = 0;
    List<int32_t> values; // the first is what the list shows

    void fields(auto& c) { c(rank_value, name, avatar, level, guid, is_friend, vip_level, values); }
};

struct ZQCMD_CSC_RANKLISTCS : Body<150, ZQCMD_CSC_RANKLISTCS> {
    RankScope scope = RankScope::friends;
    RankKind kind = RankKind::combat;

    void fields(auto& c) { c(scope, kind); }
};

struct ZQCMD_CSC_RANKLISTSC : Body<150, ZQCMD_CSC_RANKLISTSC> {
    uint16_t first = 0;
    RankScope scope = RankScope::friends;
    RankKind kind = RankKind::combat;
    uint32_t limit = 0; // entries worth keeping
    List<RankInfo, uint16_t> entries;
    RankInfo own;
    int32_t own_place = 0; // from 1, negative: none

    void fields(auto& c) { c(first, scope, kind, limit, entries, own, own_place); }
};

// The friends' ranking after a stage was fought.
struct ZQCMD_SC_UPDATERANK_AFTER_PVESC : Body<157, ZQCMD_SC_UPDATERANK_AFTER_PVESC> {
    RankInfo own;
    List<RankInfo, uint16_t> entries; // empty: only the player moved

    void fields(auto& c) { c(own, entries); }
};

}
