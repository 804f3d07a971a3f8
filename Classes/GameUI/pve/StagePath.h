#pragma once

#include "engine/base/geometry.h"

#include <span>
#include <vector>

// A dot on the curve that connects a map's stages.
struct PathDot {
    engine::Point position;
    int leadsTo; // index of the next stage after the dot
};

// Returns the dots from the first stage to the one that the player has reached: about four dots from each stage to the
// next.
std::vector<PathDot> stagePath(std::span<const engine::Point> stages, int reached);
