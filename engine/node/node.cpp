/*
 * Keeps the tree of nodes: their transforms, inherited colour and opacity, drawing order and life
 * on stage. Matrices and child order are only marked as stale by a change and worked out when next
 * needed, while colours and stage events go down the tree at once through `eachChild`. Handlers
 * may add or remove nodes in the middle of such a walk. The walk therefore holds on to its list,
 * changes go into a copy, and `m_leaving` marks children whose removal isn't finished.
 */
#include "engine/node/node.h"

#include "engine/action/action.h"
#include "engine/base/log.h"
#include "engine/draw/gl.h"
#include "engine/draw/program.h"
#include "engine/scene/timelines.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

namespace {
constexpr float kRadians = std::numbers::pi_v<float> / 180;

// Shared by all nodes and raised with each addition or change of z-order, so no two siblings have
// the same number and sorting meets no ties.
uint64_t lastArrival = 0;

uint8_t part(int value, int of255)
{
    // Scales one value by another and rounds down: 200 and 128 give 25600 / 255 = 100. With 255,
    // the value stays as it is.
    return uint8_t(value * of255 / 255);
}
}

Node::Node() = default;

Node::~Node()
{
    Actions::stopAll(this);
    Scheduler::get().unscheduleAll(this);
    // A child can outlive this node if something else holds a reference to it, and mustn't keep a
    // dangling parent.
    if (m_children)
        for (auto& child : *m_children)
            child->m_parent = nullptr;
}

void Node::setPosition(Point position)
{
    m_position = position;
    m_transformDirty = true;
}

void Node::setAnchorPoint(Point anchor)
{
    m_anchor = anchor;
    m_transformDirty = true;
}

void Node::setIgnoreAnchor(bool ignore)
{
    m_ignoreAnchor = ignore;
    m_transformDirty = true;
}

void Node::setContentSize(Size size)
{
    m_contentSize = size;
    m_transformDirty = true;
}

void Node::setScale(float x, float y)
{
    m_scaleX = x;
    m_scaleY = y;
    m_transformDirty = true;
}

void Node::setRotation(float degrees)
{
    m_rotation = degrees;
    m_transformDirty = true;
}

void Node::setSkew(float x, float y)
{
    m_skewX = x;
    m_skewY = y;
    m_transformDirty = true;
}

Transform Node::nodeToParent() const
{
    if (!m_transformDirty)
        return m_transform;
    m_transformDirty = false;

    float cosine = 1, sine = 0;
    if (m_rotation != 0) {
        // Negated because degrees count clockwise while y points up: at 90, `sine` is -1 and the
        // node's x axis points down.
        cosine = std::cos(-m_rotation * kRadians);
        sine = std::sin(-m_rotation * kRadians);
    }
    auto& t = m_transform;
    t = { cosine * m_scaleX, sine * m_scaleX, -sine * m_scaleY, cosine * m_scaleY, 0, 0 };
    if (m_skewX != 0 || m_skewY != 0)
        t = t * Transform { 1, std::tan(m_skewY * kRadians), std::tan(m_skewX * kRadians), 1, 0, 0 };

    auto anchor = anchorInPoints();
    // `t` has no offset yet. The offset makes the anchor land on the position: with size 100 x 50,
    // anchor (0.5, 0.5), scale 2 and position (200, 100), it is (200, 100) - (100, 50) = (100,
    // 50). If the anchor is ignored, it is (250, 125) - (100, 50) = (150, 75).
    auto place = (m_ignoreAnchor ? m_position + anchor : m_position) - t.apply(anchor);
    t.tx = place.x;
    t.ty = place.y;
    return t;
}

Transform Node::nodeToWorld() const
{
    auto transform = nodeToParent();
    for (auto* above = m_parent; above; above = above->m_parent)
        transform = above->nodeToParent() * transform;
    return transform;
}

Point Node::toNodeSpace(Point world) const
{
    return nodeToWorld().inverse().apply(world);
}

Point Node::toWorldSpace(Point local) const
{
    return nodeToWorld().apply(local);
}

