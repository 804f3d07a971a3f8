#pragma once

#include "Framework/Screen.h"

// The rewards of a fight with a world boss. They're in the bag already.
class BattleAwardItemPop : public Screen {
public:
    bool init() override;
};
