/*
 * Offers a new touch to the receivers on stage, by priority and then from front to back, and
 * stores those that accept it as claimants of that finger. Moves, lifts and cancellations then go
 * to these claimants. Handlers may add or remove receivers or cancel touches while they run, so
 * loops that call receivers work on copies and first check that the receiver is still registered.
 */
#include "engine/input/touch.h"

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/input/input_log.h"
#include "engine/input/keys.h"
#include "engine/ui/button.h"
#include "engine/ui/control.h"
#include "engine/ui/table_view.h"
#include "engine/ui/tap.h"

#include <algorithm>
#include <map>
#include <optional>
#include <vector>

namespace engine {

namespace {
struct Entry {
    TouchReceiver* receiver;
    WeakRef<Node> node;
    int priority;
    bool swallows;
    // The receiver gets a new number each time it enters the stage. Touches that it claimed under an earlier number no
    // longer reach it.
    int registration;
    std::optional<double> lastSeen = {}; // when the node was last visible; negative: never; empty: not checked yet
};

struct Finger {
    Ref<Touch> touch;
    std::vector<Entry> claimants;
    InputLog::TouchPath way;
};

bool isInside(const Node* node, const Node* outer)
{
    while (node && node != outer)
        node = node->getParent();
    return node != nullptr;
}

// Returns whether lifting the finger now would press a button or a row.
bool isPressedBy(Touch* touch, Node* claimant)
{
    if (auto* control = as<Control>(claimant))
        return control->getTouch() == touch && control->isTouchInside(touch);
    auto* table = as<TableView>(claimant);
    return table && table->getTouchedCell();
}

bool isReachable(const Node* node, Point location)
{
    if (!node->hasVisibleParents())
        return false;
    // The location must lie within each scroll view above the node, so the part of a row that is
    // scrolled out of its list gets no touches.
    for (auto* parent = node->getParent(); parent; parent = parent->getParent())
        if (auto* view = as<const ScrollView>(parent); view && !view->isInView(location))
            return false;
    return true;
}
}

struct TouchDispatcher::State {
    std::vector<Entry> entries;
    std::map<int, Finger> fingers;
    std::vector<Callback<void(Touch*)>> watchers;
    int registrations = 0;

    Entry* find(const TouchReceiver* receiver)
    {
        auto entry = std::find_if(
            entries.begin(), entries.end(), [&](auto& candidate) { return candidate.receiver == receiver; });
        return entry == entries.end() ? nullptr : &*entry;
    }

    // If a receiver claims a touch under number 3, is removed and then added again as number 4,
    // this returns false for the old claim, though the receiver itself is found.
    bool isStill(const Entry& entry)
    {
        auto* now = find(entry.receiver);
        return now && now->registration == entry.registration;
    }

    // The result holds copies, so handlers may change `entries` while the caller goes through it.
    // A lower priority value comes first, even for a node that is drawn behind: -1 precedes 0.
    // Receivers that share a node and a priority are ordered by registration, the newest first.
    std::vector<Entry> inOrder() const
    {
        std::vector<std::pair<std::vector<int>, const Entry*>> places;
        for (auto& entry : entries)
            if (entry.node && entry.node->isRunning())
                places.emplace_back(drawingOrder(entry.node), &entry);
        std::sort(places.begin(), places.end(), [](auto& a, auto& b) {
            if (a.second->priority != b.second->priority)
                return a.second->priority < b.second->priority;
            if (a.first != b.first)
                return a.first > b.first;
            return a.second->registration > b.second->registration;
        });
        std::vector<Entry> order;
        for (auto& place : places)
            order.push_back(*place.second);
        return order;
    }

    // Skips receivers that were removed by the handler of an earlier receiver.
    void tell(const std::vector<Entry>& claimants, Touch* touch, void (TouchReceiver::*event)(Touch*))
    {
        for (auto& claimant : claimants) {
            Ref<Node> keep(claimant.node.get());
            if (isStill(claimant))
                (claimant.receiver->*event)(touch);
        }
    }