Point Node::toNodeSpaceAR(Point world) const
{
    return toNodeSpace(world) - anchorInPoints();
}

Point Node::toWorldSpaceAR(Point local) const
{
    return toWorldSpace(local + anchorInPoints());
}

Rect Node::getBoundingBox() const
{
    return nodeToParent().apply(Rect({}, m_contentSize));
}

void Node::setColor(Color color)
{
    m_color = color;
    updateDisplayedColor(m_parent && m_parent->m_cascadeColor ? m_parent->m_displayedColor : Color {});
}

void Node::setOpacity(int opacity)
{
    m_opacity = uint8_t(std::clamp(opacity, 0, 255));
    updateDisplayedOpacity(m_parent && m_parent->m_cascadeOpacity ? m_parent->m_displayedOpacity : 255);
}

void Node::updateDisplayedColor(Color parent)
{
    m_displayedColor = { part(m_color.r, parent.r), part(m_color.g, parent.g), part(m_color.b, parent.b) };
    if (m_cascadeColor)
        eachChild([this](Node& child) { child.updateDisplayedColor(m_displayedColor); });
}

void Node::updateDisplayedOpacity(int parent)
{
    m_displayedOpacity = part(m_opacity, parent);
    if (m_cascadeOpacity)
        eachChild([this](Node& child) { child.updateDisplayedOpacity(m_displayedOpacity); });
}

void Node::setCascadeColorEnabled(bool on)
{
    if (m_cascadeColor == on)
        return;
    m_cascadeColor = on;
    // When cascading ends, the children are worked out anew without this node's colour. Otherwise
    // they would keep the last tint.
    eachChild([&](Node& child) { child.updateDisplayedColor(on ? m_displayedColor : Color {}); });
}

void Node::setCascadeOpacityEnabled(bool on)
{
    if (m_cascadeOpacity == on)
        return;
    m_cascadeOpacity = on;
    eachChild([&](Node& child) { child.updateDisplayedOpacity(on ? m_displayedOpacity : 255); });
}

void Node::setProgram(Program* program)
{
    m_program = program;
}

bool Node::isBefore(const Node& sibling) const
{
    return m_zOrder != sibling.m_zOrder ? m_zOrder < sibling.m_zOrder : m_arrival < sibling.m_arrival;
}

// Every change of the list must go through here. A use count above 1 means that a walk in
// `eachChild` still holds the list, so the change goes into a copy.
Node::Children& Node::changeChildren()
{
    if (!m_children)
        m_children = std::make_shared<Children>();
    else if (m_children.use_count() > 1)
        m_children = std::make_shared<Children>(*m_children);
    return *m_children;
}

// Called only when the order is needed, so that many changes cause only one sort. Only children that were added or
// given a z-order since the last sort can be out of order.
void Node::sortChildren() const
{
    if (m_childrenSorted)
        return;
    auto& children = const_cast<Node*>(this)->changeChildren();
    auto before = [](const Ref<Node>& a, const Ref<Node>& b) { return a->isBefore(*b); };
    // With `m_lastSorted` 7 and arrivals 3, 9, 7, 8, the first part is 3, 7, still in order
    // because the partition is stable. Only 9 and 8 are sorted, then merged in.
    auto arrived = std::stable_partition(
        children.begin(), children.end(), [this](auto& child) { return child->m_arrival <= m_lastSorted; });
    std::sort(arrived, children.end(), before);
    std::inplace_merge(children.begin(), arrived, children.end(), before);
    m_childrenSorted = true;
    m_lastSorted = lastArrival;
}

// The returned reference doesn't count as a holder of the list, so a caller that adds or removes
// children while looping must loop over a copy.
const std::vector<Ref<Node>>& Node::getChildren() const
{
    static const auto* none = new Children;
    sortChildren();
    return m_children ? *m_children : *none;
}

