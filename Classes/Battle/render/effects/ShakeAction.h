#pragma once

#include "engine/action/action.h"

// Shakes a node in four steps. At the end the node has its original rotation again, but its scale is set to 1.
class ShakeAction : public engine::IntervalAction {
public:
    // `strength` has no effect. endRotation and endScale are only used by `DoEnd`. If `resetShakeRoot` is true, the
    // battle's field gets its normal rotation and scale back after the shaking.
    static ShakeAction* create(float duration, float strength, float endRotation, float endScale, bool resetShakeRoot);

    void DoEnd(engine::Node* node) const; // gives the node endRotation and endScale at once

    void startWithTarget(engine::Node* target) override;
    void stop() override;
    void update(float t) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;

private:
    engine::Ref<IntervalAction> m_wobble;
    float m_strength = 0;
    float m_endRotation = 0;
    float m_endScale = 0;
    bool m_resetShakeRoot = false;
};

// Replaces a series of `shakes` equal shakes, which would make the whole picture flicker. Only the first shake is
// played. For the rest of the time, the node trembles gently.
engine::Action* quake(ShakeAction* shake, int shakes);
