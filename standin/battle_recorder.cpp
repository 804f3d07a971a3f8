/*
 * Turns the events of a battle into one message. Events are appended to the list of their kind
 * through happen(), which also notes them in the order of play. Alongside, m_standing keeps the
 * latest state by position: enter() puts fighters there, state() updates them with each outcome,
 * and record() copies them into the result. So wave() has to come before the steps of its
 * fighters, and pets() before a step in which a pet acts.
 */
#include "standin/battle_recorder.h"

#include <algorithm>

using namespace CProto;

namespace standin {

namespace {

using enum BattleRecorder::Mark;
using Flag = std::pair<BattleRecorder::Mark, int>;

// For each mark, the number of its bit in the message
constexpr Flag kAttackerFlags[] = { { Sweeps, 0 }, { Assisted, 4 }, { Revives, 5 }, { Bursts, 6 }, { ByPet, 7 } };
// ByPet has two bits here: the client reads bit 5 in a god's attack, and bit 8 otherwise.
constexpr Flag kDefenderFlags[] = { { Critical, 0 }, { Dodges, 2 }, { Parries, 3 }, { StrikesBack, 4 }, { ByPet, 5 },
    { Revives, 6 }, { Bursts, 7 }, { ByPet, 8 } };
constexpr Flag kImpactFlags[] = { { Revives, 1 }, { Bursts, 2 }, { ByPet, 3 } };

// Numbers outside the range stop at its ends instead of wrapping round: 200 becomes 127, not -56.
int8_t clampedByte(int number)
{
    return int8_t(std::clamp(number, INT8_MIN, INT8_MAX));
}

List<int8_t> asBytes(const auto& numbers)
{
    List<int8_t> bytes;
    for (int number : numbers)
        bytes.push_back(clampedByte(number));
    return bytes;
}

// Adds the entry to `list`. Also notes it in `field.nodes`, which tells the client in which order to play the entries
// of all lists.
template <class Entry>
void happen(ProtoBattleField& field, ProtoBattleFightNode::Kind kind, List<Entry, uint16_t>& list, Entry entry)
{
    // The index must be noted before the entry is added, while the size of the list still equals
    // it: the first entry gets 0.
    field.nodes.push_back({ kind, uint16_t(list.size()) });
    list.push_back(std::move(entry));
}

}

void BattleRecorder::wave(const std::vector<Entrant>& entrants, std::array<int, 2> maps, std::array<int, 2> elements)
{
    auto& field = m_record.field;
    // Only the second side leaves, with its positions from 15 up. A fighter of the first side who
    // doesn't enter again keeps the last known state, and still appears in the result.
    m_standing.erase(m_standing.lower_bound(kPlaces), m_standing.end());
    m_turn = 0;
    ProtoBattleFightInfo wave { int8_t(field.fights.size() + 1), { maps[0], maps[1] }, asBytes(elements), {} };
    for (auto& entrant : entrants)
        wave.generals.push_back(enter(entrant));
    happen(field, ProtoBattleFightNode::fight, field.fights, std::move(wave));
    happen(field, ProtoBattleFightNode::round, field.rounds, { 1 });
}

void BattleRecorder::turn(const std::map<int, int>& rescueByPosition)
{
    // m_turn itself goes on counting beyond 127, where the number in the message stops.
    ProtoBattleTurnInfo turn { clampedByte(++m_turn), {} };
    for (auto [position, rescue] : rescueByPosition)
        turn.gauges.push_back({ int8_t(position), int8_t(rescue) });
    happen(m_record.field, ProtoBattleFightNode::turn, m_record.field.turns, std::move(turn));
}

void BattleRecorder::speedOrder(const std::vector<int>& positions)
{
    happen(m_record.field, ProtoBattleFightNode::attackOrder, m_record.field.attack_orders, { asBytes(positions) });
}

void BattleRecorder::step(const Step& step)
{
    auto& field = m_record.field;
    ProtoBattleSkillInfo told { step.skill, {}, {}, {}, asBytes(rage), { score[0], score[1] }, {} };
    // Joining fighters must enter first, because state() below updates only positions that it
    // finds in m_standing.
    for (auto& entrant : step.joining)
        told.summoned.push_back(enter(entrant));
    for (auto& attacker : step.attackers)
        told.attackers.push_back({ int8_t(attacker.position), state(attacker, kAttackerFlags) });
    for (auto& defender : step.defenders)
        told.defenders.push_back({ int8_t(defender.position), state(defender, kDefenderFlags) });
    // The last outcome for a position is the one that remains in m_standing. If a blow leaves a
    // defender at 40 and an impact then at 30, the result says 30.
    for (auto& [operation, id, outcome] : step.impacts)
        told.impacters.push_back({ operation, id < 0 ? List<int32_t> {} : List<int32_t> { id },
            int8_t(outcome.position), state(outcome, kImpactFlags) });

    // The message has only a signed byte for the number of the step in which a pet acts. Later actions of pets in a
    // long battle are left out.
    if (step.petOfSide >= 0 && field.skills.size() <= INT8_MAX) {
        // Needs an earlier call of pets() with a positive id for this side, as the list is empty
        // otherwise.
        auto pet = field.pets.sides[step.petOfSide].pets[0].pet;
        // This has to happen before the step is added, while the size of `skills` is still the
        // index of this step.
        field.pets.actions.push_back(
            { 1, clampedByte(m_turn), int8_t(field.skills.size()), uint16_t(step.petOfSide), pet, pet });
    }
    happen(field, ProtoBattleFightNode::skill, field.skills, std::move(told));
}

void BattleRecorder::jointAttack(const std::vector<Clash>& clashes)
{
    ProtoBattleJointAttackInfo joint;
    for (auto& [attackers, knockedOut, bars] : clashes) {
        joint.steps.push_back({ asBytes(attackers), asBytes(knockedOut), asBytes(bars), { bars[0], bars[1] } });
        // Called only to set the health in m_standing to 0; the returned state isn't needed.
        for (int position : knockedOut)
            state({ position, 0, -1 }, {});
    }
    happen(m_record.field, ProtoBattleFightNode::jointAttack, m_record.field.joint_attacks, std::move(joint));
}

void BattleRecorder::pets(std::array<int, 2> ids)
{
    auto& sides = m_record.field.pets.sides;
    // Starts from empty sides, so a second call replaces the pets instead of adding to them.
    sides = { {}, {} };
    for (int side : { 0, 1 })
        if (ids[side] > 0)
            sides[side].pets.push_back({ uint32_t(ids[side]) });
}

ZQCMD_SC_BATTLESC& BattleRecorder::record()
{
    auto& field = m_record.field;
    // The result is built anew from m_standing, so this can be called in the middle of a battle
    // and again later. The fighters come in ascending order of position, the first side before the
    // second.
    field.result = { int8_t(field.fights.size()), clampedByte(m_turn), {} };
    for (auto& [position, standing] : m_standing)
        field.result.generals.push_back(standing);
    field.total_fights = field.result.fight;
    field.total_turns = std::max(field.total_turns, field.result.turn);
    return m_record;
}

uint16_t BattleRecorder::enter(const Entrant& entrant)
{
    auto& generals = m_record.field.generals;
    auto index = uint16_t(generals.size());
    generals.push_back({ uint32_t(entrant.id), entrant.assist, int8_t(entrant.position), entrant.health });
    // Replaces whoever stood at this position before, so the result refers to the newest entry in
    // `generals`.
    m_standing[entrant.position] = { index, int8_t(entrant.position), entrant.health, 0 };
    return index;
}

// Has two effects: it brings m_standing up to date, and it returns the same outcome in the form of
// the message. A position without a fighter changes nothing in m_standing.
ProtoBattleState BattleRecorder::state(const Outcome& outcome, std::span<const Flag> flags)
{
    if (auto standing = m_standing.find(outcome.position); standing != m_standing.end()) {
        standing->second.health = outcome.health;
        standing->second.last_change = outcome.change;
    }
    // Marks that `flags` doesn't list are dropped. The high byte comes first: a defender with
    // Critical and ByPet gets bits 0, 5 and 8, which make 289 and are sent as 1, 33.
    unsigned bits = 0;
    for (auto [mark, flag] : flags)
        bits |= outcome.marks & mark ? 1u << flag : 0;
    return { outcome.health, outcome.change, { uint8_t(bits >> 8), uint8_t(bits) }, int8_t(outcome.rescue) };
}

std::map<int, int> finalHealth(const ZQCMD_SC_BATTLESC& record)
{
    // Reads only the result, which is filled by BattleRecorder::record().
    std::map<int, int> health;
    for (auto& general : record.field.result.generals)
        health[general.position] = general.health;
    return health;
}

}
