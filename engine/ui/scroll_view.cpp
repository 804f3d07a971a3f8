/*
 * Scrolls a container inside a fixed view by finger, by momentum and by timed glides. A touch
 * stops the current movement and becomes a drag once it has moved far enough; its last move then
 * serves as the speed for coasting after release. While updates are scheduled, update() runs the
 * glide or the coasting, brings a list that is out of range back, and finally reports that it has
 * come to rest. Offsets are applied by placeContainer(), and moveContainer() adds the
 * notification. `m_keepOffset` suspends the return into range for offsets set by code.
 */
#include "engine/ui/scroll_view.h"

#include "engine/base/clock.h"
#include "engine/node/clipping.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {
constexpr float kDragThreshold = 16; // points
// Used for animated offset changes and for the return into range.
constexpr float kGlideTime = 0.2f;
constexpr float kFrameRate = 30; // frames a second; the next three constants are per frame at this rate
constexpr float kCoasting = 0.95f; // the part of the speed that is left after a frame
constexpr float kCoastingOutside = 0.5f; // the same, while the list is scrolled beyond its end
constexpr float kSlowest = 0.5f; // points a frame; when coasting gets slower than this, it ends
constexpr float kFarthestOutside = 100;
constexpr double kHeldStill = 0.1; // seconds without a move, after which a release is no flick

Node* emptyContainer(Size size)
{
    auto* container = Node::create();
    container->setContentSize(size);
    return container;
}
}

ScrollView* ScrollView::create(Size viewSize, Node* container)
{
    return make<ScrollView>(viewSize, container);
}

bool ScrollView::init(Size viewSize, Node* container)
{
    // The view size comes first, because setContainer() needs it to work out the starting offset.
    setViewSize(viewSize);
    setContainer(container ? container : emptyContainer(viewSize));
    setTouchEnabled(true);
    return true;
}

void ScrollView::setViewSize(Size size)
{
    m_viewSize = size;
    Layer::setContentSize(size); // so that the view rotates and scales about its middle
    // An offset that code has set is left alone, even if the new view size puts it out of range.
    if (m_container && !m_keepOffset)
        moveContainer(clampOffset(getContentOffset()));
}

void ScrollView::setContainer(Node* container)
{
    if (!container || container == m_container)
        return;
    // Here and below, the base class is called, because this class's own versions act on the
    // container: addChild() would add the container to itself.
    if (m_container)
        Layer::removeChild(m_container, true);
    m_container = container;
    Layer::addChild(container, 0, container->getTag());
    placeContainer(clampOffset({}));
}

void ScrollView::setContentSize(Size size)
{
    if (!m_container)
        return;
    // Read before the resize, which can shift the lower-left corner if the container is anchored
    // elsewhere.
    auto offset = getContentOffset();
    m_container->setContentSize(size);
    moveContainer(m_keepOffset ? offset : clampOffset(offset));
}

Size ScrollView::getContentSize() const
{
    return m_container ? m_container->getContentSize() : m_viewSize;
}

void ScrollView::addChild(Node* child, int z, int tag)
{
    if (m_container)
        m_container->addChild(child, z, tag);
}

void ScrollView::removeChild(Node* child, bool cleanup)
{
    // Removing the container itself puts an empty one in its place, since many methods use
    // `m_container` without a check.
    if (child != m_container)
        return m_container->removeChild(child, cleanup);
    Layer::removeChild(child, cleanup);
    setContainer(emptyContainer(m_viewSize));
}

void ScrollView::removeAllChildren(bool cleanup)
{
    m_container->removeAllChildren(cleanup);
}

void ScrollView::setContentOffset(Point offset, bool animated)
{
    if (animated)
        return setContentOffsetInDuration(offset, kGlideTime);
    m_glide = {};
    // During a drag, the last move is kept, so that a release can still turn into coasting.
    if (!m_dragging)
        m_scrollDistance = {};
    m_keepOffset = !m_dragging;
    moveContainer(offset);
}

void ScrollView::setContentOffsetInDuration(Point offset, float seconds)
{
    // A duration of 0 stands for "no glide" in update(), so such a request is carried out at once.
    if (seconds <= 0)
        return setContentOffset(offset);
    m_keepOffset = !m_dragging;
    glideTo(offset, seconds);
}

void ScrollView::startAt(Point offset)
{
    m_glide = {};
    m_scrollDistance = {};
    m_keepOffset = false;
    placeContainer(offset);
    offsetChanged();
}

