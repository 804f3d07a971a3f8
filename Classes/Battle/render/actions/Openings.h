#pragma once

#include "Battle/render/BattleAction.h"

// The animations that open a battle. In their scripts, attackIndices are the player's cards and hurtScripts the
// enemy's.

// Shows the first enemy close up while the title appears. Then the camera zooms out, and the HUD and the other enemies
// appear.
class BattleActionTitleShow : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};

// The player's cards drop onto the field, one after the other.
class BattleActionCardShow : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};

// The opening of a sneak attack, used instead of the two openings above. The enemies are hit, and the player's cards
// fade in.
class BattleActionTouxiShow : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};

// Shows a black screen for the script's delay.
class BattleActionBlackScreen : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};
