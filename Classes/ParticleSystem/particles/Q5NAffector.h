#pragma once

#include "ParticleSystem/particles/Q5NValues.h"
#include "ParticleSystem/particles/Q5Transform.h"

#include <array>

namespace Q5NParticles {

struct Q5NParticle;

// The values that an affector controls: a pose, and how fast it changes.
enum AffectorOption {
    PositionX,
    PositionY,
    Rotation,
    ScaleX,
    ScaleY,
    VelocityX, // units a second
    VelocityY,
    AngularVelocity, // degrees a second
    ScaleSpeedX, // change of the scale per second
    ScaleSpeedY,
    AffectorOptions
};

// An affector's state for one emitter or particle.
struct Q5NAffectorData {
    // For each option, a random number from 0 to 1. 0 gives the option its smallest value, 1 its largest.
    std::array<float, AffectorOptions> ratios {};
    Q5Pose offset, velocity;
};

// A set of values with three uses: it moves an emitter during its cycle, gives new particles their first values, or
// contains the factors by which those values change during a particle's life.
class Q5NAffector {
public:
    Q5NAffector(); // neutral: scale 1, everything else 0
    explicit Q5NAffector(float all); // gives every option the value `all`

    Q5NValueOption& operator[](AffectorOption option) { return m_options[option]; }

    void InitializeRatio(Q5NAffectorData& data, float sharedRatio) const;
    void update(Q5NAffectorData& data, float t) const;

    bool alignToDirection = false; // turns a particle's picture in the direction of its flight

    template <class Codec>
    void fields(Codec& c)
    {
        c(m_options[PositionX], m_options[PositionY], alignToDirection);
        for (size_t i = Rotation; i < m_options.size(); ++i)
            c(m_options[i]);
    }

private:
    std::array<Q5NValueOption, AffectorOptions> m_options;
};

// The settings from which new particles get their first values.
struct Q5NParticleOption {
    Q5NParticleOption();
    void InitializeParticle(Q5NParticle& particle, float t) const; // t: time in the emission cycle, from 0 to 1

    template <class Codec>
    void fields(Codec& c)
    {
        c(loopParticle, life, affector, colorA, colorB);
    }

    Q5NAffector affector;
    Q5NValueOption life { 2, 2 }; // seconds
    bool loopParticle = false; // at the end of its life, a particle starts again instead of dying
    Q5NColor colorA { 1, 1, 1, 1 }, colorB { 1, 1, 1, 1 }; // a new particle has a colour between these two
    bool sharedColorRatio = false;
};

struct Q5NParticleAffectorData {
    float ratio = 0, gravity = 0;
    float colorRatio = 0;
    Q5NColor color; // the particle's colour at the end of its life
    float alpha = 1;
    Q5NAffectorData affectorData;
};

// Changes particles during their lives.
struct Q5NParticleAffector {
    void InitializeRatio(Q5NParticleAffectorData& data, float seed) const;
    void update(Q5NParticleAffectorData& data, float t) const;

    template <class Codec>
    void fields(Codec& c)
    {
        c(affector, gravity, colorTo, colorFrom, alphaCurve.curve);
    }

    Q5NAffector affector { 1 }; // factors for the values that the particle had at its birth
    Q5NValueOption gravity; // acceleration, in units per second squared
    Q5NColor colorFrom, colorTo; // at the end of its life, a particle has a colour between these two
    Q5NValueOption alphaCurve { 1, 1 };
    bool sharedColorRatio = false;
};

}
