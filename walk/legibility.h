#pragma once

#include "engine/base/geometry.h"

#include <string>
#include <vector>

namespace walk {

// A text that a player can't read completely.
struct IllegibleText {
    std::string what;
    engine::Rect place; // in world coordinates

    bool operator==(const IllegibleText&) const = default;
};

// Returns the visible texts that are too small, overlap other texts, or overflow their background.
std::vector<IllegibleText> illegibleTexts();

}
