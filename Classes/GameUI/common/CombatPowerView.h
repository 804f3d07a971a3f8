#pragma once

#include "engine/node/node.h"

#include <string>

enum ECOMBATPOWERTYPE { kPowerRose = 0, kPowerFell = 1 };

// Tells once that the player's combat power has changed, and is gone.
class CombatPowerView : public engine::Node {
public:
    static CombatPowerView* create(ECOMBATPOWERTYPE type, int value)
    {
        return engine::make<CombatPowerView>(type, value);
    }
    using Node::init;
    virtual bool init(ECOMBATPOWERTYPE type, int value);
};
