/*
 * Picks random starting places and flight angles in degrees for points, lines, rectangles and
 * ellipses. A rectangle combines two lines, one for each axis, and then settles which of their two
 * directions counts.
 */
#include "ParticleSystem/particles/Q5NShapes.h"

namespace Q5NParticles {

Birth Q5NPointShape::InitPosition() const
{
    return { {}, Q5Math::Randomf(-spread / 2, spread / 2) };
}

Birth Q5NLineShape::InitPosition() const
{
    float place = getRandomPosition();
    return { { 0, place }, getRandomOrientation(place) };
}

float Q5NLineShape::getRandomPosition() const
{
    return length * 0.5f * (endsOnly ? Q5Math::Alternativef(-1, 1) : Q5Math::Randomf(-1, 1));
}

float Q5NLineShape::getRandomOrientation(float position) const
{
    switch (orientation) {
    case 0: return 0;
    case 1: return 270;
    case 2: return 90;
    default: return randomDirEnable ? Q5Math::Alternativef(90, 270) : position > 0 ? 90 : 270;
    }
}

Birth Q5NRectShape::InitPosition() const
{
    float x = horizontal.getRandomPosition(), halfWidth = getWidth() / 2;
    float y = vertical.getRandomPosition(), halfHeight = getHeight() / 2;
    // One coordinate moves to an edge; the other keeps its random value.
    if (edgeOnly)
        switch (Q5Math::Randomi(0, 4)) {
        case 0: y = -halfHeight; break;
        case 1: x = halfWidth; break;
        case 2: y = halfHeight; break;
        case 3: x = -halfWidth; break;
        }
    float sideways = horizontal.getRandomOrientation(x), upright = vertical.getRandomOrientation(y);
    float angle = upright;
    // 0 means that the line sets no direction. This has to be tested before the subtraction, which
    // turns 90 (right) into 0 as a real angle.
    if (sideways != 0) {
        sideways -= 90; // `getRandomOrientation` assumes a vertical line, but this line is horizontal
        if (upright == 0)
            angle = sideways;
        else if (randomDirEnable)
            angle = Q5Math::Alternativef(sideways, upright);
        else if (halfWidth - std::abs(x) < halfHeight - std::abs(y)) // towards the nearest edge
            angle = sideways;
    }
    return { { x, y }, angle };
}

Birth Q5NEllipseShape::InitPosition() const
{
    // Used twice: with `randomAngle` off, the same number also sets the angle. For an arc of 180
    // around 90, a spread of 60 and a value of 0.5, the particle starts at 135 degrees and flies
    // at 15.
    float onArc = Q5Math::Randomf(-1, 1);
    float theta = (arc * 0.5f * onArc + arcCenter) * kPi / 180;
    float inward = edgeOnly ? 1 : Q5Math::Randomf(0, 1);
    float angle = randomAngle ? Q5Math::Randomf(-spread / 2, spread / 2) : spread * 0.5f * onArc;
    return { { Q5Math::cosf(theta) * radiusX * inward, Q5Math::sinf(theta) * radiusY * inward }, angle };
}

}
