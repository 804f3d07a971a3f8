#pragma once

#include "Battle/render/BattleAction.h"

// Three animations that the game doesn't use so far. In each of them, the script's first attacker moves to the first
// card in hurtScripts, and all cards in hurtScripts are hit.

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
