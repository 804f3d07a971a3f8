/*
 * Computes the frame-by-frame state of three timed effects: a move with a resize, a fall and a
 * trail. For each, create() stores the parameters, startWithTarget() prepares the start where
 * that's needed, and update() turns the progress t, from 0 to 1, into what is seen. The move and
 * the fall are computed from stored points, not from the previous frame, so skipped frames cause
 * no drift. The trail adds one copy per update, so its density depends on the frame rate.
 */
#include "Battle/render/effects/EffectActions.h"

#include "engine/action/actions.h"

#include <cmath>

using namespace engine;

ContentSizeAction* ContentSizeAction::create(float duration, const Rect& from, const Rect& to)
{
    auto* action = make<ContentSizeAction>(duration);
    action->m_from = from;
    action->m_to = to;
    return action;
}

void ContentSizeAction::update(float t)
{
    auto* target = getTarget();
    if (!target)
        return;
    target->setPosition(std::lerp(m_from.origin.x, m_to.origin.x, t), std::lerp(m_from.origin.y, m_to.origin.y, t));
    target->setContentSize(
        { std::lerp(m_from.size.width, m_to.size.width, t), std::lerp(m_from.size.height, m_to.size.height, t) });
}

Action* ContentSizeAction::copyWithZone() const
{
    return copied(create(m_duration, m_from, m_to));
}

Action* ContentSizeAction::reverse() const
{
    return create(m_duration, m_to, m_from);
}

FreeFallAction* FreeFallAction::create(float duration, float height, Point landing)
{
    auto* action = make<FreeFallAction>(duration);
    action->m_point = landing;
    action->m_height = height;
    return action;
}

// With landing y 100 and height 80, m_point.y becomes 180 here, and update() goes from 180 through
// 170 at t = 0.5 to 100 at t = 1. A negative height leaves m_point at the landing point, and
// update() climbs from there.
void FreeFallAction::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    if (target && m_height > 0)
        m_point.y += m_height;
}

void FreeFallAction::update(float t)
{
    if (auto* target = getTarget())
        target->setPositionY(m_point.y - m_height * t * t * t);
}

Action* FreeFallAction::copyWithZone() const
{
    return copied(create(m_duration, m_height, m_point));
}

Action* FreeFallAction::reverse() const
{
    return create(m_duration, -m_height, m_point);
}

ShadowAction* ShadowAction::create(float duration, Color color, Texture* texture)
{
    auto* action = make<ShadowAction>(duration);
    action->m_color = color;
    action->m_texture = texture;
    return action;
}

void ShadowAction::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    m_trail = target && target->getParent() ? SpriteBatch::create(m_texture.get()) : nullptr;
    if (!m_trail)
        return;
    // Additive blending, so copies that overlap brighten each other.
    m_trail->setBlendFunc({ GL_ONE, GL_ONE });
    target->getParent()->addChild(m_trail, -10);
}

void ShadowAction::update(float t)
{
    if (!m_trail)
        return;
    // Removes the trail just before the end, along with copies that are still fading, so that none
    // stay behind in the parent. Later updates find m_trail null and return.
    if (t >= 0.98f) {
        m_trail->removeFromParent();
        m_trail = nullptr;
        return;
    }
    auto& target = *getTarget();
    auto* ghost = Sprite::create(m_texture.get());
    ghost->setPosition(target.getPosition());
    ghost->setScale(target.getScaleX(), target.getScaleY());
    ghost->setRotation(target.getRotation());
    ghost->setSkew(target.getSkewX(), target.getSkewY());
    ghost->setAnchorPoint({ 0.5f, 0 });
    ghost->setColor(m_color);
    ghost->setOpacity(200);
    ghost->runAction(Sequence::create(FadeOut::create(0.4f), RemoveSelf::create()));
    m_trail->addChild(ghost);
}

Action* ShadowAction::copyWithZone() const
{
    return copied(create(m_duration, m_color, m_texture));
}

Action* ShadowAction::reverse() const
{
    // The trail depends on the node's own movement, so it's the same in both directions.
    return create(m_duration, m_color, m_texture);
}
