/*
 * Implements timed actions that change a node's position, scale, rotation, skew, opacity, colour,
 * visibility or progress. `create` stores the parameters, `startWithTarget` notes the node's
 * current value where one is needed, and `update` sets the value for the share `t` of the
 * duration. Actions with a target value overwrite what other code changes meanwhile, while the
 * relative ones work from the node's current value and keep such changes. Copies and reversed
 * actions are built from the parameters, not from the running state, so they can start afresh on
 * another node.
 */
#include "engine/action/actions.h"

#include "engine/draw/progress_timer.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {
// Returns exactly `a` for t = 0, and `b` for t = 1. Some easings pass a `t` below 0 or above 1.
Point between(Point a, Point b, float t)
{
    return { std::lerp(a.x, b.x, t), std::lerp(a.y, b.y, t) };
}

int between(int a, int b, float t)
{
    // Limits the result to the range of an opacity or colour channel, because an easing may
    // overshoot: from 100 to 200, t = 1.6 gives 260, which becomes 255.
    return std::clamp(int(std::lround(std::lerp(float(a), float(b), t))), 0, 255);
}

// Returns the height above the straight path at `t`, which runs from 0 to 1.
float hop(float t, float height, int jumps)
{
    // `part` is the progress within the current hop, and 4 * part * (1 - part) is a parabola that
    // is 0 at both ends and 1 in the middle. With 2 jumps, t = 0.25 gives part = 0.5 and the full
    // height. At t = 1 `part` is 0, so the node lands on the path.
    float part = std::fmod(t * float(jumps), 1.0f);
    return height * 4 * part * (1 - part);
}

Point scaleOf(const Node* node)
{
    return { node->getScaleX(), node->getScaleY() };
}

Point skewOf(const Node* node)
{
    return { node->getSkewX(), node->getSkewY() };
}
}

Place* Place::create(Point position)
{
    // With duration 0 the first step goes straight to update(1), so the node is placed at once.
    auto* action = make<Place>(0.0f);
    action->m_position = position;
    return action;
}

void Place::update(float)
{
    getTarget()->setPosition(m_position);
}

Action* Place::copyWithZone() const
{
    return copied(create(m_position));
}

MoveBy* MoveBy::create(float duration, Point delta)
{
    auto* action = make<MoveBy>(duration);
    action->m_delta = delta;
    return action;
}

void MoveBy::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    // Needed at every start. Without it, a second round would count from the first round's start,
    // and the node would jump back.
    m_share.begin(target->getPosition());
}

void MoveBy::update(float t)
{
    // `m_delta * t` is the whole change since the start, not that of this frame. Say x starts at 0
    // with a delta of 100, and is 50 at t = 0.5. If other code then moves it to 60, the start
    // shifts to 10 and the node ends at 110.
    getTarget()->setPosition(m_share.add(getTarget()->getPosition(), m_delta * t));
}

Action* MoveBy::copyWithZone() const
{
    return copied(create(m_duration, m_delta));
}

Action* MoveBy::reverse() const
{
    return copied(create(m_duration, -m_delta));
}

MoveTo* MoveTo::create(float duration, Point position)
{
    auto* action = make<MoveTo>(duration);
    action->m_end = position;
    return action;
}

void MoveTo::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    // Read at the start rather than in `create`, since the node may have moved in between.
    m_start = target->getPosition();
}

void MoveTo::update(float t)
{
    getTarget()->setPosition(between(m_start, m_end, t));
}

Action* MoveTo::copyWithZone() const
{
    return copied(create(m_duration, m_end));
}

JumpBy* JumpBy::create(float duration, Point delta, float height, int jumps)
{
    auto* action = make<JumpBy>(duration);
    action->m_delta = delta;
    action->m_height = height;
    action->m_jumps = jumps;
    return action;
}

void JumpBy::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    m_share.begin(target->getPosition());
}

