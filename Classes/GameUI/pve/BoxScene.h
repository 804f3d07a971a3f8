#pragma once

#include "Framework/Screen.h"

// The detail of a chest among rewards. All chests look the same from outside.
class BoxScene : public Screen {
public:
    bool init() override;
};
