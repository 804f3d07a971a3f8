#pragma once

#include "ParticleSystem/particles/Q5Math.h"

namespace Q5NParticles {

// A position, a scale and a rotation. A Q5Pose can also contain the speeds at which these three change, or the factors
// by which they are multiplied.
struct Q5Pose {
    Q5Vector2 position;
    Q5Vector2 scale { 1, 1 };
    float rotation = 0;

    static constexpr Q5Pose still() { return { {}, { 0, 0 }, 0 }; }
    Q5Pose operator+(const Q5Pose& o) const
    {
        return { position + o.position, scale + o.scale, rotation + o.rotation };
    }
    Q5Pose operator*(const Q5Pose& o) const
    {
        return { position * o.position, scale * o.scale, rotation * o.rotation };
    }
    Q5Pose operator*(float factor) const { return { position * factor, scale * factor, rotation * factor }; }
};

// A pose relative to the pose of a parent. Each effect node, emitter and particle has a transform.
class Q5Transform {
public:
    void setLocal(const Q5Pose& pose) { m_local = pose; }
    void setLocalPosition(const Q5Vector2& position) { m_local.position = position; }
    void setLocalPosition(float x, float y) { setLocalPosition({ x, y }); }
    void setLocalScale(float x, float y) { m_local.scale = { x, y }; }
    void setLocalRotate(float degrees) { m_local.rotation = degrees; }
    const Q5Vector2& getLocalPosition() const { return m_local.position; }
    const Q5Vector2& getLocalScale() const { return m_local.scale; }
    float getLocalRotate() const { return m_local.rotation; }

    void setParentTransform(const Q5Transform* parent) { m_parent = parent; }
    const Q5Transform* getParentTransform() const { return m_parent; }

    Q5Vector2 getWorldPosition() const { return TransformVector({}); }
    Q5Vector2 getWorldScale() const;
    float getWorldRotate() const;
    Q5Matrix3x3 LocalMatrix3x3() const;
    Q5Matrix3x3 WorldMatrix3x3() const;
    Q5Vector2 TransformVector(const Q5Vector2& point) const; // converts to world space
    // Converts to world space; the result has length 1.
    Q5Vector2 TransformNomDirection(const Q5Vector2& direction) const;

private:
    Q5Pose m_local;
    const Q5Transform* m_parent = nullptr;
};

using Q5NTransform = Q5Transform;

}