void JumpBy::update(float t)
{
    // The hop has to be part of the change given to `m_share`. If it were added afterwards, the
    // next step would take it for a move by other code, and the heights would pile up.
    Point change = m_delta * t + Point { 0, hop(t, m_height, m_jumps) };
    getTarget()->setPosition(m_share.add(getTarget()->getPosition(), change));
}

Action* JumpBy::copyWithZone() const
{
    return copied(create(m_duration, m_delta, m_height, m_jumps));
}

Action* JumpBy::reverse() const
{
    // Only the path is turned round. The height keeps its sign, so the node still hops in the same
    // direction.
    return copied(create(m_duration, -m_delta, m_height, m_jumps));
}

JumpTo* JumpTo::create(float duration, Point position, float height, int jumps)
{
    auto* action = make<JumpTo>(duration);
    action->m_end = position;
    action->m_height = height;
    action->m_jumps = jumps;
    return action;
}

void JumpTo::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    m_start = target->getPosition();
}

void JumpTo::update(float t)
{
    // The hop is 0 at t = 1 for any whole number of jumps, so the node ends exactly on `m_end`.
    getTarget()->setPosition(between(m_start, m_end, t) + Point { 0, hop(t, m_height, m_jumps) });
}

Action* JumpTo::copyWithZone() const
{
    return copied(create(m_duration, m_end, m_height, m_jumps));
}

BezierTo* BezierTo::create(float duration, const BezierConfig& config)
{
    auto* action = make<BezierTo>(duration);
    action->m_config = config;
    return action;
}

void BezierTo::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    m_start = target->getPosition();
}

// Cubic Bézier curve. The four weights add up to 1: at t = 0.5 they are 1/8, 3/8, 3/8 and 1/8, and
// at t = 1 only `endPosition` counts. The control points are positions, not offsets from the
// start.
void BezierTo::update(float t)
{
    float u = 1 - t;
    getTarget()->setPosition(m_start * (u * u * u) + m_config.controlPoint1 * (3 * t * u * u)
        + m_config.controlPoint2 * (3 * t * t * u) + m_config.endPosition * (t * t * t));
}

Action* BezierTo::copyWithZone() const
{
    return copied(create(m_duration, m_config));
}

ScaleTo* ScaleTo::create(float duration, float x, float y)
{
    auto* action = make<ScaleTo>(duration);
    action->m_end = { x, y };
    return action;
}

void ScaleTo::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    m_start = scaleOf(target);
}

void ScaleTo::update(float t)
{
    Point scale = between(m_start, m_end, t);
    getTarget()->setScale(scale.x, scale.y);
}

Action* ScaleTo::copyWithZone() const
{
    return copied(create(m_duration, m_end.x, m_end.y));
}

ScaleBy* ScaleBy::create(float duration, float x, float y)
{
    auto* action = make<ScaleBy>(duration);
    action->m_factor = { x, y };
    return action;
}

void ScaleBy::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    // `m_start` is the scale without this action's share, and `m_last` is the scale it set last.
    // They differ from the first step on, unless the factor is 1.
    m_start = m_last = scaleOf(target);
}

void ScaleBy::update(float t)
{
    // Handles one axis. With start 2 and factor 3, t = 0.5 sets 4. If other code doubles that to
    // 8, the start becomes 4 and the action ends at 12. If `last` is 0 there is no ratio to take,
    // so a change made meanwhile is lost.
    auto axis = [t](float now, float factor, float& start, float& last) {
        if (last != 0)
            start *= now / last; // keeps the changes that other code has made meanwhile
        last = start * std::lerp(1.0f, factor, t);
    };
    Point now = scaleOf(getTarget());
    axis(now.x, m_factor.x, m_start.x, m_last.x);
    axis(now.y, m_factor.y, m_start.y, m_last.y);
    getTarget()->setScale(m_last.x, m_last.y);
}

Action* ScaleBy::copyWithZone() const
{
    return copied(create(m_duration, m_factor.x, m_factor.y));
}

Action* ScaleBy::reverse() const
{
    if (m_factor.x == 0 || m_factor.y == 0)
        return Action::reverse(); // a scale of 0 can't be undone by multiplying
    return copied(create(m_duration, 1 / m_factor.x, 1 / m_factor.y));
}

