/*
 * Plays a shake as a fixed sequence of turns and scalings, which create() builds and keeps in
 * m_wobble. The action itself only passes start, progress and stop on to that sequence, so both
 * must have the same duration. quake() stretches a single shake over the time of a whole series.
 */
#include "Battle/render/effects/ShakeAction.h"

#include "Battle/BattleMovie.h"
#include "engine/action/actions.h"

using namespace engine;

ShakeAction* ShakeAction::create(float duration, float strength, float endRotation, float endScale, bool resetShakeRoot)
{
    auto* shake = make<ShakeAction>(duration);
    shake->m_strength = strength;
    shake->m_endRotation = endRotation;
    shake->m_endScale = endScale;
    shake->m_resetShakeRoot = resetShakeRoot;

    // The turns must add up to 0, as 2 - 4 + 3 - 1 does, or each shake would leave the node
    // tilted.
    constexpr struct {
        float turn, scale;
    } kSteps[] = { { 2, 1.06f }, { -4, 1.04f }, { 3, 1.03f }, { -1, 1 } };
    float time = shake->getDuration() / std::size(kSteps);
    std::vector<Action*> steps;
    for (auto [turn, scale] : kSteps)
        steps.push_back(EaseOut::create(Spawn::create(RotateBy::create(time, turn), ScaleTo::create(time, scale)), 4));
    if (resetShakeRoot)
        steps.push_back(Call::create([] { BattleMovie::Instance()->ShockCallback(); }));
    shake->m_wobble = Sequence::create(steps);
    return shake;
}

void ShakeAction::DoEnd(Node* node) const
{
    if (!node)
        return;
    node->setRotation(m_endRotation);
    node->setScale(m_endScale);
}

void ShakeAction::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    m_wobble->startWithTarget(target);
}

void ShakeAction::stop()
{
    m_wobble->stop();
    IntervalAction::stop();
}

void ShakeAction::update(float t)
{
    m_wobble->update(t);
}

Action* ShakeAction::copyWithZone() const
{
    return copied(create(m_duration, m_strength, m_endRotation, m_endScale, m_resetShakeRoot));
}

Action* ShakeAction::reverse() const
{
    // Shakes in the same way, but without the callback that resets the battle's field.
    return create(m_duration, m_strength, m_endRotation, m_endScale, false);
}

Action* quake(ShakeAction* shake, int shakes)
{
    if (shakes <= 1)
        return Repeat::create(shake, shakes);
    // A tremor takes half as long as a shake, so two of them fill the time of each shake that is
    // left out. Three shakes of 0.4 seconds become 0.4 + 4 * 0.2 = 1.2 seconds.
    const float swing = shake->getDuration() / 4;
    auto* tremor = Sequence::create(RotateBy::create(swing, 0.5f), RotateBy::create(swing, -0.5f));
    return Sequence::create(shake, Repeat::create(tremor, 2 * (shakes - 1)));
}
