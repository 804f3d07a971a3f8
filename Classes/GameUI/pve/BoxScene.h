#pragma once

#include "Framework/Screen.h"

// Opens when the player taps a reward that is a treasure chest. The popup doesn't reveal the contents, so it looks the
// same for every chest.
class BoxScene : public Screen {
public:
    bool init() override;
};
