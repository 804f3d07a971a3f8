#pragma once

#include "Battle/DelayedCalls.h"
#include "engine/base/object.h"

#include <cstdint>
#include <list>
#include <vector>

namespace CProto {
struct ProtoBattleImpacter;
struct ProtoBattleState;
}
class BattleActor;
class BloodPopAction;

// What a step of the record does to one combatant. The combatant's BattleActor gets its new
// health at the moment of the hit. An Outcome itself never changes, so a replay shows the same.
class Outcome {
public:
    // The combatant's part in this step. The record has different flags for each role.
    enum Role { kAttacker, kDefender, kSuperDefender, kImpacter };
    enum Flag { kArea, kAssist, kCritical, kDodge, kParry, kStrikeBack, kRevive, kExpose, kPet };
    struct Number {
        bool ofSkill = false;
        bool many = false; // whether the damage appears as a series of small hits with a growing total
        float seconds = 0; // how long the numbers take to count up
    };

    Outcome(Role role, int slot, const CProto::ProtoBattleState& state);
    ~Outcome();
    void HandleForPVP();

    BattleActor* actor() const; // the actor that is in the slot now, or null
    int change() const { return m_change; } // change of the hit points; negative: damage
    int health() const { return m_health; } // health that the bar shows afterwards; 0: dead
    int slot() const { return m_slot; }
    bool GetFlag(Flag flag) const;
    bool isBusy() const; // whether the actor is busy

    // Tells the actor at once whether and how it will die. After the delay the actor gets its new values, and the
    // damage pops up over the actor as a number.
    void DoAttrChange(float delay, const Number& number);
    void DoAttrChange(float delay) { DoAttrChange(delay, {}); }
    void doSkip(); // gives the actor its pending values at once, and shows no number

protected:
    BloodPopAction& numberOver(const BattleActor& actor, bool many);

private:
    BattleActor* applyValues();
    void CallBackAttrChange(const Number& number);

    Role m_role;
    int m_slot;
    int m_change, m_health, m_rescue;
    uint32_t m_flags = 0;

    engine::WeakRef<BattleActor> m_due; // the actor that will get its new values after the delay, or null
    DelayedCalls m_delayedCalls;
    engine::Ref<BloodPopAction> m_bloodPop;
};

// What lasting effects, such as poison, do to a combatant when they begin, act or end.
class BattleImpacter : public Outcome {
public:
    explicit BattleImpacter(const CProto::ProtoBattleImpacter& entry);

    // `op` is a number from the battle's record. It says whether the effect begins, acts or ends.
    static bool comesWithBlow(int op); // whether the effect's icons and particles change when the attack begins
    static bool followsBlow(int op); // whether the effect is shown after the attack

    void changeMarks() const; // adds or removes the particles and icons over the actor
    bool showName(float delay); // pops up the new effect's name; false if it has none
    void delayCallback() const; // makes the actor idle

private:
    bool removes() const { return m_op == 2 || m_op == 3; }

    int m_op;
    std::vector<int> m_impactIds;
};

using Outcomes = std::list<Outcome>; // a list, since delayed calls hold pointers to the outcomes
