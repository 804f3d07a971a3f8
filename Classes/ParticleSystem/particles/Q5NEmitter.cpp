/*
 * Runs an emitter from activation to its last particle and sets up what all emitters share. While
 * it runs, `update` advances the clock, moves the emitter, asks the rate for new particles, then
 * ages and moves the living ones; `draw` turns the same list into vertices. Particles are borrowed
 * from the pool, so they go back through `DestroyParticle`, and the pool must exist before any can
 * appear.
 */
#include "ParticleSystem/particles/Q5NEmitter.h"

#include <algorithm>

namespace Q5NParticles {

void Q5NParticleSystem::Initialize()
{
    Q5Math::RandomSeed(0);
}

void Q5NParticleSystem::SetParticlePoolSize(int count)
{
    Q5NParticlePool::CreateParticlePool(count);
}

void Q5NParticleSystem::SetRenderBuffer(unsigned bytes)
{
    Q5NAbstractRenderer::CreateBuffer(int(bytes));
}

void Q5NParticleSystem::SetRandomSeed(int seed)
{
    Q5Math::RandomSeed(uint32_t(seed));
}

void Q5NParticleSystem::Destroy()
{
    Q5NAbstractRenderer::DestroyBuffer();
    // This frees the elements that emitters have in their lists, so they must be stopped first.
    Q5NParticlePool::DestroyParticlePool();
}

void Q5NEmitter::active()
{
    stop();
    if (!m_emitShape || !m_rate || !m_renderer)
        return;
    m_activeTime = 0;
    m_renderer->onActive();
    m_rate->onActive();
    m_motion = Q5Pose::still();
    m_affector.InitializeRatio(m_affectorData, Q5Math::Randomf(0, 1));
    m_running = true;
}

void Q5NEmitter::stop()
{
    m_running = false;
    while (m_head)
        DestroyParticle(m_head);
}

bool Q5NEmitter::isActive() const
{
    return m_running && (m_activeTime < getTotalTime() || m_particleCount > 0);
}

// Advances the emitter's time. Returns whether it moves and emits in this frame.
bool Q5NEmitter::UpdateLifeTime(float dt)
{
    // With a delay of 1, a duration of 5 and a step of 0.1, a time of 6.1 becomes 1.2: the
    // overshoot carries into the next cycle. Without `loop`, the clock stands still while the
    // living particles play out.
    if (m_activeTime > getTotalTime()) {
        if (loop)
            m_activeTime += dt - duration; // the start delay isn't repeated
        return loop;
    }
    // Compared before the step is added, so the frame in which the delay runs out doesn't emit
    // yet.
    bool started = m_activeTime >= startDelay;
    m_activeTime += dt;
    return started;
}

void Q5NEmitter::UpdateTransform(float dt)
{
    m_affector.update(m_affectorData, getEmitTime() / duration);
    m_motion = m_motion + m_affectorData.velocity * dt;
    m_transform.setLocal(m_affectorData.offset + m_motion);
}

void Q5NEmitter::update(float dt)
{
    if (!m_running)
        return;
    if (UpdateLifeTime(dt)) {
        UpdateTransform(dt);
        // A full emitter doesn't ask the rate at all. A due burst therefore waits for room, but
        // once the rate has answered, particles above the limit are dropped.
        if (m_particleCount < maxParticles)
            CreateNewParticles(std::min(m_rate->getGenerateCount(*this), maxParticles - m_particleCount));
    }
    for (auto* element = m_head; element;) {
        auto* next = element->next;
        auto& particle = element->particle;
        // Keeps the overshoot: with a life of 2, an age of 2.05 becomes 0.05. With a life of 0,
        // nothing changes and the particle is destroyed below.
        if (!particle.isActive() && m_particleOption.loopParticle)
            particle.age -= particle.life;
        if (particle.isActive()) {
            particle.update(dt);
            m_particleAffector.update(particle.lifeData, particle.lifeTime());
            particle.UpdateTransform();
        } else
            DestroyParticle(element);
        element = next;
    }
}

void Q5NEmitter::CreateNewParticles(int count)
{
    for (; count > 0; --count) {
        auto* element = Q5NParticlePool::Takeout();
        if (!element)
            return;
        element->next = nullptr;
        element->prev = m_tail;
        (m_tail ? m_tail->next : m_head) = element;
        m_tail = element;
        ++m_particleCount;
        InitParticle(element->particle);
    }
}

// Keep the order in which random numbers are taken here, or existing effects would look different.
void Q5NEmitter::InitParticle(Q5NParticle& particle)
{
    // Pool elements still hold the values of their previous use.
    particle.age = particle.pendingStep = 0;
    particle.motion = Q5Pose::still();
    m_particleOption.InitializeParticle(particle, getEmitTime() / duration);

    auto [place, angle] = m_emitShape->InitPosition();
    float radians = angle * kPi / 180;
    Q5Vector2 direction { Q5Math::cosf(radians), Q5Math::sinf(radians) };
    if (worldSpace) {
        place = m_transform.TransformVector(place);
        // Subtracting the emitter's position leaves only its rotation and scale in the direction.
        direction = Q5Vector2::Normalized(m_transform.TransformVector(direction) - m_transform.getWorldPosition());
    }
    particle.transform.setParentTransform(worldSpace ? nullptr : &m_transform);
    particle.direction = direction;
    particle.origin = place;
    m_particleAffector.InitializeRatio(particle.lifeData, particle.seed);
}

void Q5NEmitter::DestroyParticle(Q5NParticleLike* element)
{
    (element->prev ? element->prev->next : m_head) = element->next;
    (element->next ? element->next->prev : m_tail) = element->prev;
    --m_particleCount;
    Q5NParticlePool::Takein(element);
}

void Q5NEmitter::draw()
{
    if (!m_renderer)
        return;
    // Bytes for the indices of a particle; all indices are written after the last vertex.
    constexpr int kIndexBytes = 12;
    auto* buffer = Q5NAbstractRenderer::getBuffer();
    int used = 0, room = Q5NAbstractRenderer::getBufferSize();
    auto emitterSpace = m_transform.WorldMatrix3x3();
    for (auto* element = m_head; element; element = element->next) {
        auto& particle = element->particle;
        // Reserves the index space before the vertices are written. A quad takes 128 + 12 bytes,
        // so a buffer of 280 bytes holds exactly two. When the next one doesn't fit, the newest
        // particles stay undrawn, as the list starts with the oldest.
        room -= kIndexBytes;
        int written = m_renderer->toBuffer(buffer + used, room - used, particle.age);
        if (!written)
            break;
        auto place = particle.transform.LocalMatrix3x3();
        if (particle.transform.getParentTransform())
            place = emitterSpace * place;
        auto* vertices = reinterpret_cast<Q5NVertex*>(buffer + used);
        for (auto* vertex = vertices; vertex < vertices + written / int(sizeof(Q5NVertex)); ++vertex) {
            auto [x, y] = place.MultiplyVector({ vertex->x, vertex->y });
            auto& color = particle.color;
            *vertex = { x, y, color.r, color.g, color.b, color.a, vertex->u, vertex->v };
        }
        used += written;
    }
    m_renderer->onDraw(buffer, unsigned(used));
}

}
