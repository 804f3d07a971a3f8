#pragma once

#include "engine/action/action.h"
#include "engine/draw/sprite.h"

// Moves and resizes a node, from one rectangle to another.
class ContentSizeAction : public engine::IntervalAction {
public:
    static ContentSizeAction* create(float duration, const engine::Rect& from, const engine::Rect& to);

    void update(float t) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;

private:
    engine::Rect m_from, m_to;
};

// Lets a node fall to the landing point from `height` above it, faster and faster. If `height` is negative, the node
// rises from the landing point instead. Only the node's y changes.
class FreeFallAction : public engine::IntervalAction {
public:
    static FreeFallAction* create(float duration, float height, engine::Point landing);

    // Start each action only once. If the same action is started again, the node lands `height` points too high.
    void startWithTarget(engine::Node* target) override;
    void update(float t) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;

private:
    engine::Point m_point; // until the action starts, the landing point; from then on, the point where the node started
    float m_height = 0;
};

// Leaves a trail of fading copies behind a node, one for each frame. The node's anchor must be the middle of its lower
// edge.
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
