#pragma once

#include "Battle/render/BattleAction.h"

// The openings of a battle. In their scripts, the attack indices are the player's cards, and the hurt scripts the
// enemy's.

// The camera is on the first enemy while the title stamps in; it pulls back, and the HUD and the other enemies come.
class BattleActionTitleShow : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};

// The player's cards drop onto the field, one after the other.
class BattleActionCardShow : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};

// In place of those two: the enemies are struck out of the dark, and the player's cards fade in where they hid.
class BattleActionTouxiShow : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};

// A black screen for the script's delay.
class BattleActionBlackScreen : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};
