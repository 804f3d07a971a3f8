#pragma once
#include "codec.h"

// Messages of the league's trial, in which all members fight a boss. The members first have to wear down the boss's
// guards.
namespace CProto {

enum class eIspireType : uint16_t { normal, super };

struct TrialBossInfo {
    uint32_t anger_limit = 0;
    uint32_t anger = 0; // below anger_limit, players fight the guards; from then on, the boss
    uint32_t life_limit = 0;
    int32_t life = 0; // below 1: the trial is over
    uint32_t fight_limit = 0; // how many times each player can fight the boss
    uint32_t reward_id = 0;

    void fields(auto& c) { c(anger_limit, anger, life_limit, life, fight_limit, reward_id); }
};

struct TrialGuardInfo {
    int32_t mark = 0; // negative: there's no guard in this place
    uint32_t npc_id = 0;
    uint32_t effect_id = 0;
    uint32_t damage = 0; // damage that the guard has taken
    uint32_t life_limit = 0;

    void fields(auto& c) { c(mark, npc_id, effect_id, damage, life_limit); }
};

struct TrialUserInfo {
    uint32_t guard_fights = 0;
    uint32_t boss_fights = 0;
    uint32_t inspire_skill = 0;
    uint32_t inspire_wait = 0; // seconds until the player can be inspired again
    uint32_t recovery_wait = 0; // seconds until the player may fight the boss again
    uint32_t reward_taken = 0;
    uint32_t reward_percent = 0; // the player's share of the reward

    void fields(auto& c)
    {
        c(guard_fights, boss_fights, inspire_skill, inspire_wait, recovery_wait, reward_taken, reward_percent);
    }
};

struct TrialRank {
    uint64_t guid = 0;
    proto_string<> name;
    int32_t damage = 0; // damage that the player has done; negative: not shown

    void fields(auto& c) { c(guid, name, damage); }
};

// An entry of the live log: a player's hit on the boss.
struct TrialLiveItem {
    uint64_t guid = 0;
    proto_string<> name;
    uint32_t value = 0;
    int32_t life_after = 0; // the boss's life after the hit

    void fields(auto& c) { c(guid, name, value, life_after); }
};

struct TrialReply {
    uint32_t result = 0; // 0: done

    void fields(auto& c) { c(result); }
};

struct ZQCMD_CSC_LEAGUE_TRIAL_INFOCS : Body<839, ZQCMD_CSC_LEAGUE_TRIAL_INFOCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_LEAGUE_TRIAL_INFOSC : Body<839, ZQCMD_CSC_LEAGUE_TRIAL_INFOSC> {
    uint32_t result = 0; // 0: there is a trial
    proto_string<> text;
    int32_t trial_time = 0; // positive: seconds until the trial ends; negative: seconds until it starts
    proto_string<> notice;
    TrialBossInfo boss;
    List<TrialGuardInfo> guards;
    uint32_t guard_fight_limit = 0; // how many times each player can fight the guards
    uint32_t level = 0;
    TrialUserInfo player;

    void fields(auto& c) { c(result, text, trial_time, notice, boss, guards, guard_fight_limit, level, player); }
};

struct ZQCMD_CSC_LEAGUE_TRIAL_LIVE_INFOCS : Body<840, ZQCMD_CSC_LEAGUE_TRIAL_LIVE_INFOCS> {
    uint32_t sequence = 0; // copied from the last reply, to get only newer hits; 0: from the start

    void fields(auto& c) { c(sequence); }
};

struct ZQCMD_CSC_LEAGUE_TRIAL_LIVE_INFOSC : Body<840, ZQCMD_CSC_LEAGUE_TRIAL_LIVE_INFOSC> {
    uint32_t sequence = 0;
    List<TrialLiveItem> hits;
    List<TrialRank> ranking;
    uint32_t own_rank = 0; // 0: not ranked
    uint32_t own_damage = 0;

    void fields(auto& c) { c(sequence, hits, ranking, own_rank, own_damage); }
};

struct ZQCMD_CSC_LEAGUE_TRIAL_BATTALCS : Body<841, ZQCMD_CSC_LEAGUE_TRIAL_BATTALCS> {
    int32_t target = 0; // index of the guard to fight; -1: the boss

    void fields(auto& c) { c(target); }
};

// Inspires the player, who is then stronger against the boss for a while.
struct ZQCMD_CSC_LEAGUE_TRIAL_ISPIRECS : Body<842, ZQCMD_CSC_LEAGUE_TRIAL_ISPIRECS> {
    eIspireType type = eIspireType::normal;

    void fields(auto& c) { c(type); }
};

struct ZQCMD_CSC_LEAGUE_TRIAL_ISPIRESC : Body<842, ZQCMD_CSC_LEAGUE_TRIAL_ISPIRESC> {
    eIspireType type = eIspireType::normal;
    uint32_t result = 0; // 0: the player is inspired
    proto_string<> tip;
    uint32_t inspire_skill = 0;
    uint32_t inspire_wait = 0; // valid even if the request failed

    void fields(auto& c) { c(type, result, tip, inspire_skill, inspire_wait); }
};

struct ZQCMD_CSC_LEAGUE_TRIAL_NOTICECS : Body<843, ZQCMD_CSC_LEAGUE_TRIAL_NOTICECS> {
    proto_string<> notice;

    void fields(auto& c) { c(notice); }
};

struct ZQCMD_CSC_LEAGUE_TRIAL_NOTICESC : Body<843, ZQCMD_CSC_LEAGUE_TRIAL_NOTICESC>, TrialReply { };

// Lets the player fight the boss again at once, without the usual wait between two fights.
struct ZQCMD_CSC_LEAGUE_TRIAL_REST_CLEARCS : Body<844, ZQCMD_CSC_LEAGUE_TRIAL_REST_CLEARCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_LEAGUE_TRIAL_REST_CLEARSC : Body<844, ZQCMD_CSC_LEAGUE_TRIAL_REST_CLEARSC>, TrialReply { };

struct ZQCMD_CSC_LEAGUE_TRIAL_GET_REWARDCS : Body<845, ZQCMD_CSC_LEAGUE_TRIAL_GET_REWARDCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_LEAGUE_TRIAL_GET_REWARDSC : Body<845, ZQCMD_CSC_LEAGUE_TRIAL_GET_REWARDSC>, TrialReply { };

}
