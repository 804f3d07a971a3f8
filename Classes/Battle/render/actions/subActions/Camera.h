#pragma once

#include "Battle/render/BattleAction.h"

// Zooms in on the first hurt card, which takes the script's delay. Then the scene becomes visible, and the card's actor
// calls out.
class BattleActionZoomIn : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};

// Zooms out after the script's delay. Then the HUD and all hurt cards are shown.
class BattleActionZoomOut : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};

// After the script's delay, stamps the title of the encounter and an exclamation mark onto the screen.
class BattleActionYuDiTitle : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};
