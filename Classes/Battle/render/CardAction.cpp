/*
 * Changes a CardSprite's shape over time, or spawns fading copies of its picture. On a target of
 * another type, these actions have no visible effect.
 */
#include "Battle/render/CardAction.h"

#include "Battle/render/CardSprite.h"
#include "engine/action/actions.h"
#include "engine/draw/sprite.h"
#include "Framework/CGame.h"
#include "Framework/ZQView.h"

using namespace engine;

CardAction* CardAction::create(float duration, float w, float h)
{
    auto* action = make<CardAction>(duration);
    action->m_to = { w, h };
    return action;
}

void CardAction::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    // Reads the shape when the action starts, not when it's created, so in a sequence the lean
    // goes on from where the previous action left it.
    if (auto* card = as<CardSprite>(target))
        m_from = { card->getTrapezoidW(), card->getTrapezoidH() };
}

void CardAction::update(float t)
{
    Point now = m_from * (1 - t) + m_to * t;
    if (auto* card = as<CardSprite>(getTarget()))
        card->setTrapezoid(now.x, now.y);
}

CardActionFightReady* CardActionFightReady::create(float duration, float a, float b)
{
    auto* action = make<CardActionFightReady>(duration);
    action->m_amount = { a, b };
    return action;
}

void CardActionFightReady::update(float t)
{
    // Unlike CardAction, this begins at 0 whatever the card's present state, and reaches the full
    // amounts at t = 1.
    if (auto* card = as<CardSprite>(getTarget()))
        card->setFightReady(m_amount.x * t, m_amount.y * t);
}

void CardActionShadow::update(float)
{
    auto* card = as<CardSprite>(getTarget());
    auto* view = CGame::Instance()->TopView();
    if (!card || !view)
        return;
    auto* shadow = Sprite::create(card->getTexture());
    shadow->setScale(10000);
    shadow->setPosition(500, 500);
    view->addChild(shadow);
    // Each copy removes itself after 0.4 s, so at 60 frames per second about 24 exist at once.
    shadow->runAction(
        Sequence::create(Spawn::create(FadeOut::create(0.4f), ScaleTo::create(0.4f, 0.8f)), RemoveSelf::create()));
}
