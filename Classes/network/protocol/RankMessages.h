#pragma once
#include "codec.h"

// Messages about rankings of players.
namespace CProto {

enum class RankScope : uint16_t { friends, server };
enum class RankKind : uint16_t { combat, pve, tower, god };

struct RankInfo {
    int64_t rank_value = 0; // players with a higher value have a better place
    List<char> name;
    int16_t avatar = 0; // a general's id; -1: the default picture of a woman; below -1: the default picture of a man
    int16_t level = 0;
    uint64_t guid = 0;
    uint8_t is_friend = 0;
    uint8_t vip_level = 0;
    List<int32_t> values; // the first one is shown beside the player's name, the others aren't used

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
    uint32_t limit = 0; // how many entries the client should keep
    List<RankInfo, uint16_t> entries;
    RankInfo own;
    int32_t own_place = 0; // counted from 1; negative: not ranked

    void fields(auto& c) { c(first, scope, kind, limit, entries, own, own_place); }
};

// Updates the ranking of friends after the player has fought on a stage.
struct ZQCMD_SC_UPDATERANK_AFTER_PVESC : Body<157, ZQCMD_SC_UPDATERANK_AFTER_PVESC> {
    RankInfo own;
    List<RankInfo, uint16_t> entries; // empty: only the player's own place has changed

    void fields(auto& c) { c(own, entries); }
};

}
