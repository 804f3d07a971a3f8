/*
 * Builds composite actions out of simpler ones and passes progress down to them. A sequence or
 * group turns its own progress into seconds, then into a progress for the parts that are due. A
 * part that has ended gets a last update with 1 and is stopped. Endless repetition works on
 * seconds through `step` instead. Starting or stopping a composite changes its `m_runs`, which is
 * compared after a part was called, because a callback can stop or restart the whole composite in
 * the middle of its update.
 */
#include "engine/action/actions.h"
#include "engine/base/log.h"

#include <algorithm>

// Control flow for actions: delays, calls, groups and repetitions.
namespace engine {

namespace {
constexpr double kRounding = 1e-5; // seconds; tolerance for times computed in single precision

// Drops null entries silently and endless actions with a log message, since the groups here need
// the duration of every part.
std::vector<Ref<IntervalAction>> timed(const std::vector<Action*>& actions)
{
    std::vector<Ref<IntervalAction>> all;
    for (auto* action : actions)
        if (auto* interval = action ? as<IntervalAction>(action->asPart()) : nullptr)
            all.push_back(interval);
        else if (action)
            logOnce("An endless action can't be part of another: it's left out");
    return all;
}

// Returns whether `part` is still running when its group has the progress `t`, from 0 to 1. `end` is the part's end in
// seconds, counted from the group's start. An easing can overshoot 1 and return, so a part whose end is also the
// group's end keeps running until `t` is exactly 1.
bool goesOn(const IntervalAction& part, double end, const IntervalAction& group, float t)
{
    double whole = group.getDuration();
    // A part without duration never goes on, so it gets its update with 1 as soon as its turn
    // comes. Callers can therefore divide by the duration when this returns true.
    return t != 1 && part.getDuration() > 0 && (t * whole < end - kRounding || end > whole - kRounding);
}
}

Delay* Delay::create(float duration)
{
    return make<Delay>(duration);
}

Action* Delay::copyWithZone() const
{
    return copied(create(m_duration));
}

Action* Delay::reverse() const
{
    return copyWithZone();
}

Call* Call::create(const Callback<void()>& function)
{
    auto* action = make<Call>(0.0f);
    action->m_plain = function;
    return action;
}

Call* Call::create(const Callback<void(Node*)>& function)
{
    auto* action = make<Call>(0.0f);
    action->m_node = function;
    return action;
}

Call* Call::create(const Callback<void(Node*, void*)>& function, void* data)
{
    auto* action = make<Call>(0.0f);
    action->m_data = function;
    action->m_argument = data;
    return action;
}

void Call::update(float)
{
    // Each `create` sets one of the three callbacks but all three are called here, so calling an
    // empty one must do nothing.
    m_plain();
    m_node(getTarget());
    m_data(getTarget(), m_argument);
}

Action* Call::copyWithZone() const
{
    auto* copy = make<Call>(0.0f);
    copy->m_plain = m_plain;
    copy->m_node = m_node;
    copy->m_data = m_data;
    // The copy shares the pointer, so the data must last as long as either action can run.
    copy->m_argument = m_argument;
    return copied(copy);
}

Action* Call::reverse() const
{
    return copyWithZone();
}

RemoveSelf* RemoveSelf::create(bool cleanup)
{
    auto* action = make<RemoveSelf>(0.0f);
    action->m_cleanup = cleanup;
    return action;
}

void RemoveSelf::update(float)
{
    getTarget()->removeFromParent(m_cleanup);
}

Action* RemoveSelf::copyWithZone() const
{
    return copied(create(m_cleanup));
}

Action* RemoveSelf::reverse() const
{
    return copyWithZone();
}

bool Sequence::init(const std::vector<Action*>& actions, int rounds)
{
    m_actions = timed(actions);
    m_rounds = std::max(rounds, 0);
    double duration = 0;
    for (auto& action : m_actions)
        duration += action->getDuration();
    return initWithDuration(float(duration * m_rounds));
}

IntervalAction* Sequence::current() const
{
    // Steps count across rounds: with 2 actions and 3 rounds, step 3 is the second action of the
    // second round. Without actions or rounds the limit is 0, so the remainder is never taken by
    // 0.
    return m_step < m_actions.size() * size_t(m_rounds) ? m_actions[m_step % m_actions.size()].get() : nullptr;
}

void Sequence::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    ++m_runs;
    m_step = 0;
    m_begin = 0;
    if (auto* action = current())
        action->startWithTarget(target);
}

void Sequence::stop()
{
    ++m_runs;
    if (auto* action = current(); action && action->getTarget())
        action->stop();
    IntervalAction::stop();
}

