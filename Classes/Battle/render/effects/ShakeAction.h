#pragma once

#include "engine/action/action.h"

// Wobbles a node in four steps. It ends at the rotation that it had, and at scale 1 whatever that was before.
class ShakeAction : public engine::IntervalAction {
public: // nothing in the game uses DoEnd
    // Every shake is equally strong. The end values are only for `DoEnd`. With `resetShakeRoot` the battle's field is
    // put straight afterwards.
    static ShakeAction* create(float duration, float strength, float endRotation, float endScale, bool resetShakeRoot);

    void DoEnd(engine::Node* node) const; // for callers; the action never does it by itself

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

// As long as so many shakes, of which only the first is hard: a whole picture that swings on and on flickers.
engine::Action* quake(ShakeAction* shake, int shakes);
