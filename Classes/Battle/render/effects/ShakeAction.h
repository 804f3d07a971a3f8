#pragma once

#include "engine/action/action.h"

// Wobbles a node in four steps. It ends at its original rotation, but always at scale 1.
class ShakeAction : public engine::IntervalAction {
public: // nothing in the game uses DoEnd
    // `strength` has no effect. The end values are only for `DoEnd`. `resetShakeRoot` resets the battle's field
    // afterwards.
    static ShakeAction* create(float duration, float strength, float endRotation, float endScale, bool resetShakeRoot);

    void DoEnd(engine::Node* node) const; // for callers; the action itself never calls it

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

// Lasts as long as so many shakes, but only the first is hard: a whole picture that keeps swinging flickers.
engine::Action* quake(ShakeAction* shake, int shakes);
