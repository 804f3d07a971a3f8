#pragma once

#include "Battle/section/Outcome.h"
#include "Battle/Slots.h"

namespace CProto {
struct ProtoBattleSkillInfo;
}

// The combatants of an attack, and both sides' rage and score after it.
struct Clash {
    Clash(const CProto::ProtoBattleSkillInfo& step, Outcome::Role defending);
    void HandleForPVP();

    BattleActor* leader() const; // the first attacker's actor, or null
    bool isBusy() const; // whether any of the combatants' actors is busy
    void showScore(float delay) const; // the viewer's rage and score

    Outcomes attackers, defenders;
    Sides rage, score;
};
