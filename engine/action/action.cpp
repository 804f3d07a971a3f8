/*
 * Runs the actions of all nodes from one shared list. `run` adds an entry and starts its action,
 * `update` and `startNew` walk the list and step the entries, and an entry leaves when its action
 * is done or stopped. A step can run code that stops actions or removes nodes, so the order of the
 * steps below matters.
 */
#include "engine/action/action.h"

#include "engine/action/running_list.h"
#include "engine/base/log.h"

namespace engine {

Action* Action::reverse() const
{
    logOnce("reverse() isn't supported by this action: it returns a copy");
    return copyWithZone();
}

// The mark is never cleared, so an action given to two parents is copied the second time.
Action* Action::asPart()
{
    auto* part = isTaken() ? copyWithZone() : this;
    part->m_isPart = true;
    return part;
}

// A negative duration becomes 0, and so does NaN, for which the comparison is false.
bool IntervalAction::initWithDuration(float duration)
{
    m_duration = duration > 0 ? duration : 0;
    return true;
}

void IntervalAction::startWithTarget(Node* target)
{
    Action::startWithTarget(target);
    m_elapsed = 0;
    m_done = false;
}

bool IntervalAction::isDone() const
{
    return m_done;
}

// With a duration of 1 and two steps of 0.6, the first calls update(0.6) and returns 0. The second
// calls update(1) and returns 0.2.
float IntervalAction::step(float dt)
{
    constexpr float kRounding = 1e-5f; // seconds; the rounding error when frame times are added up
    if (m_done)
        return dt;
    m_elapsed += dt;
    float left = m_elapsed - m_duration;
    if (left < -kRounding) {
        update(m_elapsed / m_duration);
        return 0;
    }
    m_elapsed = m_duration;
    // Set before update(1), since that call may restart the action, which must then count as not
    // done.
    m_done = true;
    update(1);
    return std::max(left, 0.0f);
}

namespace Actions {

namespace {
struct Entry : Running {
    Ref<Action> action;
    Node* target = nullptr;
    bool isNew = true; // no step has run yet
};

struct State {
    RunningList<Entry> entries;
    // Number of entries with `isNew` set, so that `startNew` can skip walking the list.
    int newOnes = 0;
};
State& state()
{
    static auto* all = new State; // never destroyed, since nodes may stop their actions at process exit
    return *all;
}

void remove(Entry& entry)
{
    // Taken out first, so that the action outlives its entry and stop() runs when the list no
    // longer holds it.
    auto action = std::move(entry.action);
    if (entry.isNew)
        --state().newOnes;
    state().entries.remove(entry);
    action->stop();
}

void step(Entry& entry)
{
    auto& target = *entry.target;
    if (!target.isRunning() || target.areActionsPaused())
        return;
    if (entry.isNew) {
        entry.isNew = false;
        --state().newOnes;
    }
    // The step may drop the last other reference to the node or the action, but both are still
    // needed below.
    Ref<Node> keepTarget(&target);
    Ref<Action> action(entry.action);
    action->step(Scheduler::get().timeFor(std::max(entry.started, target.enteredInFrame())));
    if (!entry.removed && action->isDone())
        remove(entry);
}

template <class Match>
Entry* find(const Node* target, Match match)
{
    return state().entries.find(target, [&](auto& entry) { return match(*entry.action); });
}
}

Action* run(Action* action, Node* target)
{
    if (action && action->isTaken())
        action = action->copyWithZone();
    if (!action || !target)
        return nullptr;
    Entry entry;
    entry.owner = entry.target = target;
    entry.started = Scheduler::get().frame();
    entry.action = action;
    state().entries.add(std::move(entry));
    ++state().newOnes;
    action->startWithTarget(target);
    return action;
}

void stop(Action* action)
{
    if (!action)
        return;
    if (auto* entry = find(action->getTarget(), [&](auto& a) { return &a == action; }))
        remove(*entry);
}

void stopByTag(int tag, Node* target)
{
    while (auto* action = byTag(tag, target))
        stop(action);
}

void stopAll(Node* target)
{
    while (auto* entry = state().entries.first(target))
        remove(*entry);
}

Action* byTag(int tag, const Node* target)
{
    // -1 is the tag of actions that were given none, so it matches nothing and stopByTag(-1) stops
    // nothing.
    auto* entry = tag == -1 ? nullptr : find(target, [&](auto& a) { return a.getTag() == tag; });
    return entry ? entry->action.get() : nullptr;
}

int count(const Node* target)
{
    return int(state().entries.count(target));
}

void update()
{
    state().entries.walk(step);
}

void startNew()
{
    // A new action can start others in its first step, so this takes several rounds. Their number is limited, because
    // an action could restart itself forever.
    for (int round = 0; round < 8 && state().newOnes > 0; ++round)
        state().entries.walk([](Entry& entry) {
            // The others have already been stepped by `update` and would advance twice in this
            // frame.
            if (entry.isNew)
                step(entry);
        });
}

}

}
