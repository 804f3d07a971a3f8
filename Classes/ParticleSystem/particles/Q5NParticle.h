#pragma once

#include "ParticleSystem/particles/Q5NAffector.h"

namespace Q5NParticles {

struct Q5NParticle {
    void update(float dt);
    bool isActive() const { return age <= life; }
    float lifeTime() const { return life > 0 ? age / life : 0; } // 0 to 1
    void UpdateTransform(); // called once a frame, after `lifeData` was updated

    float life = 0, age = 0; // seconds
    float pendingStep = 0; // seconds that the next update adds to the age
    bool alignToDirection = false;
    float seed = 0; // a random number from 0 to 1, for all settings with `sharedRatio`
    Q5NColor color, startColor;
    Q5Vector2 direction, origin; // in which direction the particle started, and where
    Q5NAffectorData spawnData;
    Q5NParticleAffectorData lifeData;
    Q5Pose motion; // how far the particle has moved, turned and grown since its birth
    Q5NTransform transform; // relative to the emitter, unless the emitter's `worldSpace` is set
};

// A particle as an element of linked lists. The pool links its free particles, and each emitter its living ones.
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
