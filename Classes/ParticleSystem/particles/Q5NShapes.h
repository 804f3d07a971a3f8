#pragma once

#include "ParticleSystem/particles/Q5Math.h"

namespace Q5NParticles {

struct Birth {
    Q5Vector2 place;
    float angle = 0; // the particle's direction of flight
};

// Chooses where a new particle starts, in the emitter's space, and in which direction it flies.
class Q5NAbstractShape {
public:
    virtual ~Q5NAbstractShape() = default;
    virtual Birth InitPosition() const = 0;
};

class Q5NPointShape : public Q5NAbstractShape {
public:
    Birth InitPosition() const override;

    template <class Codec>
    void fields(Codec& c)
    {
        c(spread);
    }

    float spread = 0; // in degrees; particles fly at random angles between -spread / 2 and spread / 2
};

// A line along the y axis.
class Q5NLineShape : public Q5NAbstractShape {
public:
    Birth InitPosition() const override;
    float getRandomPosition() const;
    float getRandomOrientation(float position) const;

    template <class Codec>
    void fields(Codec& c)
    {
        c(length, randomDirEnable, endsOnly, orientation);
    }

    float length = 200;
    bool randomDirEnable = true;
    bool endsOnly = false;
    // Where the particles fly. 0: no direction is set, 1: down, 2: up, 3: up or down. In the last case, each particle's
    // direction is random if `randomDirEnable` is set; otherwise the particles fly away from the middle of the line.
    int orientation = 3;
};

class Q5NRectShape : public Q5NAbstractShape {
public:
    Birth InitPosition() const override;

    void setWidth(float width) { horizontal.length = width; }
    float getWidth() const { return horizontal.length; }
    void setHeight(float height) { vertical.length = height; }
    float getHeight() const { return vertical.length; }
    void setRandomDirEnable(bool enable)
    {
        randomDirEnable = horizontal.randomDirEnable = vertical.randomDirEnable = enable;
    }
    bool isRandomDirEnable() const { return randomDirEnable; }
    // The lowest two bits are the orientation of the vertical line, the next two that of the horizontal line, where
    // "down" means left and "up" means right.
    void setOrientation(int packed)
    {
        vertical.orientation = packed & 3;
        horizontal.orientation = packed >> 2 & 3;
    }
    int getOrientation() const { return horizontal.orientation << 2 | vertical.orientation; }

    template <class Codec>
    void fields(Codec& c)
    {
        bool random = randomDirEnable;
        int orientation = getOrientation();
        c(horizontal.length, vertical.length, random, edgeOnly, orientation);
        setRandomDirEnable(random);
        setOrientation(orientation);
    }

    bool edgeOnly = false;

private:
    Q5NLineShape horizontal, vertical;
    bool randomDirEnable = true;
};

class Q5NEllipseShape : public Q5NPointShape {
public:
    Birth InitPosition() const override;

    template <class Codec>
    void fields(Codec& c)
    {
        c(spread, radiusX, radiusY, arcCenter, arc, randomAngle, edgeOnly);
    }

    float radiusX = 100, radiusY = 100;
    float arcCenter = 0, arc = 360;
    bool randomAngle = true; // false: a particle's direction of flight depends on where on the arc it starts
    bool edgeOnly = false;
};

}
