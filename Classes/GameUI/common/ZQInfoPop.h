#pragma once

#include "Framework/Screen.h"

// A page of help. Set s_type before you open it.
class ZQInfoPop : public Screen {
public:
    enum Type { kPets, kBosses };
    static inline int s_type = kPets;

    bool init() override;
};
