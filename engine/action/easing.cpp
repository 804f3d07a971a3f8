/*
 * Wraps an interval action and bends its progress with a curve, while the duration stays the same.
 * The wrapper gets a progress from 0 to 1, maps it through the curve and hands the result to the
 * inner action, which it also starts and stops. On the way a curve may leave the range from 0 to
 * 1, but the last step passes on exactly 1.
 */
#include "engine/action/actions.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {
// A negative base with a fractional exponent would give NaN, so negative progress counts as 0.
float power(float t, float exponent)
{
    return std::pow(std::max(t, 0.0f), exponent); // `t` can be negative if one easing is inside another
}

float in(float t, float rate)
{
    return power(t, rate);
}

float out(float t, float rate)
{
    return power(t, 1 / rate);
}

float expIn(float t, float)
{
    return std::exp2(10 * (t - 1));
}

float expOut(float t, float)
{
    return 1 - std::exp2(-10 * t);
}

float backIn(float t, float)
{
    // Dips below 0 until `t` is about 0.63: at 0.5 it gives 0.25 * (1.35079 - 1.70158), about
    // -0.088.
    return t * t * (2.70158f * t - 1.70158f);
}

// Four parabolas, each lower than the one before.
float bounceOut(float t, float)
{
    constexpr float kStep = 1 / 2.75f, kSteepness = 7.5625f;
    struct Arc {
        float end, middle, height;
    };
    // Neighbouring arcs meet at 1: at `kStep` the first gives 7.5625 / (2.75 * 2.75) = 1 and the
    // second 0.25 + 0.75.
    constexpr Arc kArcs[] = { { kStep, 0, 0 }, { 2 * kStep, 1.5f * kStep, 0.75f },
        { 2.5f * kStep, 2.25f * kStep, 0.9375f }, { 1, 2.625f * kStep, 0.984375f } };
    auto* arc = std::ranges::find_if(kArcs, [t](auto& a) { return t < a.end; });
    if (arc == std::end(kArcs))
        return 1;
    float x = t - arc->middle;
    return kSteepness * x * x + arc->height;
}

float bounceIn(float t, float)
{
    return 1 - bounceOut(1 - t, 1);
}
}

Ease* Ease::ease(Action* inner, Curve curve, float rate, bool mirrored)
{
    auto* interval = inner ? as<IntervalAction>(inner->asPart()) : nullptr;
    if (!interval)
        return nullptr;
    auto* action = make<Ease>(interval->getDuration());
    action->m_inner = interval;
    action->m_curve = curve;
    action->m_rate = rate;
    action->m_mirrored = mirrored;
    return action;
}

void Ease::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    m_inner->startWithTarget(target);
}

void Ease::stop()
{
    if (m_inner->getTarget())
        m_inner->stop();
    IntervalAction::stop();
}

void Ease::update(float t)
{
    if (t != 1) {
        // Mirroring swaps easing in and easing out: for t * t at 0.25 it gives 1 - 0.75 * 0.75 =
        // 0.4375 instead of 0.0625.
        t = m_mirrored ? 1 - m_curve(1 - t, m_rate) : m_curve(t, m_rate);
        if (t == 1)
            t = std::nextafter(t, 0.0f); // a value of exactly 1 is reserved for the last step
    }
    m_inner->update(t);
}

Action* Ease::copyWithZone() const
{
    return copied(ease(m_inner->copyWithZone(), m_curve, m_rate, m_mirrored));
}

Action* Ease::reverse() const
{
    // Flipping the mirror too makes the reversed action retrace the same path backwards.
    return copied(ease(m_inner->reverse(), m_curve, m_rate, !m_mirrored));
}

Ease* EaseIn::create(Action* action, float rate)
{
    return ease(action, in, rate);
}

Ease* EaseOut::create(Action* action, float rate)
{
    return ease(action, out, rate);
}

Ease* ExpIn::create(Action* action)
{
    return ease(action, expIn);
}

Ease* ExpOut::create(Action* action)
{
    return ease(action, expOut);
}

Ease* BackIn::create(Action* action)
{
    return ease(action, backIn);
}

Ease* BounceIn::create(Action* action)
{
    return ease(action, bounceIn);
}

Ease* BounceOut::create(Action* action)
{
    return ease(action, bounceOut);
}

}