    // Removes the finger before any handler runs, so a handler that cancels the same id again
    // finds nothing to do. An unknown id yields an empty `Finger`, with a null touch and no
    // claimants.
    Finger lift(int id)
    {
        auto finger = fingers.extract(id);
        return finger ? std::move(finger.mapped()) : Finger();
    }
};

TouchReceiver::~TouchReceiver()
{
    TouchDispatcher::get().remove(this);
}

TouchDispatcher::TouchDispatcher()
    : m_state(new State)
{
}

TouchDispatcher& TouchDispatcher::get()
{
    static TouchDispatcher dispatcher;
    return dispatcher;
}

void TouchDispatcher::add(TouchReceiver* receiver, int priority, bool swallows)
{
    // Adding a known receiver again keeps its registration number, so touches that it has claimed
    // go on reaching it.
    if (auto* entry = m_state->find(receiver)) {
        entry->priority = priority;
        entry->swallows = swallows;
    } else if (receiver)
        m_state->entries.push_back({ receiver, receiver->touchNode(), priority, swallows, ++m_state->registrations });
}

void TouchDispatcher::remove(TouchReceiver* receiver)
{
    std::erase_if(m_state->entries, [&](auto& entry) { return entry.receiver == receiver; });
}

void TouchDispatcher::setPriority(TouchReceiver* receiver, int priority)
{
    if (auto* entry = m_state->find(receiver))
        entry->priority = priority;
}

void TouchDispatcher::watch(const Callback<void(Touch*)>& watcher)
{
    unwatch(watcher);
    m_state->watchers.push_back(watcher);
}

void TouchDispatcher::unwatch(const Callback<void(Touch*)>& watcher)
{
    std::erase_if(m_state->watchers, [&](auto& known) { return known == watcher || !known; });
}

void TouchDispatcher::began(int id, Point location)
{
    cancelled(id); // in case the end of this finger's last touch got lost
    Ref<Touch> touch(Touch::create(id, location));
    m_state->fingers[id] = { touch, {}, { .landed = Clock::steady() } };
    noteTouch(location);
    for (auto& watcher : std::vector(m_state->watchers))
        watcher(touch);
    if (!m_state->fingers.contains(id))
        return; // a watcher has cancelled the touch
    Ref<Node> swallower;
    for (auto& entry : m_state->inOrder()) {
        Ref<Node> node(entry.node.get());
        // Once a node has swallowed the touch, just that node and those around it are still asked,
        // such as a list that contains the button, and through `dragMayBegin` instead of
        // `ccTouchBegan`. An earlier handler may also have removed the entry.
        if (!m_state->isStill(entry) || (swallower && !isInside(swallower, node)) || !isReachable(node, location))
            continue;
        auto thing =
            InputLog::thingAt(*node, location); // determined now, since a button may leave the stage in its handler
        const bool isTooSoon = !swallower && isDebounced(*node, location);
        if (isTooSoon && as<Control>(node) && isOn(node, node->getContentSize(), location)) {
            log("Ignored a touch that came too soon");
            swallower = node; // nodes behind the control don't get the touch, either
        }
        const bool mayPress = !swallower && !isTooSoon;
        if (!(mayPress ? entry.receiver->ccTouchBegan(touch) : entry.receiver->dragMayBegin(touch)))
            continue;
        // Looked up again, because the handler may have cancelled the touch and so erased the
        // finger.
        if (auto finger = m_state->fingers.find(id); finger != m_state->fingers.end()) {
            finger->second.claimants.push_back(entry);
            // The log gets the name of the first claimant that has a name. A link in a text has no name, so the name of
            // its row is logged.
            if (mayPress && finger->second.way.thing.empty())
                finger->second.way.thing = thing;
        }
        if (entry.swallows && !swallower)
            swallower = node;
    }
}

void TouchDispatcher::moved(int id, Point location)
{
    auto finger = m_state->fingers.find(id);
    if (finger == m_state->fingers.end())
        return;
    auto& way = finger->second.way;
    // The maximum is kept, so a finger that goes 30 points away and comes back still counts as 30,
    // and the log writes a drag unless lifting it presses something.
    way.farthest = std::max(way.farthest, location.distance(finger->second.touch->getStartLocation()));
    auto [touch, claimants, soFar] = finger->second;
    touch->moveTo(location);
    m_state->tell(claimants, touch, &TouchReceiver::ccTouchMoved);
}

void TouchDispatcher::ended(int id, Point location)
{
    auto [touch, claimants, way] = m_state->lift(id);
    if (!touch)
        return;
    touch->moveTo(location);
    // Determined before the handlers below run, since they may change the state that `isPressedBy`
    // looks at.
    way.presses = std::ranges::any_of(claimants, [&](auto& claimant) { return isPressedBy(touch, claimant.node); });
    Keys::logActions();
    InputLog::tell(*touch, way);
    noteTouch(location);
    m_state->tell(claimants, touch, &TouchReceiver::touchLifted);
    m_state->tell(claimants, touch, &TouchReceiver::ccTouchEnded);
}

void TouchDispatcher::cancelled(int id)
{
    auto [touch, claimants, way] = m_state->lift(id);
    m_state->tell(claimants, touch, &TouchReceiver::ccTouchCancelled);
}

void TouchDispatcher::cancelAll()
{
    while (!m_state->fingers.empty())
        cancelled(m_state->fingers.begin()->first);
}

void TouchDispatcher::debounceNewlyShown()
{
    constexpr double kRemembered = 2; // seconds; the player still knows a button that was hidden for less
    const double now = Clock::steady();
    for (auto& entry : m_state->entries) {
        auto* button = as<Button>(entry.node.get());
        const bool isVisible = button && button->hasVisibleParents();
        // A button that is visible in its first frame may replace another one at its place, so it doesn't count.
        if (isVisible && entry.lastSeen && now - *entry.lastSeen >= kRemembered)
            debounceShown(*button);
        // A hidden button keeps the time at which it was last seen. One that was hidden at its
        // first check gets -2, so the test above passes once it shows, even at a clock time of 0.
        if (isVisible || !entry.lastSeen)
            entry.lastSeen = isVisible ? now : -kRemembered;
    }
}

void TouchDispatcher::take(Touch* touch, TouchReceiver* taker)
{
    std::vector<Finger> fingers; // the finger of this touch, and all others that the taker has claimed
    for (auto& [id, finger] : m_state->fingers) {
        auto others = finger;
        // The erasure comes first in the condition, so the taker is left out of the copy even when
        // the touch matches. The stored claimants aren't changed, so they can still get later
        // moves and the end of the touch.
        if (std::erase_if(others.claimants, [&](auto& claimant) { return claimant.receiver == taker; })
            || finger.touch == touch) {
            fingers.push_back(others);
            finger.way.isTaken = true;
        }
    }
    for (auto& finger : fingers)
        m_state->tell(finger.claimants, finger.touch, &TouchReceiver::touchTaken);
}

bool TouchDispatcher::claim(Touch* touch, TouchReceiver* receiver)
{
    auto finger = m_state->fingers.find(touch->getID());
    auto* entry = m_state->find(receiver);
    if (!entry || finger == m_state->fingers.end() || finger->second.touch != touch)
        return false;
    auto& claimants = finger->second.claimants;
    // An older claim is replaced, so the receiver isn't told twice. The new one carries the
    // current registration number and goes ahead of the other claimants.
    std::erase_if(claimants, [&](auto& claimant) { return claimant.receiver == receiver; });
    claimants.insert(claimants.begin(), *entry);
    return true;
}

// Applies the order and reach tests of `began` without calling a handler, so `InputLog::thingAt`
// can find out which control a tap would meet first.
std::vector<Node*> TouchDispatcher::askedAt(Point location) const
{
    std::vector<Node*> asked;
    for (auto& entry : m_state->inOrder())
        if (isReachable(entry.node, location))
            asked.push_back(entry.node);
    return asked;
}

std::vector<Node*> TouchDispatcher::claimantsOf(int id) const
{
    std::vector<Node*> claimants;
    if (auto finger = m_state->fingers.find(id); finger != m_state->fingers.end())
        for (auto& claimant : finger->second.claimants)
            if (claimant.node)
                claimants.push_back(claimant.node);
    return claimants;
}

bool isOn(const Node* node, Size size, Point world)
{
    auto place = node->nodeToWorld();
    // A node scaled to 0 has a matrix that can't be inverted, so no point is on it. Otherwise, the
    // point is brought into the node's own coordinates, which also accounts for rotation and
    // scale.
    return place.a * place.d != place.b * place.c && Rect({}, size).contains(place.inverse().apply(world));
}

}
