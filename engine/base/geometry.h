#pragma once

#include <cstdint>

namespace engine {

struct Point {
    float x = 0;
    float y = 0;

    Point operator+(Point o) const { return { x + o.x, y + o.y }; }
    Point operator-(Point o) const { return { x - o.x, y - o.y }; }
    Point operator-() const { return { -x, -y }; }
    Point operator*(float s) const { return { x * s, y * s }; }
    Point operator/(float s) const { return { x / s, y / s }; }
    Point& operator+=(Point o) { return *this = *this + o; }
    Point& operator-=(Point o) { return *this = *this - o; }
    bool operator==(const Point&) const = default;

    float lengthSquared() const { return x * x + y * y; }
    float length() const;
    float distance(Point o) const { return (*this - o).length(); }
    Point unit() const; // the same direction with length 1; (0, 0) stays (0, 0)
    float angle() const; // radians, from the x axis
    float angleTo(Point o) const; // radians, clockwise positive
};

struct Size {
    float width = 0;
    float height = 0;

    Size operator*(float s) const { return { width * s, height * s }; }
    bool operator==(const Size&) const = default;
};

struct Rect {
    Point origin;
    Size size;

    Rect() = default;
    Rect(Point o, Size s)
        : origin(o)
        , size(s)
    {
    }
    Rect(float x, float y, float width, float height)
        : origin { x, y }
        , size { width, height }
    {
    }
    bool operator==(const Rect&) const = default;

    float minX() const { return origin.x; }
    float minY() const { return origin.y; }
    float midX() const { return origin.x + size.width / 2; }
    float midY() const { return origin.y + size.height / 2; }
    float maxX() const { return origin.x + size.width; }
    float maxY() const { return origin.y + size.height; }
    bool contains(Point p) const // points on the edges count as inside
    {
        return p.x >= minX() && p.x <= maxX() && p.y >= minY() && p.y <= maxY();
    }
    Rect intersection(const Rect& o) const; // empty if they don't overlap
};

struct Color {
    uint8_t r = 255;
    uint8_t g = 255;
    uint8_t b = 255;

    bool operator==(const Color&) const = default;
    // Ignores the upper 8 bits, the alpha, because many callers pass 0xRRGGBB without one.
    static constexpr Color fromArgb(uint32_t argb)
    {
        return { uint8_t(argb >> 16), uint8_t(argb >> 8), uint8_t(argb) };
    }
};

struct BlendFunc {
    uint32_t src = 0; // GL blend factors for pictures without premultiplied alpha
    uint32_t dst = 0;
    bool operator==(const BlendFunc&) const = default;
};

// x' = a x + c y + tx, y' = b x + d y + ty
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Point apply(Point p) const { return { a * p.x + c * p.y + tx, b * p.x + d * p.y + ty }; }
    Rect apply(const Rect& r) const; // the smallest upright rectangle around the transformed corners
    Transform operator*(const Transform& inner) const; // applies `inner` first, then this
    Transform inverse() const; // all zeros if it can't be inverted
    bool operator==(const Transform&) const = default;
};

}
