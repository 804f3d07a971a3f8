/*
 * Draws part of a sprite's quad according to a percentage. The sprite isn't added as a child:
 * draw() takes its quad, texture, program and blend function, and cuts the quad with barPart() or
 * sweep(), which both work in fractions of the picture with y upwards. setSprite() copies size,
 * colour and opacity from the sprite, and it must run before the colour setters, as they pass
 * their value on to the sprite.
 */
#include "engine/draw/progress_timer.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

ProgressTimer* ProgressTimer::create(Sprite* sprite)
{
    return make<ProgressTimer>(sprite);
}

bool ProgressTimer::init(Sprite* sprite)
{
    if (!sprite)
        return false;
    setAnchorPoint({ 0.5f, 0.5f });
    setSprite(sprite);
    return true;
}

void ProgressTimer::setSprite(Sprite* sprite)
{
    if (!sprite)
        return;
    m_sprite = sprite;
    setContentSize(sprite->getContentSize());
    setColor(sprite->getColor());
    setOpacity(sprite->getOpacity());
}

void ProgressTimer::setPercentage(float percentage)
{
    m_percentage = std::clamp(percentage, 0.0f, 100.0f);
}

void ProgressTimer::setColor(Color color)
{
    m_sprite->setColor(color);
    Node::setColor(color);
}

void ProgressTimer::setOpacity(int opacity)
{
    m_sprite->setOpacity(opacity);
    Node::setOpacity(opacity);
}

void ProgressTimer::draw()
{
    if (m_percentage <= 0)
        return;
    auto whole = m_sprite->getQuad();
    tint(whole, getDisplayedColor(), getDisplayedOpacity());
    auto show = [&](const Quad* quads, int count) {
        gl::drawQuads(quads, count, m_sprite->getTexture(), m_sprite->getProgram(), m_sprite->getBlendFunc());
    };
    if (m_percentage >= 100)
        show(&whole, 1);
    else if (m_type == Bar) {
        Quad bar = barPart(whole);
        show(&bar, 1);
    } else {
        Quad sectors[kSectors];
        show(sectors, sweep(whole, sectors));
    }
}

// Along each axis, the visible part grows around the midpoint, but never beyond the edge.
Quad ProgressTimer::barPart(const Quad& whole) const
{
    // Rate 0 leaves the axis full, and rate 1 shrinks it with the percentage. At 25% and rate 1
    // the length is 0.25: midpoint 0 gives 0 to 0.25, and midpoint 0.5 gives 0.375 to 0.625.
    auto stretch = [&](float midpoint, float rate, float& low, float& high) {
        float length = 1 - rate * (1 - m_percentage / 100);
        low = std::clamp(midpoint - length / 2, 0.0f, std::max(0.0f, 1 - length));
        high = low + length;
    };
    float left, right, bottom, top;
    stretch(m_midpoint.x, m_changeRate.x, left, right);
    stretch(m_midpoint.y, m_changeRate.y, bottom, top);
    return { pointIn(whole, left, top), pointIn(whole, left, bottom), pointIn(whole, right, top),
        pointIn(whole, right, bottom) };
}

// The visible part is a sector around the midpoint, clockwise from the top. It's cut into triangles at the picture's
// corners. Each triangle is drawn as a quad with two equal corners.
int ProgressTimer::sweep(const Quad& whole, Quad* sectors) const
{
    constexpr float kTurn = 2 * std::numbers::pi_v<float>;
    float side = m_reverse ? -1.0f : 1.0f;
    float end = kTurn * m_percentage / 100;
    // Finds where a ray from the midpoint meets the nearer of the two edges it heads for. Angles
    // are taken in fractions, not pixels, so from the centre 12.5% ends at the corner (1, 1) for
    // any aspect ratio.
    auto onEdge = [&](float angle) {
        Point way { side * std::sin(angle), std::cos(angle) };
        float reach = 1e6f;
        if (std::abs(way.x) > 1e-6f)
            reach = std::min(reach, ((way.x > 0 ? 1 : 0) - m_midpoint.x) / way.x);
        if (std::abs(way.y) > 1e-6f)
            reach = std::min(reach, ((way.y > 0 ? 1 : 0) - m_midpoint.y) / way.y);
        return m_midpoint + way * std::max(reach, 0.0f);
    };

    Point stops[kSectors];
    int count = 0;
    // For a midpoint inside the picture, the corners come in the order of the sweep. Mirroring x
    // keeps that order in reverse.
    for (Point corner : { Point { 1, 1 }, { 1, 0 }, { 0, 0 }, { 0, 1 } }) {
        if (m_reverse)
            corner.x = 1 - corner.x;
        auto way = corner - m_midpoint;
        float angle = std::atan2(side * way.x, way.y);
        if (angle < 0)
            angle += kTurn;
        // A corner straight above the midpoint has angle 0 and is left out, as the sweep starts
        // there. At 25% from the centre, the stops are (1, 1) and (1, 0.5), which makes two
        // sectors.
        if (angle > 0 && angle < end)
            stops[count++] = corner;
    }
    stops[count++] = onEdge(end);

    auto hub = pointIn(whole, m_midpoint.x, m_midpoint.y);
    auto last = onEdge(0);
    for (int i = 0; i < count; ++i) {
        auto next = pointIn(whole, stops[i].x, stops[i].y);
        sectors[i] = { hub, pointIn(whole, last.x, last.y), next, next };
        last = stops[i];
    }
    return count;
}

}