RotateTo* RotateTo::create(float duration, float degrees)
{
    auto* action = make<RotateTo>(duration);
    action->m_end = degrees;
    return action;
}

void RotateTo::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    m_start = target->getRotation();
    // The remainder lies between -180 and 180, which gives the shorter way: from 350 to 10 the
    // difference is -340, and the delta becomes 20.
    m_delta = std::remainder(m_end - m_start, 360.0f);
}

void RotateTo::update(float t)
{
    // The way round may end a full turn off, at 370 instead of 10 in that example. The last step
    // therefore sets the requested angle itself.
    getTarget()->setRotation(t == 1 ? m_end : m_start + m_delta * t);
}

Action* RotateTo::copyWithZone() const
{
    return copied(create(m_duration, m_end));
}

RotateBy* RotateBy::create(float duration, float degrees)
{
    auto* action = make<RotateBy>(duration);
    action->m_delta = degrees;
    return action;
}

void RotateBy::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    m_share.begin(target->getRotation());
}

void RotateBy::update(float t)
{
    // The angle isn't reduced to one turn, so a delta of 720 turns the node round twice.
    getTarget()->setRotation(m_share.add(getTarget()->getRotation(), m_delta * t));
}

Action* RotateBy::copyWithZone() const
{
    return copied(create(m_duration, m_delta));
}

Action* RotateBy::reverse() const
{
    return copied(create(m_duration, -m_delta));
}

SkewBy* SkewBy::create(float duration, float x, float y)
{
    auto* action = make<SkewBy>(duration);
    action->m_delta = { x, y };
    return action;
}

void SkewBy::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    m_share.begin(skewOf(target));
}

void SkewBy::update(float t)
{
    Point skew = m_share.add(skewOf(getTarget()), m_delta * t);
    getTarget()->setSkew(skew.x, skew.y);
}

Action* SkewBy::copyWithZone() const
{
    return copied(create(m_duration, m_delta.x, m_delta.y));
}

Action* SkewBy::reverse() const
{
    return copied(create(m_duration, -m_delta.x, -m_delta.y));
}

FadeTo* FadeTo::create(float duration, int opacity)
{
    auto* action = make<FadeTo>(duration);
    // Stored as given: `between` limits each value that is set.
    action->m_end = opacity;
    return action;
}

void FadeTo::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    m_start = target->getOpacity();
}

void FadeTo::update(float t)
{
    getTarget()->setOpacity(between(m_start, m_end, t));
}

Action* FadeTo::copyWithZone() const
{
    return copied(create(m_duration, m_end));
}

FadeIn* FadeIn::create(float duration)
{
    auto* action = make<FadeIn>(duration);
    // The fade begins at the node's current opacity, not at 0. A node that is already opaque shows
    // no change.
    action->m_end = 255;
    return action;
}

Action* FadeIn::copyWithZone() const
{
    return copied(create(m_duration));
}

Action* FadeIn::reverse() const
{
    return copied(FadeOut::create(m_duration));
}

FadeOut* FadeOut::create(float duration)
{
    // `m_end` is 0 by default, which is the opacity wanted here.
    return make<FadeOut>(duration);
}

Action* FadeOut::copyWithZone() const
{
    return copied(create(m_duration));
}

Action* FadeOut::reverse() const
{
    return copied(FadeIn::create(m_duration));
}

TintTo* TintTo::create(float duration, int red, int green, int blue)
{
    auto* action = make<TintTo>(duration);
    // The channels must be from 0 to 255, since the conversion wraps: 256 would become 0.
    action->m_end = { uint8_t(red), uint8_t(green), uint8_t(blue) };
    return action;
}

void TintTo::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    m_start = target->getColor();
}

void TintTo::update(float t)
{
    getTarget()->setColor({ uint8_t(between(m_start.r, m_end.r, t)), uint8_t(between(m_start.g, m_end.g, t)),
        uint8_t(between(m_start.b, m_end.b, t)) });
}

