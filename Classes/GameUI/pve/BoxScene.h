#pragma once

#include "Framework/Screen.h"

// The details of a reward that is a chest. All chests look alike, so there's one popup for all.
class BoxScene : public Screen {
public:
    bool init() override;
};
