/*
 * Each shape becomes a single untextured quad in one colour, which goes straight to gl::drawQuads.
 */
#include "engine/draw/shapes.h"

#include "engine/draw/gl.h"

namespace engine {

namespace {
void drawPlain(Quad quad, Color color, int opacity)
{
    tint(quad, color, opacity);
    gl::drawQuads(&quad, 1, nullptr, nullptr, { GL_ONE, GL_ONE_MINUS_SRC_ALPHA });
}
}

void drawLine(Point from, Point to, float width, Color color, int opacity)
{
    auto along = (to - from).unit();
    Point side = Point { -along.y, along.x } * (width / 2);
    Quad quad;
    // From (0, 0) to (10, 0) with width 2, the corners are (0, 1), (0, -1), (10, 1) and (10, -1).
    Point corners[] = { from + side, from - side, to + side, to - side };
    for (int i = 0; i < 4; ++i) {
        quad[i].x = corners[i].x;
        quad[i].y = corners[i].y;
    }
    drawPlain(quad, color, opacity);
}

void drawRect(const Rect& rect, Color color, int opacity)
{
    drawPlain(makeQuad(rect), color, opacity);
}

}
