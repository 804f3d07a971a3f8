#pragma once

#include "engine/base/geometry.h"

#include <span>
#include <vector>

// A dot on the curve through a map's stages.
struct PathDot {
    engine::Point position;
    int leadsTo; // the next stage
};

// The dots from the first stage to the one that the player has reached, nearly four between two stages.
std::vector<PathDot> stagePath(std::span<const engine::Point> stages, int reached);
