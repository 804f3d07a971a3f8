/*
 * Registers a case in which ten emitters are updated and drawn in each round. All of them hang on
 * one rotated node, and their renderer does nothing, so what remains is the work of the particle
 * system itself.
 */
#include "benchmarks/bench.h"
#include "ParticleSystem/particles/Q5NEmitter.h"

using namespace Q5NParticles;

namespace {

struct Undrawn : Q5NTextureRenderer {
    void setTexture(const std::string&) override { }
    void onDraw(unsigned char*, unsigned) override { }
};

// Sets up sparks that use every feature of particles.
void light(Q5NEmitter& emitter, int particles)
{
    std::vector<float> fades { 0, 1, 1, 0.5f, 0 };
    emitter.maxParticles = particles;
    emitter.worldSpace = false;
    auto bursts = std::make_unique<Q5NBurstsRate>();
    // A single burst at 0 asks for all particles at once.
    bursts->setKeyCounts({ 0 }, { particles });
    emitter.setRate(std::move(bursts));
    emitter.setEmitShape(std::make_unique<Q5NEllipseShape>());
    emitter.setRenderer(std::make_unique<Undrawn>());
    // Lives are far longer than the 201 rounds of 1/30 s, so the number of particles stays the
    // same throughout.
    emitter.getParticleOption().life.setValue(1e6f, 1e6f);
    emitter.getParticleOption().affector.alignToDirection = true;
    auto& later = emitter.getParticleAffector();
    later.gravity.setValue(200, 100);
    later.alphaCurve.curve = fades;
    for (int i = 0; i < AffectorOptions; ++i)
        later.affector[AffectorOption(i)].curve = fades;
    emitter.active();
    // This first update isn't part of the measured time, so the rounds don't include the start of
    // the emitter.
    emitter.update(1 / 30.0f);
}

// Measures how long it takes to prepare 5,000 particles for a frame. The drawing itself isn't included.
Measure frame()
{
    constexpr int kEmitters = 10, kEach = 500;
    Q5NParticleSystem::SetParticlePoolSize(kEmitters * kEach);
    Q5NParticleSystem::SetRenderBuffer(128000);
    // Declared before the emitters, so that it outlives their pointers to it.
    Q5NTransform node;
    node.setLocalRotate(30);
    Q5NEmitter emitters[kEmitters];
    for (auto& emitter : emitters) {
        emitter.getTransform().setParentTransform(&node);
        light(emitter, kEach);
    }
    return median(
        [&] {
            for (auto& emitter : emitters) {
                emitter.update(1 / 30.0f);
                emitter.draw();
            }
        },
        200);
}

}

void addParticleCases(Bench& bench)
{
    bench.add("particles.frame", frame);
}
