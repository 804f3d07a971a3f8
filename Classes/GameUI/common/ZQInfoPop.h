#pragma once

#include "Framework/Screen.h"

// A page of help. Set what it's about, then open it.
class ZQInfoPop : public Screen {
public:
    enum Type { kPets, kBosses };
    static inline int s_type = kPets;

    bool init() override;
};
