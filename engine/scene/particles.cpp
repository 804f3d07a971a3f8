/*
 * Simulates and draws the particles of an emitter node. While the node is on stage, the animation
 * list calls `update` once a frame, which moves the particles, drops the expired ones and emits
 * new ones; `draw` then turns the rest into quads. Positions are stored in the space chosen by the
 * position type, so `emit` converts into it and `draw` converts back. All emitters share one
 * budget of particles, from which `takeRoom` reserves a part for each.
 */
#include "engine/scene/particles.h"

#include "engine/base/log.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>

namespace engine {

namespace {
constexpr float kRadians = std::numbers::pi_v<float> / 180;
constexpr int kMost = 10000;
int roomLeft = 5 * kMost; // how many more particles all emitters together may have

// Returns a random value in the range. Doesn't use `Random`, which decides the game's results and therefore
// mustn't be called a different number of times on a slower phone.
float around(Particles::Range range)
{
    static std::minstd_rand numbers;
    return range.value + range.spread * std::uniform_real_distribution<float>(-1, 1)(numbers);
}

// For directions such as velocity and gravity, which are rotated and scaled but mustn't be
// shifted.
Point withoutPlace(const Transform& transform, Point vector)
{
    return transform.apply(vector) - Point { transform.tx, transform.ty };
}
}

Particles* Particles::create(const Config& config)
{
    auto* particles = create();
    particles->setConfig(config);
    return particles;
}

void Particles::setConfig(const Config& config)
{
    if (config.texture != m_config.texture)
        m_texture = TextureCache::load(config.texture);
    m_config = config;
    // `getConfig` returns the limited value, 10000 for a `max` of 20000. The share really granted
    // is in `m_room` and can be lower.
    m_config.max = std::clamp(config.max, 0, kMost);
    takeRoom(m_config.max);
    setBlendFunc(config.blend);
}

void Particles::takeRoom(int particles)
{
    // The old share goes back first, so that it counts as free: with 200 held and 100 left, a
    // request for 250 is granted and leaves 50. The destructor returns everything by asking for 0.
    roomLeft += m_room;
    m_room = std::min(particles, roomLeft);
    roomLeft -= m_room;
    if (m_room < particles)
        flaw("%d particles exceed the limit for all effects", particles - m_room);
    m_particles.reserve(size_t(m_room));
    m_quads.reserve(size_t(m_room));
}

void Particles::restart()
{
    m_particles.clear();
    m_elapsed = m_pending = 0;
    m_emitting = true;
}

// Particles and the emission state survive off stage, so a node that enters again goes on where it
// stopped.
void Particles::onEnter()
{
    Node::onEnter();
    play();
}

void Particles::onExit()
{
    halt();
    Node::onExit();
}

Transform Particles::toFollowedSpace() const
{
    switch (m_positionType) {
    case Grouped: return {};
    case Relative: return nodeToParent();
    default: return nodeToWorld();
    }
}

void Particles::update(float dt)
{
    auto place = toFollowedSpace();
    Point pull = withoutPlace(place, m_config.gravity) * dt;
    for (auto& particle : m_particles) {
        particle.age += dt;
        particle.velocity += pull;
        particle.position += particle.velocity * dt;
    }
    // Runs before the emission, so that expired particles make room for new ones in the same
    // frame.
    std::erase_if(m_particles, [](auto& particle) { return particle.age >= particle.life; });

    if (m_emitting) {
        m_elapsed += dt;
        // The cap keeps a long frame from queuing more particles than the emitter may have.
        m_pending = std::min(m_pending + m_config.rate * dt, float(m_room));
        // At a rate of 10, a pending 2.5 emits two particles, aged 0.15 and 0.05 seconds, and
        // carries 0.5 over to the next frame. Particles that find no room are dropped, not
        // postponed.
        for (; m_pending >= 1; --m_pending)
            if (m_particles.size() < size_t(m_room))
                emit(place, (m_pending - 1) / m_config.rate);
        if (m_config.duration >= 0 && m_elapsed >= m_config.duration)
            stop();
    }
    // Must stay last, since the node may lose its parent's reference here.
    if (!m_emitting && m_particles.empty() && m_config.autoRemove)
        removeFromParent();
}

// Creates a particle. New particles start at different times within a frame. `age` is how long ago this particle
// started.
void Particles::emit(const Transform& place, float age)
{
    Particle particle;
    particle.age = age;
    particle.life = around(m_config.life);
    // Such a particle would have expired within this frame. The check also keeps `life` above 0,
    // and `quadOf` divides by it.
    if (particle.life <= age)
        return;
    Point centre { getAnchorPoint().x * getContentSize().width, getAnchorPoint().y * getContentSize().height };
    Point offset { around({ 0, m_config.area.width }), around({ 0, m_config.area.height }) };
    particle.position = place.apply(centre + offset);
    float angle = around(m_config.angle) * kRadians, speed = around(m_config.speed);
    particle.velocity = withoutPlace(place, { std::cos(angle) * speed, std::sin(angle) * speed });
    particle.position += particle.velocity * age;
    // Sizes are single numbers, so they take the geometric mean of the scales: 4 across and 1 up
    // give 2.
    float scale = std::sqrt(std::abs(place.a * place.d - place.b * place.c));
    particle.startSize = std::max(around(m_config.startSize), 0.0f) * scale;
    particle.endSize = std::max(around(m_config.endSize), 0.0f) * scale;
    particle.spin = around(m_config.spin);
    m_particles.push_back(particle);
}

Quad Particles::quadOf(const Particle& particle) const
{
    float t = particle.age / particle.life;
    auto mix = [&](size_t i) { return std::lerp(m_config.startColor[i], m_config.endColor[i], t); };
    float alpha = std::clamp(mix(3), 0.0f, 1.0f) * float(getDisplayedOpacity()) / 255;
    // Colours are multiplied by alpha here: white at alpha 0.5 with a full tint gives 127.
    auto part = [&](size_t i, uint8_t tint) { return uint8_t(std::clamp(mix(i), 0.0f, 1.0f) * alpha * float(tint)); };
    Color tint = getDisplayedColor();
    Vertex corner;
    corner.r = part(0, tint.r);
    corner.g = part(1, tint.g);
    corner.b = part(2, tint.b);
    corner.a = uint8_t(alpha * 255);

    float half = std::lerp(particle.startSize, particle.endSize, t) / 2;
    float turn = -particle.spin * particle.age * kRadians;
    // `y` is `x` turned by a quarter, so the two span a rotated square around the particle's
    // position.
    Point x { std::cos(turn) * half, std::sin(turn) * half }, y { -x.y, x.x };
    Quad quad;
    for (int i = 0; i < 4; ++i) {
        // The corners run top left, bottom left, top right, bottom right.
        bool right = i >= 2, bottom = i % 2;
        auto at = particle.position + (right ? x : -x) + (bottom ? -y : y);
        quad[size_t(i)] = corner;
        quad[size_t(i)].x = at.x;
        quad[size_t(i)].y = at.y;
        quad[size_t(i)].u = right;
        quad[size_t(i)].v = bottom;
    }
    return quad;
}

void Particles::draw()
{
    if (!m_texture || m_particles.empty())
        return;
    m_quads.clear();
    for (auto& particle : m_particles)
        m_quads.push_back(quadOf(particle));
    // The inverse leads from the followed space back to the node's own, where the current
    // transform applies.
    gl::TransformScope place(gl::transform() * toFollowedSpace().inverse());
    gl::drawQuads(m_quads.data(), int(m_quads.size()), m_texture, getProgram(), getBlendFunc());
}

}
