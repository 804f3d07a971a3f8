#pragma once

#include "engine/node/node.h"

#include <string>

enum ECOMBATPOWERTYPE { kPowerRose = 0, kPowerFell = 1 };

// Announces a change of the player's combat power, and then removes itself.
class CombatPowerView : public engine::Node {
public:
    static CombatPowerView* create(ECOMBATPOWERTYPE type, int value)
    {
        return engine::make<CombatPowerView>(type, value);
    }
    using Node::init;
    virtual bool init(ECOMBATPOWERTYPE type, int value);
};
