#pragma once

#include "network/protocol/BattleRecordMessages.h"
#include "network/protocol/BattleResultMessages.h"
#include "standin/sides.h"

#include <map>

namespace standin {

class Client;

constexpr int kTurnsOfEffects = 2; // what raises, lowers, heals slowly or burns lasts so long

// How a fight is fought and shown.
struct Terms {
    enum Verdict { Fair, Win, Lose }; // for the viewer

    // In percent.
    struct Odds {
        int skill = 40, critical = 12, dodge = 10, parry = 10, riposte = 8, combo = 8, learnt = 20;
    };
    // Somebody's deed, whatever the dice would say.
    struct Move {
        int position; // the second side's are 15 more than their places
        int skill; // or a plain blow, or a god's
        unsigned marks = 0; // of Chronicle: what comes of it
    };

    CProto::eBattleType type = CProto::eBattleType::stage;
    int stage = 101; // gives background and music
    uint32_t seed = 1;
    Verdict verdict = Fair; // the orders "win" and "lose" come before it
    bool viewerIsSecond = false; // the client takes it so only with one wave, and never on a stage

    int turns = 8; // of a wave
    Verdict whenTimeIsUp = Fair; // fair: a joint attack of both sides decides
    bool sneak = false; // the first side has the first turn to itself
    int rage = 0; // at the start
    Odds odds = {};
    std::vector<Move> script = {}; // instead of the first turn

    bool skippable = true, scored = true;
};

struct Battle {
    CProto::ZQCMD_SC_BATTLESC record;
    CProto::ZQCMD_SC_BATTLE_RESULTSC result; // stars, score and damage; rewards are for the mode to add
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
