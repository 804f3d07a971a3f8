/*
 * Limits drawing to a shape or a rectangle by changing the shared draw state and putting the
 * earlier state back afterwards. A clipping node first draws its stencil into one bit of the
 * stencil buffer, then its children under the new clip. A scissor scope instead projects a node's
 * rectangle into viewport pixels and narrows the scissor box. Both build on the state they find,
 * which lets them nest.
 */
#include "engine/node/clipping.h"

#include "engine/base/log.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {
constexpr int kDeepest = 8; // one level per bit of the stencil buffer

// The transform from the node to the drawing target. Inside a render texture or a stencil, it differs from the node's
// world transform.
Transform drawnPlace(const Node* node)
{
    Transform place;
    // `gl::transform()` already holds the place of the node being visited, so only the transforms
    // below that node are collected. Within a node's own `draw`, the loop ends at once.
    for (auto* at = node; at; at = at->getParent()) {
        if (at == gl::visitedNode())
            return gl::transform() * place;
        place = at->nodeToParent() * place;
    }
    bool isRoot = !gl::visitedNode() || !node->getParent();
    return isRoot ? gl::transform() * node->nodeToParent() : place;
}

gl::Box intersection(const gl::Box& a, const gl::Box& b)
{
    int x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    int right = std::min(a.x + a.width, b.x + b.width), top = std::min(a.y + a.height, b.y + b.height);
    // `glScissor` rejects negative sizes, so boxes that don't overlap give 0: for x from 0 to 10
    // and from 20 to 25, `right - x` is 10 - 20.
    return { x, y, std::max(0, right - x), std::max(0, top - y) };
}
}

ClippingNode* ClippingNode::create(Node* stencil)
{
    return make<ClippingNode>(stencil);
}

bool ClippingNode::init(Node* stencil)
{
    setAnchorPoint({ 0.5f, 0.5f });
    setStencil(stencil);
    return true;
}

void ClippingNode::setStencil(Node* stencil)
{
    if (m_stencil == stencil)
        return;
    // The stencil isn't in the list of children, so this class passes stage events on to it. `old`
    // keeps the replaced stencil alive during its `onExit`.
    auto old = std::exchange(m_stencil, stencil);
    if (isRunning() && old)
        old->onExit();
    if (isRunning() && stencil)
        stencil->onEnter();
}

void ClippingNode::onEnter()
{
    Node::onEnter();
    if (auto stencil = m_stencil; stencil && isRunning())
        stencil->onEnter();
}

void ClippingNode::onExit()
{
    if (auto stencil = m_stencil)
        stencil->onExit();
    Node::onExit();
}

void ClippingNode::cleanup()
{
    Node::cleanup();
    if (auto stencil = m_stencil)
        stencil->cleanup();
}

void ClippingNode::visit()
{
    if (!isVisible())
        return;
    auto before = gl::drawState();
    if (!m_stencil || before.clips == kDeepest) {
        if (m_stencil)
            logOnce("Clipping nodes nest deeper than %d levels: the innermost don't clip", kDeepest);
        Node::visit();
        return;
    }

    auto state = before;
    state.clips = before.clips + 1;
    // In the third nested node, `before.clips` is 2: the stencil writes the bit of value 4, and
    // `clips` becomes 3.
    state.writtenClip = 1 << before.clips;
    state.erasesClip = m_inverted;
    if (m_alphaThreshold < 1)
        state.alphaAbove = m_alphaThreshold;
    gl::setDrawState(state);
    glClearStencil(m_inverted ? 0xff : 0);
    glClear(GL_STENCIL_BUFFER_BIT); // clears only this node's bit, since the draw state masks all others
    {
        // The stencil is placed in this node's space. The scope must end before `Node::visit`,
        // which applies the same transform itself.
        gl::TransformScope scope(gl::transform() * nodeToParent(), this);
        m_stencil->visit();
    }

    // Starting from `before` again drops the stencil-writing settings, so that the children are
    // drawn normally.
    state = before;
    state.clips = before.clips + 1;
    gl::setDrawState(state);
    Node::visit();
    gl::setDrawState(before);
}

ScissorScope::ScissorScope(const Node* node, const Rect& rect)
    : m_before(gl::drawState())
{
    auto& viewport = m_before.viewport;
    auto matrix = gl::multiply(gl::projection(), Director::get().getModelView());
    auto place = drawnPlace(node);
    Point low { INFINITY, INFINITY }, high { -INFINITY, -INFINITY };
    for (Point corner :
        { rect.origin, { rect.maxX(), rect.minY() }, { rect.minX(), rect.maxY() }, { rect.maxX(), rect.maxY() } }) {
        auto at = place.apply(corner);
        float w = matrix[3] * at.x + matrix[7] * at.y + matrix[15];
        float x = (matrix[0] * at.x + matrix[4] * at.y + matrix[12]) / w;
        float y = (matrix[1] * at.x + matrix[5] * at.y + matrix[13]) / w;
        Point pixel { viewport.x + (x + 1) / 2 * viewport.width, viewport.y + (y + 1) / 2 * viewport.height };
        low = { std::min(low.x, pixel.x), std::min(low.y, pixel.y) };
        high = { std::max(high.x, pixel.x), std::max(high.y, pixel.y) };
    }

    // Clamped, so that a view far off the screen doesn't overflow an int.
    auto round = [](float value) { return int(std::lround(std::clamp(value, -100000.0f, 100000.0f))); };
    // The edges are rounded, not the size: from 10.4 to 20.6 gives 10 to 21, while a rounded width
    // of 10.2 would end at 20.
    gl::Box box { round(low.x), round(low.y), round(high.x) - round(low.x), round(high.y) - round(low.y) };
    auto state = m_before;
    state.scissor = intersection(box, m_before.scissor.value_or(viewport));
    gl::setDrawState(state);
}

ScissorScope::~ScissorScope()
{
    gl::setDrawState(m_before);
}

}
