#pragma once

#include "Battle/render/BattleAction.h"

// How the card of a script's first attack index enters, after the script's delay.

// A light falls onto its place and cracks the ground; the body springs up from it.
class BattleActionBottom : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};

// The card fades in within its outline, from blue to its own colours.
class BattleActionBottomTouXi : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};