void ScrollView::resizeInPlace(Size size)
{
    // These values need the old content size, so they are worked out before it changes. For
    // example, if the content grows from 500 to 600, `up` is -100: an offset of -300 becomes -400,
    // and the top stays at 200 in the view.
    const auto offset = getContentOffset(), inside = clampOffset(offset);
    const Point up { 0, getContentSize().height - size.height };
    m_container->setContentSize(size);
    m_glide.from += up;
    m_glide.to = clampOffset(m_glide.to + up);
    m_keepOffset = false;
    // A moving list may be scrolled beyond its end. The new size moves the end, but the list stays just as far beyond
    // the end as before.
    placeContainer(clampOffset(inside + up) + (m_moving ? offset - inside : Point()));
}

Point ScrollView::getContentOffset() const
{
    return m_container->nodeToParent().apply(Point());
}

// For a view height of 200 and a content height of 500, y ranges from -300 to 0. For a content
// height of 150, both limits are 50, which puts the content at the top. The lower limit doesn't
// exceed the upper one, as std::clamp requires.
Point ScrollView::minContainerOffset() const
{
    auto content = getContentSize();
    return { std::min(m_viewSize.width - content.width, 0.0f), m_viewSize.height - content.height };
}

Point ScrollView::maxContainerOffset() const
{
    return { 0, std::max(m_viewSize.height - getContentSize().height, 0.0f) };
}

Point ScrollView::clampOffset(Point offset) const
{
    auto least = minContainerOffset(), most = maxContainerOffset();
    return { std::clamp(offset.x, least.x, most.x), std::clamp(offset.y, least.y, most.y) };
}

void ScrollView::setTouchEnabled(bool on)
{
    Layer::setTouchEnabled(on);
    if (!on)
        touchLost();
}

void ScrollView::setScrollEnabled(bool on)
{
    m_scrollEnabled = on;
    if (on)
        return;
    // `m_touch` stays, so a press that is under way can still end as a tap. A glide goes on too.
    m_dragging = false;
    m_scrollDistance = {};
}

bool ScrollView::ccTouchBegan(Touch* touch)
{
    if (!isInView(touch->getLocation()) || !hasAllowTouchParents())
        return false;
    if (m_touch) { // another finger is already on the list
        // The further finger is claimed but not followed; the list keeps moving with the first
        // one.
        if (m_dragging)
            TouchDispatcher::get().take(touch, this);
        return true;
    }
    m_touch = touch;
    m_grip = toNodeSpace(touch->getLocation());
    m_gripTime = Clock::steady();
    m_glide = {};
    m_scrollDistance = {};
    m_keepOffset = false;
    // Updates run while the finger is down, so that after the release the list can coast, return
    // into range or report its rest.
    scheduleUpdate();
    return true;
}

bool ScrollView::dragMayBegin(Touch* touch)
{
    // The flag is set just for this call, so that an overriding ccTouchBegan() can ask
    // isOverhearing().
    m_overhearing = true;
    bool claimed = ccTouchBegan(touch);
    m_overhearing = false;
    return claimed;
}

void ScrollView::ccTouchMoved(Touch* touch)
{
    if (!follows(touch))
        return;
    auto location = toNodeSpace(touch->getLocation());
    auto distance = alongDirection(location - m_grip);
    if (!m_dragging) {
        // `m_grip` doesn't change before the drag begins, so small moves add up. If the finger has
        // gone 20 points along the direction, the list first moves by 4.
        if (distance.length() < kDragThreshold)
            return;
        if (!m_scrollEnabled)
            return touchLost(); // a drag isn't a tap, even if the list can't scroll
        distance -= distance.unit() * kDragThreshold; // so that the list starts to move without a jump
        dragBegan();
        // Overrides of dragBegan() and the taking of the touch may have made the view lose it.
        if (!follows(touch))
            return;
    }
    m_glide = {};
    m_grip = location;
    m_gripTime = Clock::steady();
    m_scrollDistance = distance;
    auto offset = getContentOffset() + distance;
    if (auto inside = clampOffset(offset); offset != inside)
        offset = m_bounce ? offset - distance / 2 : inside;
    moveContainer(offset);
}

void ScrollView::ccTouchEnded(Touch* touch)
{
    if (!follows(touch))
        return;
    m_touch = nullptr;
    m_dragging = false;
    if (Clock::steady() - m_gripTime > kHeldStill)
        m_scrollDistance = {};
}

void ScrollView::ccTouchCancelled(Touch* touch)
{
    if (follows(touch))
        touchLost();
}

void ScrollView::touchTaken(Touch* touch)
{
    if (follows(touch))
        touchLost();
}

void ScrollView::dragBegan()
{
    m_dragging = true;
    m_moving = true;
    // Code may have set an offset between the touch and the start of the drag, which would have
    // turned this on again.
    m_keepOffset = false;
    TouchDispatcher::get().take(m_touch, this);
}

