#pragma once

#include "engine/action/action.h"

// Lets a CardSprite lean, by changing its shape to a trapezoid. The reverse action makes the card a rectangle again.
class CardAction : public engine::IntervalAction {
public:
    static CardAction* create(float duration, float w, float h);
    static CardAction* create(float duration, float both) { return create(duration, both, both); }

    void startWithTarget(engine::Node* target) override;
    void update(float t) override;
    Action* copyWithZone() const override { return copied(create(m_duration, m_to.x, m_to.y)); }
    Action* reverse() const override { return create(m_duration, 1); }

private:
    engine::Point m_from, m_to;
};

// Lets a CardSprite crouch a bit deeper in every frame.
class CardActionFightReady : public engine::IntervalAction {
public:
    static CardActionFightReady* create(float duration, float a, float b);

    void update(float t) override;
    Action* copyWithZone() const override { return copied(create(m_duration, m_amount.x, m_amount.y)); }
    Action* reverse() const override { return create(m_duration, 0, 1); }

private:
    engine::Point m_amount;
};

// In every frame, adds a huge copy of the card's picture to the view that is on top. The copies shrink and fade away.
class CardActionShadow : public engine::IntervalAction {
public:
    static CardActionShadow* create(float duration) { return engine::make<CardActionShadow>(duration); }

    void update(float t) override;
    Action* copyWithZone() const override { return copied(create(m_duration)); }
    Action* reverse() const override { return create(m_duration); }
};