template <class Visit>
void Node::eachChild(Visit visit)
{
    if (!m_children)
        return;
    sortChildren();
    // Keeps the list and its nodes alive while handlers run. Children that are new to the list
    // aren't visited, and those removed meanwhile fail the test below.
    auto walked = m_children;
    for (auto& child : *walked)
        if (child->m_parent == this && !child->m_leaving)
            visit(*child);
}

void Node::addChild(Node* child, int z, int tag)
{
    if (!child)
        return logOnce("addChild() was called without a node");
    for (auto* above = this; above; above = above->m_parent)
        if (above == child)
            return logError("A node can't be added to itself or to its own descendants");
    child->m_tag = tag;
    if (child->m_parent == this && !child->m_leaving)
        return child->setZOrder(z);

    Ref<Node> keep(child);
    if (child->m_leaving) { // a handler that runs during the child's removal adds the child again
        // The old parent has already dropped the child from its list. It can still be running if
        // `removeAllChildren` has marked it but not reached it yet.
        if (child->m_running)
            child->onExit();
    } else if (child->m_parent) {
        log("addChild() removes a node from its previous parent: %s %d", child->m_name, tag);
        child->m_parent->removeChild(child, false);
    }
    // Tells `leave` and `removeAllChildren` that the child has a new place, so that they neither
    // clean it up nor clear its parent.
    child->m_leaving = false;
    child->m_parent = this;
    child->m_zOrder = z;
    child->m_arrival = ++lastArrival;
    auto& children = changeChildren();
    // The new child has the highest arrival, so it belongs at the end unless its z-order is lower
    // than the last one's. After a last z-order of 2, adding 2 keeps the list sorted, and adding 1
    // doesn't.
    m_childrenSorted = m_childrenSorted && (children.empty() || children.back()->m_zOrder <= z);
    children.push_back(child);

    if (m_cascadeColor)
        child->updateDisplayedColor(m_displayedColor);
    if (m_cascadeOpacity)
        child->updateDisplayedOpacity(m_displayedOpacity);
    // Comes last, so that handlers find the child linked and coloured.
    if (m_running)
        child->onEnter();
}

void Node::setZOrder(int z)
{
    m_zOrder = z;
    // Also tells `sortChildren` that this child may be out of place. With its old number it would
    // be taken as sorted.
    m_arrival = ++lastArrival;
    if (m_parent)
        m_parent->m_childrenSorted = false;
}

Node* Node::getChildByTag(int tag) const
{
    if (tag == -1) // means "no tag"
        return nullptr;
    for (auto& child : getChildren())
        if (child->m_tag == tag)
            return child;
    return nullptr;
}

void Node::removeChild(Node* child, bool cleanup)
{
    // A child of this node that isn't leaving is in the list, so the search below can't fail. A
    // second removal from a handler ends here.
    if (!child || child->m_parent != this || child->m_leaving)
        return;
    auto& children = changeChildren();
    auto found =
        children.back() == child ? std::prev(children.end()) : std::ranges::find(children, child, &Ref<Node>::get);
    auto removed = std::move(*found);
    children.erase(found);
    leave(removed, cleanup);
}

void Node::removeChildByTag(int tag, bool cleanup)
{
    removeChild(getChildByTag(tag), cleanup);
}

void Node::removeFromParent(bool cleanup)
{
    if (m_parent)
        m_parent->removeChild(this, cleanup);
}

void Node::removeAllChildren(bool cleanup)
{
    sortChildren();
    // Handlers see a node without children, and what they add goes into a new list that this
    // removal doesn't touch.
    auto removed = std::exchange(m_children, nullptr);
    if (!removed)
        return;
    // All are marked before the first handler runs. If that handler adds a sibling again, the mark
    // is cleared and the loop below skips the sibling.
    for (auto& child : *removed)
        child->m_leaving = true;
    for (auto& child : *removed)
        if (child->m_leaving)
            leave(child, cleanup);
}

