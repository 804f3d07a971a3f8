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

// What a step of the record does to one combatant, and how that reaches its actor at the moment of the hit. The values
// from the record never change, so a replay is the same.
class Outcome {
public:
    enum Role { kAttacker, kDefender, kSuperDefender, kImpacter }; // each role numbers its flags in its own way
    enum Flag { kArea, kAssist, kCritical, kDodge, kParry, kStrikeBack, kRevive, kExpose, kPet };
    struct Number {
        bool ofSkill = false;
        bool many = false; // the damage counts up in several numbers
        float seconds = 0; // how long the numbers take to count up
    };

    Outcome(Role role, int slot, const CProto::ProtoBattleState& state);
    ~Outcome();
    void HandleForPVP();

    BattleActor* actor() const; // the actor now in its slot, or null
    int change() const { return m_change; } // of the hit points; negative is damage
    int health() const { return m_health; } // the bar afterwards, 0 is dead
    int slot() const { return m_slot; }
    bool GetFlag(Flag flag) const;
    bool isBusy() const; // whether its actor is busy

    // Tells the actor at once whether and how it will die. After the delay the actor gets its new values, and the
    // number pops up over it.
    void DoAttrChange(float delay, const Number& number);
    void DoAttrChange(float delay) { DoAttrChange(delay, {}); }
    void doSkip(); // applies pending values at once, without a number

protected:
    BloodPopAction& numberOver(const BattleActor& actor, bool many);

private:
    BattleActor* applyValues();
    void CallBackAttrChange(const Number& number);

    Role m_role;
    int m_slot;
    int m_change, m_health, m_rescue;
    uint32_t m_flags = 0;

    engine::WeakRef<BattleActor> m_due; // the actor whose values are pending
    DelayedCalls m_delayedCalls;
    engine::Ref<BloodPopAction> m_bloodPop;
};

// The outcome of lasting effects that come, act or go. Nothing in the game uses delayCallback.
class BattleImpacter : public Outcome {
public:
    explicit BattleImpacter(const CProto::ProtoBattleImpacter& entry);

    // `op` is the record's operation.
    static bool comesWithBlow(int op); // the effect's marks change as the attack begins
    static bool followsBlow(int op); // the effect is shown after the blow

    void changeMarks() const; // the actor's effects and icons
    bool showName(float delay); // pops up the new effect's name; false if there's none
    void delayCallback() const; // makes its actor idle

private:
    bool removes() const { return m_op == 2 || m_op == 3; }

    int m_op;
    std::vector<int> m_impactIds;
};

using Outcomes = std::list<Outcome>; // a list, since delayed calls hold pointers to the elements
