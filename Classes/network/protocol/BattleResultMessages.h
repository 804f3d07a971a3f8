#pragma once
#include "SharedRecords.h"

// Messages with the result and the rewards of a battle.
namespace CProto {

// The result of a fight, or of a date with a general.
struct BattleOutcome {
    eBattleType type = eBattleType::stage;
    int8_t result = 0; // 1 to 3: won, with that number of stars; other values: lost
    uint32_t total_score = 0;
    List<ScoreRankItem> score_ranks;
    uint32_t reward_exp = 0;
    LevelUpRelated player_level;
    uint32_t reward_money = 0;
    uint8_t extra = 0;
    int16_t general_exp_add = 0;
    Array<BattleReslutGeneral, 5> generals;
    List<DropItem> drops;

    void fields(auto& c)
    {
        c(type, result, total_score, score_ranks, reward_exp, player_level, reward_money, extra);
        c(general_exp_add, generals, drops);
    }
};

struct ZQCMD_SC_BATTLE_RESULTSC : Body<402, ZQCMD_SC_BATTLE_RESULTSC>, BattleOutcome {
    static constexpr bool resetFirst = true;
    uint32_t reputation = 0;
    uint32_t stage = 0;
    uint32_t total_damage = 0;

    void fields(auto& c)
    {
        BattleOutcome::fields(c);
        c(reputation, stage, total_damage);
    }
};

}
