#pragma once

#include "Battle/render/BattleAction.h"

// In these three animations, the body of a script's first attacker attacks its first hurt card, and all hurt cards are
// hit. BattleActionLibrary has no ids for them.

class BattleActionPhysical : public BattleAction { // the attacker lunges at the target
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};

class BattleActionPhysical2 : public BattleAction { // the attacker fades, and covers most of the way in an instant
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};

class BattleActionPhysicalMelee : public BattleAction { // the attacker vanishes, and strikes from beside the target
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};
