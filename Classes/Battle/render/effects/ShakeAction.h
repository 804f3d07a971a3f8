#pragma once

#include "engine/action/action.h"

// Shakes a node in four steps. At the end the node has its original rotation again, but its scale is set to 1.
class ShakeAction : public engine::IntervalAction {
public:
    // `strength` has no effect. endRotation and endScale are only used by `DoEnd`. `resetShakeRoot` resets the battle's
    // field afterwards.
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

// Shakes once, then trembles gently for as long as the remaining shakes would take. If the whole picture kept swinging,
// it would flicker.
engine::Action* quake(ShakeAction* shake, int shakes);
