#pragma once
#include "SharedRecords.h"

// A whole battle as the server computed it, for playback. Everything that happens lies in flat lists; the fight nodes
// tell the order. Combatants stand at positions 0 to 14 (first side) and 15 to 29 (second side). Pairs of values are
// for the first and the second side. Health, rage and gauges are in percent.
namespace CProto {

// Flag number `index` of a battle's or combatant's flags: flag 0 is the lowest bit of the last byte.
inline bool battleFlag(const List<uint8_t>& flags, int index)
{
    const int byte = flags.size() - 1 - index / 8;
    return index >= 0 && byte >= 0 && (flags[byte] >> index % 8 & 1);
}

// How a combatant ended.
struct ProtoBattleGeneralResult {
    uint16_t general = 0; // index into the battle's generals
    int8_t position = 0;
    int32_t health = 0;
    int32_t last_change = 0; // negative: the last change was damage

    void fields(auto& c) { c(general, position, health, last_change); }
};

struct ProtoBattleResultInfo {
    int8_t fight = 0; // the last wave, from 1
    int8_t turn = 0;
    List<ProtoBattleGeneralResult> generals;

    void fields(auto& c) { c(fight, turn, generals); }
};

// One side's players.
struct ProtoBattleCampInfo {
    List<uint64_t> guids;

    void fields(auto& c) { c(guids); }
};

// A wave: the generals who enter, and their formation maps.
struct ProtoBattleFightInfo {
    int8_t fight = 0; // number of the wave, from 1
    List<int32_t> maps;
    List<int8_t> elements;
    List<uint16_t, uint16_t> generals; // indexes into the battle's generals

    void fields(auto& c) { c(fight, maps, elements, generals); }
};

struct ProtoBattleGeneralInfo {
    uint32_t id = 0; // from 10000 on a battle NPC
    int32_t assist = 0; // -1: an ordinary combatant
    int8_t position = 0;
    int32_t health = 0;

    void fields(auto& c) { c(id, assist, position, health); }
};

// A combatant after a step.
struct ProtoBattleState {
    int32_t health = 0;
    int32_t hp_change = 0;
    List<uint8_t> flags; // see battleFlag
    int8_t rescue = 0;

    void fields(auto& c) { c(health, hp_change, flags, rescue); }
};

using ProtoBattleAttackerObj = ProtoBattleState;
using ProtoBattleDefenderObj = ProtoBattleState;
using ProtoBattleImpactObj = ProtoBattleState;

struct ProtoBattleTarget {
    int8_t position = 0;
    ProtoBattleState state;

    void fields(auto& c) { c(position, state); }
};

using ProtoBattleAttacker = ProtoBattleTarget;
using ProtoBattleDefender = ProtoBattleTarget;

// Buffs and debuffs that a combatant gets or loses.
struct ProtoBattleImpacter {
    int8_t operation = 0; // 2 and 3 take them off, the others put them on
    List<int32_t> impacts;
    int8_t position = 0;
    ProtoBattleImpactObj state;

    void fields(auto& c) { c(operation, impacts, position, state); }
};

// An attack. Without a skill it has only impacts.
struct ProtoBattleSkillInfo {
    int32_t skill = 0; // negative: none
    List<ProtoBattleAttacker> attackers;
    List<ProtoBattleDefender> defenders;
    List<ProtoBattleImpacter, uint16_t> impacters;
    List<int8_t> rage;
    List<int32_t> score;
    List<uint16_t, uint16_t> summoned; // indexes into the battle's generals

    void fields(auto& c) { c(skill, attackers, defenders, impacters, rage, score, summoned); }
};

struct ProtoBattleRoundInfo {
    int8_t round = 0;

    void fields(auto& c) { c(round); }
};

struct ProtoBattleTurnObj {
    int8_t position = 0;
    int8_t rescue = 0;

    void fields(auto& c) { c(position, rescue); }
};

struct ProtoBattleTurnInfo {
    int8_t turn = 0;
    List<ProtoBattleTurnObj> gauges;

    void fields(auto& c) { c(turn, gauges); }
};

// Who acts when.
struct ProtoBattleAttackOrderInfo {
    List<int8_t> positions;

    void fields(auto& c) { c(positions); }
};

// One clash of a joint attack.
struct ProtoBattleJointAttackData {
    List<int8_t> attackers;
    List<int8_t> knocked_out;
    List<int8_t> bars;
    List<int32_t> values;

    void fields(auto& c) { c(attackers, knocked_out, bars, values); }
};

struct ProtoBattleJointAttackInfo {
    List<ProtoBattleJointAttackData, uint16_t> steps;

    void fields(auto& c) { c(steps); }
};

// What happens next: an entry in one of the battle's lists. The kind tells which list.
struct ProtoBattleFightNode {
    enum Kind : uint8_t { fight, skill, round, turn, attackOrder, jointAttack };

    Kind kind = fight;
    uint16_t index = 0;

    void fields(auto& c) { c(kind, index); }
};

struct ProtoBattlePetObjStruct {
    uint32_t pet = 0;
    uint32_t value = 0;
    uint32_t value2 = 0;

    void fields(auto& c) { c(pet, value, value2); }
};

// One side's pets.
struct ProtoBattlePetObj {
    List<ProtoBattlePetObjStruct> pets;

    void fields(auto& c) { c(pets); }
};

struct ProtoBattlePetAct {
    int8_t round = 0;
    int8_t turn = 0;
    int8_t skill = 0; // the attack that the pet's action belongs to, an index into the battle's skills
    uint16_t camp = 0; // 0: the first side's pet
    uint32_t pet = 0;
    uint32_t action = 0;

    void fields(auto& c) { c(round, turn, skill, camp, pet, action); }
};

struct ProtoBattlePet {
    List<ProtoBattlePetObj> sides;
    List<ProtoBattlePetAct, uint16_t> actions;

    void fields(auto& c) { c(sides, actions); }
};

struct ProtoBattleField {
    uint32_t stage = 0;
    ProtoBattleResultInfo result;
    List<ProtoBattleCampInfo> camps;
    List<uint8_t> flags; // see battleFlag; flags: 0 may be skipped, 1 is a sneak attack, 3 has a score
    int8_t total_fights = 0;
    int8_t total_turns = 0;
    List<ProtoBattleFightInfo, uint16_t> fights;
    List<ProtoBattleGeneralInfo, uint16_t> generals;
    List<ProtoBattleSkillInfo, uint16_t> skills;
    List<ProtoBattleRoundInfo, uint16_t> rounds;
    List<ProtoBattleTurnInfo, uint16_t> turns;
    List<ProtoBattleAttackOrderInfo, uint16_t> attack_orders;
    List<ProtoBattleJointAttackInfo, uint16_t> joint_attacks;
    List<ProtoBattleFightNode, uint16_t> nodes;
    ProtoBattlePet pets;

    void fields(auto& c)
    {
        c(stage, result, camps, flags, total_fights, total_turns);
        c(fights, generals, skills, rounds, turns, attack_orders, joint_attacks, nodes, pets);
    }
};

struct ZQCMD_SC_BATTLESC : Body<401, ZQCMD_SC_BATTLESC> {
    eBattleType type = eBattleType::stage;
    ProtoBattleField field;

    void fields(auto& c) { c(type, field); }
};

}
