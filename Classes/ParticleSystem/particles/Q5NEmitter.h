#pragma once

#include "ParticleSystem/particles/Q5NParticle.h"
#include "ParticleSystem/particles/Q5NRates.h"
#include "ParticleSystem/particles/Q5NRenderer.h"
#include "ParticleSystem/particles/Q5NShapes.h"

#include <memory>

// The particle library: effects made of small pictures that are born, fly, change and die. It doesn't depend on nodes
// or files, and runs on the main thread.
namespace Q5NParticles {

// Resources that all emitters share.
namespace Q5NParticleSystem {
void Initialize(); // seeds the random generator from the clock
void SetParticlePoolSize(int count);
void SetRenderBuffer(unsigned bytes);
void SetRandomSeed(int seed);
void Destroy();
}

// Spawns particles, moves them and draws them. The shape decides where particles start, the rate how many there are,
// and the renderer what they look like. The emitter does nothing until `active` is called. After its start delay, it
// emits for its duration, once or in a loop.
//
// No frame allocates memory: particles come from the pool, and vertices go into the shared buffer.
class Q5NEmitter {
public:
    Q5NEmitter() = default;
    Q5NEmitter(const Q5NEmitter&) = delete;
    Q5NEmitter& operator=(const Q5NEmitter&) = delete;
    ~Q5NEmitter() { stop(); }

    int maxParticles = 100; // alive at once
    float duration = 5; // seconds of a cycle
    float startDelay = 0; // seconds, before the first cycle only
    bool loop = true;
    bool worldSpace = true; // whether the living particles stay behind when the emitter moves

    // The returned affector moves the emitter.
    Q5NAffector& getAffector() { return m_affector; }
    Q5NParticleOption& getParticleOption() { return m_particleOption; }
    Q5NParticleAffector& getParticleAffector() { return m_particleAffector; }
    Q5NTransform& getTransform() { return m_transform; }
    // An emitter without a shape, a rate or a renderer never becomes active.
    void setEmitShape(std::unique_ptr<Q5NAbstractShape> shape) { m_emitShape = std::move(shape); }
    void setRate(std::unique_ptr<Q5NRateInterface> rate) { m_rate = std::move(rate); }
    void setRenderer(std::unique_ptr<Q5NAbstractRenderer> renderer) { m_renderer = std::move(renderer); }
    Q5NAbstractRenderer* getRenderer() const { return m_renderer.get(); }

    template <class Codec>
    void fields(Codec& c)
    {
        c(maxParticles, duration, startDelay, loop, worldSpace, m_affector, m_particleOption, m_emitShape, m_rate,
            m_particleAffector, m_renderer);
    }

    void active(); // starts or restarts the emitter
    void stop(); // also removes all particles immediately
    bool isActive() const; // true while it waits for its start, emits, or still has particles
    void update(float dt);
    void draw();

    // Times in seconds.
    float getActiveTime() const { return m_activeTime; }
    float getEmitTime() const { return m_activeTime - startDelay; } // since the current cycle began
    float getTotalTime() const { return startDelay + duration; }
    int getParticleCount() const { return m_particleCount; }

private:
    bool UpdateLifeTime(float dt);
    void UpdateTransform(float dt);
    void CreateNewParticles(int count);
    void InitParticle(Q5NParticle& particle);
    void DestroyParticle(Q5NParticleLike* element);

    Q5NAffector m_affector;
    Q5NAffectorData m_affectorData;
    Q5NParticleOption m_particleOption;
    Q5NParticleAffector m_particleAffector;
    std::unique_ptr<Q5NAbstractShape> m_emitShape;
    std::unique_ptr<Q5NRateInterface> m_rate;
    std::unique_ptr<Q5NAbstractRenderer> m_renderer;

    bool m_running = false;
    float m_activeTime = 0;
    Q5Pose m_motion; // how far the emitter has moved, turned and grown since its activation
    Q5NTransform m_transform;
    int m_particleCount = 0;
    Q5NParticleLike *m_head = nullptr, *m_tail = nullptr; // the living particles, oldest first
};

}
