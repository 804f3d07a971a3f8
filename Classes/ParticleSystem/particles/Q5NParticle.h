#pragma once

#include "ParticleSystem/particles/Q5NAffector.h"

namespace Q5NParticles {

struct Q5NParticle {
    void update(float dt);
    bool isActive() const { return age <= life; }
    float lifeTime() const { return life > 0 ? age / life : 0; } // 0 to 1
    void UpdateTransform(); // once a frame, after the update of lifeData

    float life = 0, age = 0; // seconds
    float pendingStep = 0; // frame time that the next update adds to the age
    bool alignToDirection = false;
    float seed = 0; // the ratio that its options share
    Q5NColor color, startColor;
    Q5Vector2 direction, origin; // at birth
    Q5NAffectorData spawnData;
    Q5NParticleAffectorData lifeData;
    Q5Pose motion; // accumulated from the velocities
    Q5NTransform transform; // as drawn; relative to the emitter's unless in world space
};

// A particle as a list element, either of the pool or of an emitter.
struct Q5NParticleLike {
    Q5NParticle particle;
    Q5NParticleLike* poolNext = nullptr;
    Q5NParticleLike *next = nullptr, *prev = nullptr;
};

// The particles of all emitters, allocated once. They're reused in the order in which they were returned.
namespace Q5NParticlePool {
void CreateParticlePool(int count); // to be called only while no emitter has particles
void DestroyParticlePool();
Q5NParticleLike* Takeout(); // null when all are in use
void Takein(Q5NParticleLike* element);
}

}
