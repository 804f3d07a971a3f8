/*
 * Builds a complete battle record from a fixed script, in the same message type that the network
 * protocol defines. The script is one flat table of steps, and a list of combatants goes with it.
 * `record` cuts the table into waves and turns and converts each step into a skill entry. A step's
 * position in the table is also its number for `storyBefore`, so both functions must keep reading
 * the same table in the same order.
 */
#include "Battle/FirstBattle.h"

#include "network/protocol/BattleRecordMessages.h"

#include <vector>

using namespace CProto;

namespace {

// `health` is what the bar shows after the hit, in percent.
struct ScriptedHit {
    // The two numbers are written by hand and nothing here derives one from the other. Damage is
    // negative and healing positive: { 19, 50, -5043 } takes 5043 from slot 19 and leaves its bar
    // at 50 percent.
    int8_t slot;
    int health = 0;
    int change = 0;
};

// An effect on one slot in addition to the hits. { 11, { 1, 10, -3840 }, 1 } is impact 11 with
// operation 1, which takes 3840 from slot 1 and leaves 10 percent. With only a slot, as in { 5, {
// 3 } }, health and change are 0.
struct ScriptedImpact {
    int id;
    ScriptedHit on;
    int8_t operation = 0;
};

struct ScriptedStep {
    int storyBefore;
    int skill; // -1: the step has only impacts, and no attacker
    ScriptedHit attacker;
    // A slot may occur more than once, for several hits in one step: slot 3 goes to 70 and then to
    // 40 percent in the first wave.
    std::vector<ScriptedHit> defenders;
    std::vector<ScriptedImpact> impacts = {};
};

// clang-format off
constexpr struct { uint32_t id; int8_t slot; } kFirstBattleCast[] = {
    { 125, 1 },    { 85, 3 },     { 95, 7 },     { 121, 10 },   { 103, 14 },   // the player's side
    { 10001, 15 }, { 10002, 19 }, { 10003, 26 }, { 10004, 28 }, { 10005, 17 }, // the second wave
    { 10006, 15 }, { 10007, 19 }, { 10008, 21 }, { 10009, 23 }, { 10010, 27 }, // the first wave
};

// Inserting or removing a row shifts the numbers of all later steps, and the counts passed to
// `turn` in `record` must change with it.
const std::vector<ScriptedStep>& firstBattleSteps()
{
    // Built at the first call and then kept, so the returned reference stays valid.
    static const std::vector<ScriptedStep> steps {
        // The first wave
        { 3,  901, { 1, 100 },  { { 15, 0, -10450 } } },
        { 0,  901, { 14, 100 }, { { 19, 50, -5043 } } },
        { 0,  901, { 10, 100 }, { { 19, 5, -4893 } } },
        { 0,  907, { 19, 5 },   { { 3, 50, -6950 } } },
        { 0,  34,  { 3, 50 },   { { 3, 50 } }, { { 5, { 3 } } } },
        { 0,  909, { 23, 100 }, { { 3, 70, -1820 }, { 3, 40, -1820 } } },
        { 0,  909, { 21, 100 }, { { 1, 85, -3910 }, { 1, 70, -3910 } } },
        { 0,  910, { 27, 100 }, { { 1, 40, -4003 } } },
        { 0,  901, { 7, 100 },  { { 19, 0, -5128 } } },
        // The first wave's second turn
        { 4,  65,  { 1, 40 },   { { 21, 0, -12408 }, { 23, 0, -10312 }, { 27, 0, -11706 } } },
        // The second wave
        { 6,  16,  { 17, 100 }, { { 1, 100 } }, { { 0, { 1 } } } },
        { 10, 86,  { 10, 100 }, { { 26, 20, -8910 }, { 28, 20, -7843 } } },
        { 0,  108, { 3, 100 },  { { 1, 100 }, { 3, 100 }, { 7, 100 }, { 10, 100 }, { 14, 100 } },
                                { { 40, { 1 } }, { 40, { 3 } }, { 40, { 7 } }, { 40, { 10 } }, { 40, { 14 } } } },
        { 0,  51,  { 26, 20 },  { { 1, 50, -6032 } }, { { 97, { 1 } } } },
        { 0,  20,  { 28, 90 },  { { 15, 100, 6100 }, { 17, 100, 6100 }, { 19, 100, 6100 }, { 26, 100, 6100 },
                                  { 28, 100, 6100 } } },
        { 0,  125, { 7, 100 },  { { 15, 60, -8720 }, { 17, 80, -8920 }, { 19, 60, -8842 }, { 26, 50, -7930 },
                                  { 28, 50, -7834 } } },
        { 9,  731, { 14, 100 }, { { 17, 80, -1843 } } },
        { 7,  67,  { 15, 60 },  { { 15, 60 }, { 17, 80 }, { 19, 60 }, { 26, 50 }, { 28, 50 } },
                                { { 22, { 15 } }, { 22, { 17 } }, { 22, { 19 } }, { 22, { 26 } }, { 22, { 28 } } } },
        { 0,  129, { 19, 60 },  { { 17, 80 } }, { { 47, { 17 } } } },
        { 0,  -1,  {},          {}, { { 11, { 1, 10, -3840 }, 1 } } },
        // The second wave's second turn
        { 0,  730, { 14, 100 }, { { 15, 20, -8803 }, { 17, 60, -8720 }, { 19, 20, -8542 }, { 26, 0, -8930 },
                                  { 28, 0, -9020 } } },
        { 0,  721, { 10, 100 }, { { 15, 0, -11320 } } },
        { 0,  28,  { 3, 100 },  { { 19, 0, -10240 } }, { { 52, { 19 } } } },
        { 0,  901, { 7, 100 },  { { 17, 60, -1 } } },
        { 0,  993, { 17, 60 },  { { 1, 0, -20430 }, { 3, 0, -21250 }, { 7, 5, -19870 }, { 10, 0, -22430 },
                                  { 14, 0, -20352 } } },
        // The second wave's third turn
        { 8,  130, { 7, 5 },    { { 17, 20, -13897 } } },
    };
    return steps;
}
// clang-format on

ProtoBattleSkillInfo recordOf(const ScriptedStep& scripted)
{
    // Attackers and defenders have the same form in the record and differ here only in their
    // flags: 2 for an attacker, 0 for a defender.
    auto target = [](const ScriptedHit& hit, uint8_t flags) {
        return ProtoBattleTarget { hit.slot, { hit.health, hit.change, { flags }, 0 } };
    };
    ProtoBattleSkillInfo step;
    step.skill = scripted.skill;
    step.rage = { 0, 0 };
    step.score = { 100, 100 };
    // In a step without an attacker, the table's empty braces would otherwise be taken for slot 0.
    if (scripted.skill >= 0)
        step.attackers = { target(scripted.attacker, 2) };
    for (auto& hit : scripted.defenders)
        step.defenders.push_back(target(hit, 0));
    for (auto& [id, on, operation] : scripted.impacts)
        step.impacters.push_back({ operation, { id }, on.slot, { on.health, on.change, {}, 0 } });
    return step;
}

}

