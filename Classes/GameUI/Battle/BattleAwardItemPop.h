#pragma once

#include "Framework/Screen.h"

// The rewards of a fight against a world boss. The player has already received them.
class BattleAwardItemPop : public Screen {
public:
    bool init() override;
};
