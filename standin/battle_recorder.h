#pragma once

#include "network/protocol/BattleRecordMessages.h"

#include <map>
#include <span>
#include <vector>

namespace standin {

// Writes a battle record step by step, and takes care of its lists, indexes and flags. It knows no rules of fighting,
// so a test can record any battle:
//
//     BattleRecorder told;
//     told.wave({ { 125, 2 }, { 10101, 17 } });
//     told.turn();
//     told.step({ .skill = 901, .attackers = { { 2, 100 } }, .defenders = { { 17, 0, -420 } } });
//     client.push(told.record());
class BattleRecorder {
public:
    static constexpr int kPlaces = 15; // positions on each side; those of the second side begin at this number

    // What happens to a fighter in a step, or how the fighter acts. The protocol has different numbers for these marks,
    // which battle_recorder.cpp lists.
    enum Mark : unsigned {
        Sweeps = 1, // the attacker strikes each defender separately
        Assisted = 2, // the attacker's assist casts the skill
        Critical = 4,
        Dodges = 8,
        Parries = 16, // only skills can be parried, not plain blows
        StrikesBack = 32,
        Revives = 64, // the fighter falls, and rises again with the health that the outcome contains
        Bursts = 128, // the fighter explodes when it falls
        ByPet = 256, // a pet causes the revival or the explosion
    };
    // What a step does with a lasting effect: begins it (PutOn), ends it (TakeOff), or applies its damage or healing
    // (Work). The client shows the operations with AtOnce before the step's attack, and the others after the attack.
    enum Operation : int8_t { PutOnAtOnce, PutOn, TakeOffAtOnce, TakeOff, Work = 5 };

    struct Entrant {
        int id, position;
        int health = 100;
        int assist = -1;
    };
    struct Outcome {
        int position, health; // `health` in percent
        int change = 0;
        unsigned marks = 0;
        int rescue = 0;
    };
    struct Impact {
        Operation operation;
        int id; // the impact's id in the skill table; negative: only the outcome is recorded, without an impact
        Outcome outcome;
    };
    struct Step {
        int skill = -1; // negative: the step has only impacts
        std::vector<Outcome> attackers = {}, defenders = {};
        std::vector<Impact> impacts = {};
        std::vector<Entrant> joining = {}; // fighters who enter the field in this step; not allowed with a god's attack
        int petOfSide = -1; // the side whose pet acts; -1: none
    };
    struct Clash {
        std::vector<int> attackers, knockedOut;
        std::array<int, 2> bars;
    };

    // Begins a wave. `entrants` are the fighters of both sides. Those who survived the last wave enter with the health
    // that they have left.
    void wave(const std::vector<Entrant>& entrants, std::array<int, 2> maps = { 0, 20 },
        std::array<int, 2> elements = { -1, -1 });
    void turn(const std::map<int, int>& rescueByPosition = {});
    void speedOrder(const std::vector<int>& positions);
    void step(const Step& step);
    void jointAttack(const std::vector<Clash>& clashes);
    void pets(std::array<int, 2> ids); // the pet of each side; 0: none

    // Returns the record, with the final state of all fighters after the steps so far. The caller must still set type,
    // stage, camps and flags.
    CProto::ZQCMD_SC_BATTLESC& record();

    std::array<int, 2> rage {}, score {}; // both sides' rage and score, written into each following step

private:
    uint16_t enter(const Entrant& entrant);
    CProto::ProtoBattleState state(const Outcome& outcome, std::span<const std::pair<Mark, int>> flags);

    CProto::ZQCMD_SC_BATTLESC m_record;
    std::map<int, CProto::ProtoBattleGeneralResult> m_standing; // the fighters on the field, by position
    int m_turn = 0;
};

// Returns the health at the end of the battle, by position.
std::map<int, int> finalHealth(const CProto::ZQCMD_SC_BATTLESC& record);

}
