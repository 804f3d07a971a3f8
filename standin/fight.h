#pragma once

#include "network/protocol/BattleRecordMessages.h"
#include "network/protocol/BattleResultMessages.h"
#include "standin/fighters.h"

#include <map>

namespace standin {

class Client;

constexpr int kTurnsOfEffects = 2; // how long effects last: raised or lowered attributes, slow healing, burning

// How a fight is fought and shown.
struct Terms {
    enum Verdict { Fair, Win, Lose }; // how the fight ends for the viewer

    // In percent.
    struct Odds {
        int skill = 40, critical = 12, dodge = 10, parry = 10, riposte = 8, combo = 8, learnt = 20;
    };
    // A fighter's action that is set in advance instead of rolled.
    struct Move {
        int position; // the fighter's place, plus 15 on the second side
        int skill; // also a plain blow's or a god's id
        unsigned marks = 0; // how the move turns out, as BattleRecorder's marks
    };

    CProto::eBattleType type = CProto::eBattleType::stage;
    int stage = 101; // gives background and music
    uint32_t seed = 1;
    Verdict verdict = Fair; // the orders "win" and "lose" override it
    bool viewerIsSecond = false; // the client supports this only with a single wave, and never on a stage

    int turns = 8; // per wave
    Verdict whenTimeIsUp = Fair; // Fair: a joint attack of both sides decides
    bool sneak = false; // the first side has the first turn to itself
    int rage = 0; // at the start
    Odds odds = {};
    std::vector<Move> script = {}; // replaces the first turn

    bool skippable = true, scored = true;
};

struct Battle {
    CProto::ZQCMD_SC_BATTLESC record;
    CProto::ZQCMD_SC_BATTLE_RESULTSC result; // stars, score and damage; the game mode adds the rewards
    std::map<int, int> health; // at the end, in percent, by the slot in which the viewer sees each fighter

    bool won() const { return result.result > 0; }
    void tell(Client& client); // pushes the record, then the result
};

// The same sides and terms give the same battle. The stronger side mostly wins.
//
//     auto battle = fight(world, sideOf(player), sideOfStage(world, 204), { .stage = 204, .seed = seed });
//     if (battle.won())
//         battle.result.reward_money = silver;
//     battle.tell(client);
Battle fight(World& world, Side first, Side second, Terms terms = {});

}
