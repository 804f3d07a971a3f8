/*
 * Ages and moves single particles, and keeps the free ones in a queue. `update` must run before
 * `UpdateTransform`, which uses the new age and the step stored there.
 */
#include "ParticleSystem/particles/Q5NParticle.h"

#include <memory>

namespace Q5NParticles {

void Q5NParticle::update(float dt)
{
    // Adds the previous step, so a particle is first shown at age 0. Steps of 0.02 and 0.03 give
    // the ages 0 and 0.02.
    age += pendingStep;
    pendingStep = dt;
}

void Q5NParticle::UpdateTransform()
{
    if (!isActive())
        return;
    auto& factors = lifeData.affectorData;
    auto speed = spawnData.velocity * factors.velocity;
    speed.position = speed.position * direction;
    if (lifeData.gravity != 0) { // gravity pulls down on the screen, even if the emitter is rotated
        auto* parent = transform.getParentTransform();
        // In the space of a parent turned by 90 degrees, down is at 270 - 90 = 180 degrees.
        float down = (270 - (parent ? parent->getWorldRotate() : 0)) * kPi / 180;
        speed.position += Q5Vector2 { Q5Math::cosf(down), Q5Math::sinf(down) } * (age * lifeData.gravity);
    }

    auto offset = spawnData.offset * factors.offset;
    offset.position += origin;
    if (alignToDirection) {
        // A particle at rest has no direction of movement, so its starting direction is used.
        auto& along = speed.position == Q5Vector2::zero ? direction : speed.position;
        offset.rotation += Q5Math::atanf(along.x, along.y) * 180 / kPi;
    }

    motion = motion + speed * pendingStep;
    transform.setLocal(motion + offset);
    color = Q5NColor::Lerp(startColor, lifeData.color, lifeTime());
    color.a *= lifeData.alpha;
}

namespace Q5NParticlePool {

namespace {
// Never destroyed, because emitters may still return their particles while the program exits.
auto& pool = *new std::unique_ptr<Q5NParticleLike[]>;
Q5NParticleLike *first = nullptr, *last = nullptr;
}

void CreateParticlePool(int count)
{
    DestroyParticlePool();
    pool = std::make_unique<Q5NParticleLike[]>(size_t(count));
    for (int i = 0; i < count; ++i)
        Takein(&pool.get()[i]);
}

void DestroyParticlePool()
{
    pool.reset();
    first = last = nullptr;
}

Q5NParticleLike* Takeout()
{
    auto* element = first;
    if (element)
        first = element->poolNext;
    return element;
}

void Takein(Q5NParticleLike* element)
{
    // `Takeout` leaves `last` unchanged when the queue runs empty, so only `first` tells whether
    // there is an element to append to.
    element->poolNext = nullptr;
    (first ? last->poolNext : first) = element;
    last = element;
}

}

}
