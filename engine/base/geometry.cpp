/*
 * Computes lengths, angles, overlaps and affine transforms from the values passed in, without any
 * shared state.
 */
#include "engine/base/geometry.h"

#include <algorithm>
#include <cmath>

namespace engine {

float Point::length() const
{
    return std::sqrt(lengthSquared());
}

Point Point::unit() const
{
    float l = length();
    return l > 0 ? *this / l : *this;
}

float Point::angle() const
{
    return std::atan2(y, x);
}

float Point::angleTo(Point o) const
{
    // The cross and dot products share the factor of both lengths, so neither point needs length
    // 1. From (1, 0) to (0, 1) they are 1 and 0, which gives -π/2.
    return -std::atan2(x * o.y - y * o.x, x * o.x + y * o.y);
}

Rect Rect::intersection(const Rect& o) const
{
    float left = std::max(minX(), o.minX()), bottom = std::max(minY(), o.minY());
    float right = std::min(maxX(), o.maxX()), top = std::min(maxY(), o.maxY());
    // For x ranges 0 to 10 and 20 to 30, `right - left` is -10, so the width becomes 0.
    return { left, bottom, std::max(0.0f, right - left), std::max(0.0f, top - bottom) };
}

Rect Transform::apply(const Rect& r) const
{
    Point corners[] = { apply(Point { r.minX(), r.minY() }), apply(Point { r.maxX(), r.minY() }),
        apply(Point { r.minX(), r.maxY() }), apply(Point { r.maxX(), r.maxY() }) };
    Point low = corners[0], high = corners[0];
    for (auto corner : corners) {
        low = { std::min(low.x, corner.x), std::min(low.y, corner.y) };
        high = { std::max(high.x, corner.x), std::max(high.y, corner.y) };
    }
    return { low.x, low.y, high.x - low.x, high.y - low.y };
}

Transform Transform::operator*(const Transform& in) const
{
    return { a * in.a + c * in.b, b * in.a + d * in.b, a * in.c + c * in.d, b * in.c + d * in.d,
        a * in.tx + c * in.ty + tx, b * in.tx + d * in.ty + ty };
}

Transform Transform::inverse() const
{
    float determinant = a * d - b * c;
    if (determinant == 0)
        return { 0, 0, 0, 0, 0, 0 };
    float s = 1 / determinant;
    // Scale 2 with `tx` 10 becomes scale 0.5 with `tx` -5, so 24 goes back to 7.
    return { d * s, -b * s, -c * s, a * s, (c * ty - d * tx) * s, (b * tx - a * ty) * s };
}

}
