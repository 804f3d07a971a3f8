/*
 * Implements the random numbers, vector functions and matrix product of the particle library.
 * Random values are scaled from the integers of the engine's generator. The vector functions take
 * degrees and convert them to radians for the trigonometry.
 */
#include "ParticleSystem/particles/Q5Math.h"

#include "engine/base/clock.h"
#include "engine/base/random.h"

#include <algorithm>

namespace Q5NParticles {

void Q5Math::RandomSeed(uint32_t seed)
{
    if (!seed) {
        // The fraction of the seconds is dropped, and the square wraps around at 32 bits.
        auto time = uint32_t(int64_t(engine::Clock::seconds()));
        seed = time * time;
    }
    engine::Random::seed(int32_t(seed));
}

float Q5Math::Randomf(float low, float high)
{
    return float((high - low) * (engine::Random::next() / 2147483648.0) + low);
}

int Q5Math::Randomi(int low, int high)
{
    // `high` must be above `low`, since equal bounds would divide by zero. (3, 7) gives 3 to 6.
    return low + engine::Random::next() % (high - low);
}

int Q5Math::Truncate(double value)
{
    return std::isnan(value) ? 0 : int(std::clamp<double>(value, INT32_MIN, INT32_MAX));
}

float Q5Vector2::angle() const
{
    float degrees = Q5Math::atanf(x, y) * 57.29578f;
    // For (0, -1), the arctangent gives -90, which becomes 270.
    return degrees > 0 ? degrees : degrees + 360;
}

Q5Vector2 Q5Vector2::Rotate(const Q5Vector2& v, float degrees)
{
    float c = Q5Math::cosf(degrees * kRadians), s = Q5Math::sinf(degrees * kRadians);
    return { v.x * c - v.y * s, v.x * s + v.y * c };
}

Q5Vector2 Q5Vector2::Normalized(const Q5Vector2& v)
{
    float length = v.magnitude();
    return length > 1e-5f ? v / length : zero;
}

float Vector2DAngle(const Q5Vector2& a, const Q5Vector2& b)
{
    float cosine = Q5Vector2::Dot(Q5Vector2::Normalized(a), Q5Vector2::Normalized(b));
    // Rounding can push the cosine slightly above 1, for which the arccosine would be NaN.
    return Q5Math::acosf(Q5Math::Clamp(cosine, -1, 1)) * 180 / kPi;
}

// The product applies `inner` first, then this matrix.
Q5Matrix3x3 Q5Matrix3x3::operator*(const Q5Matrix3x3& inner) const
{
    Q5Matrix3x3 product;
    for (int column = 0; column < 9; column += 3)
        for (int row = 0; row < 3; ++row)
            product.m[column + row] =
                m[row] * inner.m[column] + m[row + 3] * inner.m[column + 1] + m[row + 6] * inner.m[column + 2];
    return product;
}

}
