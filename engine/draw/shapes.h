#pragma once

#include "engine/base/geometry.h"

namespace engine {

// In the space of the node being drawn.
void drawLine(Point from, Point to, float width, Color color, int opacity = 255);
void drawRect(const Rect& rect, Color color, int opacity = 255); // filled

}
