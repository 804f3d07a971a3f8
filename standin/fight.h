#pragma once

#include "network/protocol/BattleRecordMessages.h"
#include "network/protocol/BattleResultMessages.h"
#include "standin/fighters.h"

#include <map>

namespace standin {

class Client;

// Effects such as burning, healing over time and changed attributes last this many turns.
constexpr int kTurnsOfEffects = 2;

// The conditions of a fight, and how the client shows it.
struct Terms {
    enum Verdict { Fair, Win, Lose }; // the result for the viewer; Fair: the fight decides

    // Chances in percent.
    struct Odds {
        int skill = 40, critical = 12, dodge = 10, parry = 10, riposte = 8, combo = 8, learnt = 20;
    };
    // An action that is set in advance instead of chosen at random.
    struct Move {
        int position; // the fighter's place, plus 15 on the second side
        int skill; // the id of a skill, a plain blow or a god
        unsigned marks = 0; // how the move turns out: BattleRecorder's marks
    };

    CProto::eBattleType type = CProto::eBattleType::stage;
    int stage = 101; // determines background and music
    uint32_t seed = 1;
    Verdict verdict = Fair; // overridden by the orders "win" and "lose", which tests give
    bool viewerIsSecond = false; // can be true only with a single wave, and never against a stage's enemies

    int turns = 8; // the fight against each wave lasts at most this many turns
    Verdict whenTimeIsUp = Fair; // the result when the turns run out; Fair: a joint attack of both sides decides
    bool sneak = false; // true: in the first turn, only the first side acts
    int rage = 0; // both sides' rage at the start
    Odds odds = {};
    std::vector<Move> script = {}; // the moves of the first turn, instead of random ones

    bool skippable = true, scored = true;
};

struct Battle {
    CProto::ZQCMD_SC_BATTLESC record;
    CProto::ZQCMD_SC_BATTLE_RESULTSC result; // stars, score and damage; the caller adds the rewards
    // The fighters' health at the end in percent, by the position in which the viewer sees them.
    std::map<int, int> health;

    bool won() const { return result.result > 0; }
    void tell(Client& client); // pushes the record, then the result
};

// Fights a battle. The stronger side mostly wins. The same arguments always give the same battle.
//
//     auto battle = fight(world, sideOf(player), sideOfStage(world, 204), { .stage = 204, .seed = seed });
//     if (battle.won())
//         battle.result.reward_money = silver;
//     battle.tell(client);
Battle fight(World& world, Side first, Side second, Terms terms = {});

}
