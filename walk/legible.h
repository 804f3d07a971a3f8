#pragma once

#include "engine/base/geometry.h"

#include <string>
#include <vector>

namespace walk {

// A text that a player can't read, or not to its end.
struct Illegible {
    std::string what;
    engine::Rect place; // in the world: what moves isn't there any more a frame later

    bool operator==(const Illegible&) const = default;
};

// Those in sight on the game's screens: too small, over another text, or out of what they stand on.
std::vector<Illegible> illegibleTexts();

}
