#pragma once

#include "Battle/render/BattleAction.h"

// Animations in which a card appears on the field. The card is the first one in the script's attackIndices, and the
// animation starts after the script's delay.

// A light falls to the card's place and cracks the ground. Then the card's body springs up.
class BattleActionBottom : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};

// The card fades in, and its colour changes from blue to normal. Meanwhile its blue outline is visible.
class BattleActionBottomTouXi : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};
