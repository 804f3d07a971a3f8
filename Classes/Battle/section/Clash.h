#pragma once

#include "Battle/section/Outcome.h"
#include "Battle/Slots.h"

namespace CProto {
struct ProtoBattleSkillInfo;
}

// The combatants of an attack, and the rage and score of both sides after it.
struct Clash {
    Clash(const CProto::ProtoBattleSkillInfo& step, Outcome::Role defending);
    void HandleForPVP();

    BattleActor* leader() const; // the actor of the first attacker, or null
    bool isBusy() const; // whether any of the combatants is busy
    void showScore(float delay) const; // shows the rage and score of the viewer's side

    Outcomes attackers, defenders;
    Sides rage, score;
};
