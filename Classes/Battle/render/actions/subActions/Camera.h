#pragma once

#include "Battle/render/BattleAction.h"

// Zooms in on an enemy, the first card in the script's hurtScripts. The zoom lasts as long as the script's `delay`.
// Then the scene becomes visible, and the enemy's voice is heard.
class BattleActionZoomIn : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};

// Zooms out after the script's delay. Then the HUD and all enemies (the cards in hurtScripts) are shown.
class BattleActionZoomOut : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};

// After the script's delay, stamps the title of the encounter and an exclamation mark onto the screen.
class BattleActionYuDiTitle : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};
