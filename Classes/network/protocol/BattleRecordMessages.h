#pragma once
#include "SharedRecords.h"

// The record of a whole battle, which the server has computed and the client plays back. Each kind of event has its own
// list, and `nodes` gives the order of all events. Combatants stand at positions 0 to 14 (first side) and 15 to 29
// (second side). A list with one value for each side begins with the first side's. Health, rage and gauges are in
// percent.
namespace CProto {

// Whether flag `index` of a battle or a combatant is set. Flag 0 is the lowest bit of the last byte.
inline bool battleFlag(const List<uint8_t>& flags, int index)
{
    const int byte = flags.size() - 1 - index / 8;
    return index >= 0 && byte >= 0 && (flags[byte] >> index % 8 & 1);
}

// A combatant's state at the end of the battle.
struct ProtoBattleGeneralResult {
    uint16_t general = 0; // index into the battle's generals
    int8_t position = 0;
    int32_t health = 0;
    int32_t last_change = 0; // negative: the last change was damage

    void fields(auto& c) { c(general, position, health, last_change); }
};

struct ProtoBattleResultInfo {
    int8_t fight = 0; // number of the last wave, counted from 1
    int8_t turn = 0;
    List<ProtoBattleGeneralResult> generals;

    void fields(auto& c) { c(fight, turn, generals); }
};

// The players on one side.
struct ProtoBattleCampInfo {
    List<uint64_t> guids;

    void fields(auto& c) { c(guids); }
};

// A wave: the generals who enter the battle, and the formation map of each side.
struct ProtoBattleFightInfo {
    int8_t fight = 0; // number of the wave, counted from 1
    List<int32_t> maps;
    List<int8_t> elements;
    List<uint16_t, uint16_t> generals; // indexes into the battle's generals

    void fields(auto& c) { c(fight, maps, elements, generals); }
};

struct ProtoBattleGeneralInfo {
    uint32_t id = 0; // a general's id or, from 10000 on, an NPC's
    int32_t assist = 0; // id of the general who can be called to assist; -1: none
    int8_t position = 0;
    int32_t health = 0;

    void fields(auto& c) { c(id, assist, position, health); }
};

// A combatant's state after an action.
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
    int8_t operation = 0; // 2 and 3 remove the buffs and debuffs in `impacts`, other values add them
    List<int32_t> impacts;
    int8_t position = 0;
    ProtoBattleImpactObj state;

    void fields(auto& c) { c(operation, impacts, position, state); }
};

// An attack with a skill, and the buffs and debuffs that it changes.
struct ProtoBattleSkillInfo {
    int32_t skill = 0; // id of the skill; negative: there's no attack, and only buffs and debuffs change
    List<ProtoBattleAttacker> attackers;
    List<ProtoBattleDefender> defenders;
    List<ProtoBattleImpacter, uint16_t> impacters;
    List<int8_t> rage;
    List<int32_t> score;
    List<uint16_t, uint16_t> summoned; // the generals that this skill summons, as indexes into the battle's list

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

// The order in which the combatants act.
struct ProtoBattleAttackOrderInfo {
    List<int8_t> positions;

    void fields(auto& c) { c(positions); }
};

// One of the clashes that make up a joint attack. In a joint attack, both sides fight with all their combatants.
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

// One event of the playback. `kind` selects one of the battle's lists, and `index` selects an entry of that list.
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

// The pets on one side.
struct ProtoBattlePetObj {
    List<ProtoBattlePetObjStruct> pets;

    void fields(auto& c) { c(pets); }
};

struct ProtoBattlePetAct {
    int8_t round = 0;
    int8_t turn = 0;
    int8_t skill = 0; // index of the attack to which the pet's action belongs
    uint16_t camp = 0; // the side that the pet belongs to: 0 is the first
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
    // Read with battleFlag. Flag 0: the battle may be skipped. Flag 1: it's a sneak attack. Flag 3: it has a score.
    List<uint8_t> flags;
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
