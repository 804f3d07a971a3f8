#pragma once

#include "Battle/render/BattleAction.h"

// The body of a script's first attacker attacks its first hurt card, and all hurt cards are hit. None of these has an
// id in the library.

class BattleActionPhysical : public BattleAction { // lunges
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};

class BattleActionPhysical2 : public BattleAction { // flickers across most of the way
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};

class BattleActionPhysicalMelee : public BattleAction { // vanishes, and strikes from beside the target
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};
