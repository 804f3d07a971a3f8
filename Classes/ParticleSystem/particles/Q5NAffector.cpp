/*
 * Computes the values of emitters and particles from ranges and curves. InitializeRatio draws a
 * ratio for each option once, and update then evaluates the options at time t with these ratios,
 * so a particle keeps its place within a range for as long as its ratios stay. The settings
 * themselves aren't changed by this; the results go into the data objects. InitializeRatio must
 * therefore come before update.
 */
#include "ParticleSystem/particles/Q5NAffector.h"

#include "ParticleSystem/particles/Q5NParticle.h"

namespace Q5NParticles {

namespace {
// Options that share a ratio vary together: a particle can be both the largest and the fastest.
// The others take a random number here, so the order of the calls affects what a seed reproduces.
float ratioOf(bool shared, float ratio)
{
    return shared ? ratio : Q5Math::Randomf(0, 1);
}
}

Q5NAffector::Q5NAffector()
{
    m_options[ScaleX].setValue(1, 1);
    m_options[ScaleY].setValue(1, 1);
}

Q5NAffector::Q5NAffector(float all)
{
    for (auto& option : m_options)
        option.setValue(all, all);
}

void Q5NAffector::InitializeRatio(Q5NAffectorData& data, float sharedRatio) const
{
    for (size_t i = 0; i < m_options.size(); ++i)
        data.ratios[i] = ratioOf(m_options[i].sharedRatio, sharedRatio);
    data.velocity = Q5Pose::still();
}

void Q5NAffector::update(Q5NAffectorData& data, float t) const
{
    // Offset and velocity are computed afresh from t, not added to the previous values.
    auto value = [&](AffectorOption i) { return m_options[i].getValue(data.ratios[i], t); };
    data.offset = { { value(PositionX), value(PositionY) }, { value(ScaleX), value(ScaleY) }, value(Rotation) };
    data.velocity = { { value(VelocityX), value(VelocityY) }, { value(ScaleSpeedX), value(ScaleSpeedY) },
        value(AngularVelocity) };
}

Q5NParticleOption::Q5NParticleOption()
{
    affector[VelocityX].setValue(100, 50);
    affector[VelocityY].setValue(100, 50);
}

void Q5NParticleOption::InitializeParticle(Q5NParticle& particle, float t) const
{
    // The seed must be drawn first, because it serves as the shared ratio for life, colour and the
    // affector's options.
    particle.seed = Q5Math::Randomf(0, 1);
    float lifeRatio = ratioOf(life.sharedRatio, particle.seed);
    float colorRatio = ratioOf(sharedColorRatio, particle.seed);
    affector.InitializeRatio(particle.spawnData, particle.seed);
    affector.update(particle.spawnData, t);
    particle.alignToDirection = affector.alignToDirection;
    particle.life = life.getValue(lifeRatio, t);
    particle.startColor = Q5NColor::Lerp(colorB, colorA, colorRatio);
}

void Q5NParticleAffector::InitializeRatio(Q5NParticleAffectorData& data, float seed) const
{
    data.colorRatio = ratioOf(sharedColorRatio, seed);
    data.ratio = ratioOf(gravity.sharedRatio, seed);
    affector.InitializeRatio(data.affectorData, seed);
}

void Q5NParticleAffector::update(Q5NParticleAffectorData& data, float t) const
{
    affector.update(data.affectorData, t);
    data.gravity = gravity.getValue(data.ratio, t);
    // The colour depends on the ratio alone, not on t.
    data.color = Q5NColor::Lerp(colorFrom, colorTo, data.colorRatio);
    // The ratio is fixed at 0, so the curve gives particles of the same t the same alpha. Without
    // a curve, alpha is 1.
    data.alpha = alphaCurve.isCurveEnable() ? alphaCurve.getValue(0, t) : 1;
}

}
