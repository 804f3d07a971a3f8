#pragma once

#include "network/protocol/BattleRecordMessages.h"

#include <map>
#include <span>
#include <vector>

namespace standin {

// Writes a battle record in the order in which things happen, and takes care of its lists, indexes and flags. It knows
// no rules of fighting, so a test can record anything:
//
//     BattleRecorder told;
//     told.wave({ { 125, 2 }, { 10101, 17 } });
//     told.turn();
//     told.step({ .skill = 901, .attackers = { { 2, 100 } }, .defenders = { { 17, 0, -420 } } });
//     client.push(told.record());
class BattleRecorder {
public:
    static constexpr int kPlaces = 15; // per side; the second side's positions begin here

    // What is shown of a fighter besides its numbers. In the message, each role has its own numbers for these flags.
    enum Mark : unsigned {
        Sweeps = 1, // an attacker's blow lands once for each defender
        Assisted = 2, // an attacker's assist casts the skill
        Critical = 4,
        Dodges = 8,
        Parries = 16, // only skills can be parried
        StrikesBack = 32,
        Revives = 64, // falls, and rises with the outcome's health
        Bursts = 128, // explodes as it falls
        ByPet = 256, // a pet causes the revival or the burst
    };
    enum Operation : int8_t { PutOnAtOnce, PutOn, TakeOffAtOnce, TakeOff, Work = 5 }; // AtOnce: before the attack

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
        int id; // negative: no impact, only the outcome
        Outcome outcome;
    };
    struct Step {
        int skill = -1; // negative: only impacts
        std::vector<Outcome> attackers = {}, defenders = {};
        std::vector<Impact> impacts = {};
        std::vector<Entrant> joining = {}; // they enter without taking part; a god's attack can't have any
        int petOfSide = -1; // the side whose pet acts; -1: none
    };
    struct Clash {
        std::vector<int> attackers, knockedOut;
        std::array<int, 2> bars;
    };

    // `entrants` includes the first side's survivors, with the health that they have left.
    void wave(const std::vector<Entrant>& entrants, std::array<int, 2> maps = { 0, 20 },
        std::array<int, 2> elements = { -1, -1 });
    void turn(const std::map<int, int>& rescueByPosition = {});
    void speedOrder(const std::vector<int>& positions);
    void step(const Step& step);
    void jointAttack(const std::vector<Clash>& clashes);
    void pets(std::array<int, 2> ids); // 0: none

    // The record, with the ending that follows from the steps so far. The caller sets type, stage, camps and flags.
    CProto::ZQCMD_SC_BATTLESC& record();

    std::array<int, 2> rage {}, score {}; // written into each following step

private:
    uint16_t enter(const Entrant& entrant);
    CProto::ProtoBattleState state(const Outcome& outcome, std::span<const std::pair<Mark, int>> flags);

    CProto::ZQCMD_SC_BATTLESC m_record;
    std::map<int, CProto::ProtoBattleGeneralResult> m_standing; // by position
    int m_turn = 0;
};

// The health of each position when the battle is over.
std::map<int, int> finalHealth(const CProto::ZQCMD_SC_BATTLESC& record);

}
