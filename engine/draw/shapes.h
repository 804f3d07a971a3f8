#pragma once

#include "engine/base/geometry.h"

namespace engine {

// Positions are in the space of the node that is being drawn.
void drawLine(Point from, Point to, float width, Color color, int opacity = 255);
void drawRect(const Rect& rect, Color color, int opacity = 255); // filled

}
