#pragma once

#include "engine/base/geometry.h"

#include <string>
#include <vector>

namespace walk {

// A text that a player can't read, or not to its end.
struct IllegibleText {
    std::string what;
    engine::Rect place; // in the world; a frame later, a moving text is elsewhere

    bool operator==(const IllegibleText&) const = default;
};

// The illegible texts in sight on the game's screens: too small, over another text, or outside their background.
std::vector<IllegibleText> illegibleTexts();

}