// Unlike a normal release, this leaves no speed to coast with. `m_moving` stays set, so update()
// still finishes the movement and reports the rest.
void ScrollView::touchLost()
{
    m_touch = nullptr;
    m_dragging = false;
    m_scrollDistance = {};
}

void ScrollView::cameToRest()
{
    if (m_delegate)
        m_delegate->scrollViewScrollOver(this);
}

void ScrollView::update(float dt)
{
    if (m_glide.duration > 0)
        glide(dt);
    else if (!m_touch && m_scrollDistance != Point())
        coast(dt);
    // Checked again after the move, because the delegate may have started or stopped a movement
    // meanwhile.
    if (m_glide.duration > 0 || m_touch || m_scrollDistance != Point())
        return;
    if (m_scrollEnabled && !m_keepOffset && isOutside())
        return glideTo(clampOffset(getContentOffset()), kGlideTime);
    // Updates and `m_moving` are ended before the delegate is told. In the reverse order, a glide
    // that the delegate starts from there would be stopped at once.
    unscheduleUpdate();
    if (std::exchange(m_moving, false))
        cameToRest();
}

void ScrollView::glideTo(Point offset, float seconds)
{
    m_scrollDistance = {};
    m_glide = { getContentOffset(), offset, seconds };
    m_moving = true;
    scheduleUpdate();
}

void ScrollView::glide(float dt)
{
    m_glide.elapsed += dt;
    auto left = std::max(1 - m_glide.elapsed / m_glide.duration, 0.0f);
    // The remaining distance shrinks with the square of the remaining time, so the list slows
    // down: halfway through the time, a quarter of the distance is left.
    auto place = m_glide.to + (m_glide.from - m_glide.to) * (left * left);
    // Cleared before the move, because the delegate may start a new glide when it is notified.
    if (left == 0)
        m_glide = {};
    moveContainer(place);
}

void ScrollView::coast(float dt)
{
    auto offset = getContentOffset();
    const float kept = isOutside() ? kCoastingOutside : kCoasting;
    // Makes the path independent of the frame rate. A step of 1/30 s moves the list by the whole
    // scroll distance. A step of 1/60 s moves it by about 0.506 of that and keeps about 0.975 of
    // the speed, so two such steps add up to the same.
    const float rest = std::pow(kept, dt * kFrameRate);
    offset += m_scrollDistance * ((1 - rest) / (1 - kept));
    m_scrollDistance = m_scrollDistance * rest;
    auto inside = clampOffset(offset);
    if (offset != inside && !m_bounce)
        m_scrollDistance = {};
    if (m_scrollDistance.length() < kSlowest)
        m_scrollDistance = {};
    const float farthest = m_bounce ? kFarthestOutside : 0;
    moveContainer({ std::clamp(offset.x, inside.x - farthest, inside.x + farthest),
        std::clamp(offset.y, inside.y - farthest, inside.y + farthest) });
}

Point ScrollView::alongDirection(Point distance) const
{
    return m_direction == Horizontal ? Point { distance.x, 0 } : Point { 0, distance.y };
}

bool ScrollView::isOutside() const
{
    auto offset = getContentOffset();
    return offset.distance(clampOffset(offset)) > 0.01f; // smaller distances are rounding errors
}

void ScrollView::placeContainer(Point offset)
{
    // Keeps the gap between the container's position and its lower-left corner. If the position is
    // (100, 250) at offset (0, 0), then offset (0, -300) gives (100, -50).
    m_container->setPosition(offset + (m_container->getPosition() - getContentOffset()));
}

void ScrollView::moveContainer(Point offset)
{
    if (offset == getContentOffset())
        return;
    placeContainer(offset);
    offsetChanged();
}

void ScrollView::offsetChanged()
{
    // A receiver may remove the view, so the reference keeps it alive until both have been called.
    Ref<ScrollView> keep(this);
    scrollViewDidScroll(this);
    if (m_delegate)
        m_delegate->scrollViewDidScroll(this);
}

void ScrollView::visit()
{
    if (!isVisible())
        return;
    if (!m_clip)
        return Layer::visit();
    ScissorScope clip(this, { {}, m_viewSize });
    Layer::visit();
}

void ScrollView::onEnter()
{
    Layer::onEnter();
    if (m_moving)
        scheduleUpdate(); // a clean-up may have ended the updates
}

void ScrollView::onExit()
{
    Layer::onExit();
    // The finger is dropped, but a glide and `m_moving` remain, so onEnter() can resume the
    // movement.
    touchLost();
}

Rect ScrollView::viewRect() const
{
    return nodeToWorld().apply(Rect({}, m_viewSize));
}

bool ScrollView::isInView(Point world) const
{
    // Uses the view size, because getContentSize() gives the size of the container.
    return isOn(this, m_viewSize, world);
}

}