// With parts of 1 s and 3 s, a jump to `t` = 0.5 means 2 s: the first part gets 1 and is stopped,
// then the second starts and gets (2 - 1) / 3. Parts that a long frame skips thus still run, in
// order.
void Sequence::update(float t)
{
    int run = m_runs;
    double time = double(t) * m_duration;
    while (auto* action = run == m_runs ? current() : nullptr) {
        double end = m_begin + action->getDuration();
        if (goesOn(*action, end, *this, t)) {
            // An easing can push the time below 0. A part that begins at 0 receives that, while
            // later ones clamp it, as the sequence doesn't go back to a finished part.
            double own = m_begin == 0 ? time : std::max(time - m_begin, 0.0);
            action->update(float(own / action->getDuration()));
            return;
        }
        action->update(1);
        // The part stopped or restarted this sequence, so `m_step` no longer belongs to this run.
        if (run != m_runs)
            return;
        action->stop();
        ++m_step;
        m_begin = end;
        if (auto* next = current())
            next->startWithTarget(getTarget());
    }
}

Action* Sequence::copyWithZone() const
{
    std::vector<Action*> copies;
    for (auto& action : m_actions)
        copies.push_back(action->copyWithZone());
    return copied(make<Sequence>(copies, m_rounds));
}

Action* Sequence::reverse() const
{
    std::vector<Action*> reversed;
    for (auto& action : m_actions)
        reversed.insert(reversed.begin(), action->reverse());
    return copied(make<Sequence>(reversed, m_rounds));
}

Repeat* Repeat::create(Action* action, int times)
{
    return make<Repeat>(std::vector { action }, times);
}

bool Spawn::init(const std::vector<Action*>& actions)
{
    float duration = 0;
    for (auto& action : timed(actions)) {
        duration = std::max(duration, action->getDuration());
        m_parts.push_back({ action });
    }
    return initWithDuration(duration);
}

void Spawn::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    ++m_runs;
    for (auto& part : m_parts) {
        part.action->startWithTarget(target);
        part.running = true;
    }
}

void Spawn::stop()
{
    ++m_runs;
    // The flag is cleared before the call, so a nested `stop` doesn't stop the part twice.
    for (auto& part : m_parts)
        if (std::exchange(part.running, false))
            part.action->stop();
    IntervalAction::stop();
}

void Spawn::update(float t)
{
    int run = m_runs;
    double time = double(t) * m_duration;
    for (auto& part : m_parts) {
        if (!part.running)
            continue;
        double end = part.action->getDuration();
        if (goesOn(*part.action, end, *this, t)) {
            part.action->update(float(time / end));
        } else {
            part.action->update(1);
            // After a restart the flag belongs to the new run and must stay set.
            if (run == m_runs) {
                part.running = false;
                part.action->stop();
            }
        }
        if (run != m_runs)
            return;
    }
}

Action* Spawn::copyWithZone() const
{
    std::vector<Action*> copies;
    for (auto& part : m_parts)
        copies.push_back(part.action->copyWithZone());
    return copied(create(copies));
}

// In a group of 3 s, a part of 1 s waits for 2 s before its reversed action begins.
Action* Spawn::reverse() const
{
    std::vector<Action*> reversed;
    for (auto& part : m_parts) // a part that ended early begins late in the reversed group, so it gets a delay
        reversed.push_back(
            Sequence::create(Delay::create(m_duration - part.action->getDuration()), part.action->reverse()));
    return copied(create(reversed));
}

bool RepeatForever::init(Action* action)
{
    m_action = action ? action->asPart() : nullptr;
    return action;
}

void RepeatForever::startWithTarget(Node* target)
{
    Action::startWithTarget(target);
    ++m_runs;
    m_fresh = true;
    m_action->startWithTarget(target);
}

void RepeatForever::stop()
{
    ++m_runs;
    if (m_action->getTarget())
        m_action->stop();
    Action::stop();
}

// Restarts the action at most once per call, so an action of no length can't loop here forever.
// After a restart, the action is stepped with the time that its last `step` returned.
float RepeatForever::step(float dt)
{
    // The first step after a start mustn't restart the action, since `startWithTarget` has just
    // started it.
    bool mayStart = !std::exchange(m_fresh, false);
    int run = m_runs;
    while (true) {
        if (m_action->isDone()) {
            if (!mayStart)
                return 0;
            mayStart = false;
            m_action->stop();
            m_action->startWithTarget(getTarget());
        }
        dt = m_action->step(dt);
        if (run != m_runs || !m_action->isDone())
            return 0;
    }
}

Action* RepeatForever::copyWithZone() const
{
    return copied(create(m_action->copyWithZone()));
}

Action* RepeatForever::reverse() const
{
    return copied(create(m_action->reverse()));
}

}
