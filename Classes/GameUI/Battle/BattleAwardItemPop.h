#pragma once

#include "Framework/Screen.h"

// What a fight with the world's boss has brought. It's in the bag already.
class BattleAwardItemPop : public Screen {
public:
    bool init() override;
};
