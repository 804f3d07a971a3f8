#pragma once

#include "engine/action/action.h"
#include "engine/draw/sprite.h"

// Takes a node's position and content size from one rectangle to another.
class ContentSizeAction : public engine::IntervalAction {
public:
    static ContentSizeAction* create(float duration, const engine::Rect& from, const engine::Rect& to);

    void update(float t) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;

private:
    engine::Rect m_from, m_to;
};

// Drops a node from `height` above the landing point, faster and faster; a negative height lifts it from there. Only
// its y changes.
class FreeFallAction : public engine::IntervalAction {
public:
    static FreeFallAction* create(float duration, float height, engine::Point landing);

    void startWithTarget(engine::Node* target) override; // each restart begins and lands `height` higher
    void update(float t) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;

private:
    engine::Point m_point; // where it lands, until it's started; then where it began
    float m_height = 0;
};

// Leaves a trail of fading ghosts behind a node, one per frame. The node's anchor must be the middle of its lower edge.
class ShadowAction : public engine::IntervalAction {
public:
    static ShadowAction* create(float duration, engine::Color color, engine::Texture* texture);

    void startWithTarget(engine::Node* target) override;
    void update(float t) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;

private:
    engine::Color m_color;
    engine::Ref<engine::Texture> m_texture;
    engine::WeakRef<engine::SpriteBatch> m_trail;
};