Action* TintTo::copyWithZone() const
{
    return copied(create(m_duration, m_end.r, m_end.g, m_end.b));
}

TintBy* TintBy::create(float duration, int red, int green, int blue)
{
    auto* action = make<TintBy>(duration);
    // Kept as int, not as a Color, because a change can be negative.
    action->m_delta[0] = red;
    action->m_delta[1] = green;
    action->m_delta[2] = blue;
    return action;
}

void TintBy::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    // Otherwise a second round would first subtract all that the previous one had added.
    std::ranges::fill(m_applied, 0);
}

void TintBy::update(float t)
{
    // Adds only the difference to what was applied before. With a delta of 100, t = 0.25 adds 25
    // and t = 0.5 adds another 25. Rounding the total instead of each difference keeps the sum at
    // 100. What the limits cut off is lost: 200 plus 100 gives 255, and the reversed action then
    // leads to 155.
    auto next = [&](uint8_t now, int part) {
        int change = int(std::lround(float(m_delta[part]) * t));
        return uint8_t(std::clamp(now + change - std::exchange(m_applied[part], change), 0, 255));
    };
    Color color = getTarget()->getColor();
    getTarget()->setColor({ next(color.r, 0), next(color.g, 1), next(color.b, 2) });
}

Action* TintBy::copyWithZone() const
{
    return copied(create(m_duration, m_delta[0], m_delta[1], m_delta[2]));
}

Action* TintBy::reverse() const
{
    return copied(create(m_duration, -m_delta[0], -m_delta[1], -m_delta[2]));
}

Blink* Blink::create(float duration, int blinks)
{
    auto* action = make<Blink>(duration);
    action->m_blinks = blinks;
    return action;
}

void Blink::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    m_wasVisible = target->isVisible();
}

void Blink::stop()
{
    // The action may be stopped while the node is hidden. This must come before the base call,
    // which clears the target.
    if (getTarget())
        getTarget()->setVisible(m_wasVisible);
    IntervalAction::stop();
}

void Blink::update(float t)
{
    // Each blink hides the node in its first half and shows it in the second. With 2 blinks it is
    // hidden until t = 0.25, visible until 0.5, and so on. At t = 1 the remainder is 0, which
    // would hide the node, so the last step restores its former state instead.
    getTarget()->setVisible(t == 1 ? m_wasVisible : std::fmod(t * float(m_blinks), 1.0f) >= 0.5f);
}

Action* Blink::copyWithZone() const
{
    return copied(create(m_duration, m_blinks));
}

Action* Blink::reverse() const
{
    // Blinking looks the same both ways, so a copy will do, without the warning of
    // Action::reverse().
    return copyWithZone();
}

ProgressFromTo* ProgressFromTo::create(float duration, float from, float to)
{
    auto* action = make<ProgressFromTo>(duration);
    action->m_from = from;
    action->m_to = to;
    return action;
}

void ProgressFromTo::update(float t)
{
    // On a node of another type the action changes nothing, but still takes its time.
    if (auto* progress = as<ProgressTimer>(getTarget()))
        progress->setPercentage(std::lerp(m_from, m_to, t));
}

Action* ProgressFromTo::copyWithZone() const
{
    return copied(create(m_duration, m_from, m_to));
}

Action* ProgressFromTo::reverse() const
{
    return copied(create(m_duration, m_to, m_from));
}

ProgressTo* ProgressTo::create(float duration, float percentage)
{
    auto* action = make<ProgressTo>(duration);
    action->m_to = percentage;
    return action;
}

void ProgressTo::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    if (auto* progress = as<ProgressTimer>(target))
        m_from = progress->getPercentage();
}

Action* ProgressTo::copyWithZone() const
{
    return copied(create(m_duration, m_to));
}

Action* ProgressTo::reverse() const
{
    // The inherited version would swap `m_from` and `m_to`, but `m_from` isn't known before the
    // action has started.
    return Action::reverse();
}

}
