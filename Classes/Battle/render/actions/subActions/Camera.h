#pragma once

#include "Battle/render/BattleAction.h"

// Closes in on the first hurt card within the script's delay. Then the scene is shown, and that actor calls out.
class BattleActionZoomIn : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};

// Pulls back after the script's delay. Then the HUD comes, and all hurt cards are shown.
class BattleActionZoomOut : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};

// The encounter's title and its exclamation mark are stamped onto the picture after the script's delay.
class BattleActionYuDiTitle : public BattleAction {
public:
    float play(BattleScene& scene, const BattleScript& script) override;
};
