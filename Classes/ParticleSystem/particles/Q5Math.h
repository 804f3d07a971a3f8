#pragma once

#include <cmath>
#include <cstdint>

// The mathematics of the particle library: vectors, matrices, random numbers. Angles are in degrees, counter-clockwise,
// y up.
namespace Q5NParticles {

constexpr float kPi = 3.1415927f;
constexpr float kRadians = 0.017453292f; // radians in a degree

// All random numbers come from the game's one generator. So a seed reproduces an effect, as long as the numbers are
// taken in the same order.
class Q5Math {
public:
    static void RandomSeed(uint32_t seed); // 0: takes the seed from the clock
    static float Randomf(float low, float high); // `high` excluded
    static int Randomi(int low, int high); // `high` excluded
    static float Alternativef(float a, float b) { return Randomf(-1, 1) > 0 ? b : a; }

    static float cosf(float radians) { return float(std::cos(double(radians))); }
    static float sinf(float radians) { return float(std::sin(double(radians))); }
    static float acosf(float cosine) { return float(std::acos(double(cosine))); }
    static float atanf(float x, float y) { return float(std::atan2(double(y), double(x))); }
    static float sqrtf(float value) { return float(std::sqrt(double(value))); }
    static float Clamp(float value, float low, float high) { return value < low ? low : value > high ? high : value; }
    static int Truncate(double value); // toward zero; clamped to the range of int, NaN gives 0
};

struct Q5Vector2 {
    float x = 0, y = 0;

    static const Q5Vector2 zero, one, right, left, up, down;

    Q5Vector2 operator+(const Q5Vector2& o) const { return { x + o.x, y + o.y }; }
    Q5Vector2 operator-(const Q5Vector2& o) const { return { x - o.x, y - o.y }; }
    Q5Vector2 operator*(const Q5Vector2& o) const { return { x * o.x, y * o.y }; }
    Q5Vector2 operator*(float factor) const { return { x * factor, y * factor }; }
    Q5Vector2 operator/(float divisor) const { return { x / divisor, y / divisor }; }
    Q5Vector2& operator+=(const Q5Vector2& o) { return *this = *this + o; }
    bool operator==(const Q5Vector2&) const = default;

    void rotate(float degrees) { *this = Rotate(*this, degrees); }
    void normalize() { *this = Normalized(*this); }
    float angle() const; // in degrees, above 0 and up to 360; so (1, 0) gives 360
    float magnitude() const { return Q5Math::sqrtf(Dot(*this, *this)); }

    static Q5Vector2 Rotate(const Q5Vector2& v, float degrees);
    static Q5Vector2 Normalized(const Q5Vector2& v); // (0, 0) for a vector of almost no length
    static float Dot(const Q5Vector2& a, const Q5Vector2& b) { return a.x * b.x + a.y * b.y; }
};

// Unlike in the rest of this library, `up` and `down` assume that y grows downwards.
inline constexpr Q5Vector2 Q5Vector2::zero { 0, 0 }, Q5Vector2::one { 1, 1 }, Q5Vector2::right { 1, 0 },
    Q5Vector2::left { -1, 0 }, Q5Vector2::up { 0, -1 }, Q5Vector2::down { 0, 1 };

// The angle between two vectors, from 0 to 180.
float Vector2DAngle(const Q5Vector2& a, const Q5Vector2& b);

// Stored column by column. m[6] and m[7] are the translation.
struct Q5Matrix3x3 {
    float m[9] { 1, 0, 0, 0, 1, 0, 0, 0, 1 };

    Q5Matrix3x3 operator*(const Q5Matrix3x3& inner) const;
    Q5Vector2 MultiplyVector(const Q5Vector2& v) const
    {
        return { m[0] * v.x + m[3] * v.y + m[6], m[1] * v.x + m[4] * v.y + m[7] };
    }
};

}
