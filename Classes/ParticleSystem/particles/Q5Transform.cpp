/*
 * Combines a local scale, rotation and position with those of the parents by walking up the chain
 * on each call. Nothing is cached, so a parent's change takes effect at once.
 */
#include "ParticleSystem/particles/Q5Transform.h"

namespace Q5NParticles {

Q5Vector2 Q5Transform::getWorldScale() const
{
    return m_parent ? m_local.scale * m_parent->getWorldScale() : m_local.scale;
}

float Q5Transform::getWorldRotate() const
{
    return m_local.rotation + (m_parent ? m_parent->getWorldRotate() : 0);
}

Q5Matrix3x3 Q5Transform::LocalMatrix3x3() const
{
    auto& [position, scale, rotation] = m_local;
    float c = Q5Math::cosf(rotation * kRadians), s = Q5Math::sinf(rotation * kRadians);
    // The three groups are where the x axis, the y axis and the origin end up.
    return { { scale.x * c, scale.x * s, 0, -scale.y * s, scale.y * c, 0, position.x, position.y, 1 } };
}

Q5Matrix3x3 Q5Transform::WorldMatrix3x3() const
{
    return m_parent ? m_parent->WorldMatrix3x3() * LocalMatrix3x3() : LocalMatrix3x3();
}

Q5Vector2 Q5Transform::TransformVector(const Q5Vector2& point) const
{
    auto placed = Q5Vector2::Rotate(point * m_local.scale, m_local.rotation) + m_local.position;
    return m_parent ? m_parent->TransformVector(placed) : placed;
}

Q5Vector2 Q5Transform::TransformNomDirection(const Q5Vector2& direction) const
{
    auto turned = Q5Vector2::Rotate(direction * m_local.scale, m_local.rotation);
    // Only the topmost transform normalizes, so the scales of all levels still influence the
    // direction.
    return m_parent ? m_parent->TransformNomDirection(turned) : Q5Vector2::Normalized(turned);
}

}