// Completes a child's removal. The child is no longer in the list, but keeps its parent until its handlers have run.
// The handlers may add the child again.
void Node::leave(const Ref<Node>& child, bool cleanup)
{
    Ref<Node> keep(this);
    child->m_leaving = true;
    if (child->m_running)
        child->onExit();
    // If a handler has added the child again, its actions and timers must go on.
    if (cleanup && child->m_leaving)
        child->cleanup();
    if (child->m_leaving) {
        child->m_leaving = false;
        child->m_parent = nullptr;
        if (m_cascadeColor)
            child->updateDisplayedColor({});
        if (m_cascadeOpacity)
            child->updateDisplayedOpacity(255);
    }
    child->retain(); // keeps the child alive until the frame ends, since it may have removed itself
    child->autorelease();
}

bool Node::hasAllowTouchParents() const
{
    for (auto* above = m_parent; above; above = above->m_parent)
        if (!above->m_allowTouch)
            return false;
    return true;
}

bool Node::hasVisibleParents() const
{
    for (auto* node = this; node; node = node->m_parent)
        if (!node->m_visible)
            return false;
    return true;
}

void Node::onEnter()
{
    if (m_running)
        return;
    // Set before the walk, so that a child added by a handler enters through `addChild`.
    m_running = true;
    m_enteredInFrame = Scheduler::get().frame();
    eachChild([this](Node& child) {
        if (m_running && !child.m_running) // an earlier child may have removed this node from the stage
            child.onEnter();
    });
}

void Node::onExit()
{
    if (!m_running)
        return;
    m_running = false;
    eachChild([this](Node& child) {
        // If a handler puts this node back on stage, the remaining children must keep running.
        if (!m_running && child.m_running)
            child.onExit();
    });
}

void Node::cleanup()
{
    stopAllActions();
    // Otherwise an earlier pause would hold back actions that are started after the clean-up.
    m_actionsPaused = false;
    Scheduler::get().unscheduleAll(this);
    if (auto* timelines = m_userObject ? Timelines::of(this) : nullptr)
        timelines->stop();
    eachChild([](Node& child) { child.cleanup(); });
}

void Node::scheduleUpdate()
{
    // A pointer to a virtual function, so the timer reaches the subclass's `update`.
    schedule(&Node::update);
}

void Node::unscheduleUpdate()
{
    unschedule(&Node::update);
}

void Node::scheduleCallback(const Callback<void(float)>& callback, float interval, int repeat, float delay)
{
    Scheduler::get().schedule(this, callback, interval, repeat, delay, false);
}

void Node::unscheduleCallback(const Callback<void(float)>& callback)
{
    Scheduler::get().unschedule(this, callback);
}

void Node::unscheduleAll()
{
    Scheduler::get().unscheduleAll(this);
}

void Node::visit()
{
    if (!m_visible)
        return;
    // Lasts until the method returns, so `draw` and both passes over the children work in this
    // node's space.
    gl::TransformScope place(gl::transform() * nodeToParent(), this);
    if (!m_children)
        return draw();
    drawChildren(true);
    draw();
    drawChildren(false);
}

void Node::drawChildren(bool behind)
{
    if (!m_children)
        return;
    sortChildren();
    // The first child has the lowest z-order after sorting, so if it isn't negative, nothing lies
    // behind. With -1, 0 and 3, this pass draws -1 and the later one 0 and 3.
    if (behind && (m_children->empty() || m_children->front()->m_zOrder >= 0))
        return;
    eachChild([behind](Node& child) {
        if ((child.m_zOrder < 0) == behind)
            child.visit();
    });
}

Action* Node::runAction(Action* action)
{
    return Actions::run(action, this);
}

void Node::stopAction(Action* action)
{
    // An action that runs on another node is left alone.
    if (action && action->getTarget() == this)
        Actions::stop(action);
}

void Node::stopActionByTag(int tag)
{
    Actions::stopByTag(tag, this);
}

void Node::stopAllActions()
{
    Actions::stopAll(this);
}

Action* Node::getActionByTag(int tag) const
{
    return Actions::byTag(tag, this);
}

int Node::getRunningActionCount() const
{
    return Actions::count(this);
}

}