ZQCMD_SC_BATTLESC FirstBattle::record()
{
    ZQCMD_SC_BATTLESC battle;
    battle.type = eBattleType::firstFight;
    auto& field = battle.field;
    field.stage = 89;
    field.total_fights = 2;
    field.total_turns = 8;
    field.flags = { 0 };
    field.result.generals = { { 2, 7, 10, -989898 } };
    for (uint32_t pet : { 2u, 3u })
        field.pets.sides.push_back({ { { pet, 0, 0 } } });
    // The order matters, because the waves below refer to combatants by their position in this
    // list.
    for (auto [id, slot] : kFirstBattleCast)
        field.generals.push_back({ id, -1, slot, 100 });

    using Node = ProtoBattleFightNode;
    // Appends an entry to its list, and to `nodes` a reference to it. The node must be added
    // first, while the list's size is still the index of the new entry: the first skill gets 0,
    // the tenth gets 9. The order of the nodes is thus the order of the whole battle.
    auto add = [&](Node::Kind kind, auto& list, auto entry) {
        field.nodes.push_back({ kind, uint16_t(list.size()) });
        list.push_back(std::move(entry));
    };
    auto wave = [&](int8_t number, int enemyMap, const List<uint16_t, uint16_t>& cast) {
        add(Node::fight, field.fights, ProtoBattleFightInfo { number, { 8, enemyMap }, { -1, -1 }, cast });
        add(Node::round, field.rounds, ProtoBattleRoundInfo { 1 });
    };
    auto turn = [&](int8_t number, int steps) {
        add(Node::turn, field.turns, ProtoBattleTurnInfo { number, {} });
        // The number of skills added so far is the number of the next step, so the count runs on
        // across turns and waves: the second wave begins with step 10.
        while (steps-- > 0)
            add(Node::skill, field.skills, recordOf(firstBattleSteps()[size_t(field.skills.size())]));
    };
    // Positions in the cast: 0 to 4 are the player's side, 10 to 14 this wave's enemies. Slots
    // wouldn't be unique, since 15 and 19 are taken in both waves.
    wave(1, 5, { 0, 1, 2, 3, 4, 10, 11, 12, 13, 14 });
    // The step counts of all turns must add up to the table's length, 9 + 1 + 10 + 5 + 1 = 26. A
    // larger sum would read past its end, and a smaller one would leave out the last steps.
    turn(1, 9);
    turn(2, 1);
    wave(2, 6, { 0, 1, 2, 3, 4, 5, 6, 7, 8, 9 });
    turn(1, 10);
    turn(2, 5);
    turn(3, 1);
    return battle;
}

int FirstBattle::storyBefore(int step)
{
    auto& steps = firstBattleSteps();
    // A negative step becomes a huge number in the conversion, so it gives 0, as a step after the
    // end does.
    return size_t(step) < steps.size() ? steps[size_t(step)].storyBefore : 0;
}
