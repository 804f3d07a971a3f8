#pragma once

#include "engine/draw/draw_state.h"
#include "engine/node/node.h"

namespace engine {

// Shows its children only where the stencil is drawn. Can be nested 8 levels deep. Without a stencil nothing is
// clipped.
class ClippingNode : public Node {
public:
    static ClippingNode* create(Node* stencil = nullptr);
    bool init(Node* stencil);

    void setStencil(Node* stencil);
    Node* getStencil() const { return m_stencil; }
    void setInverted(bool inverted) { m_inverted = inverted; } // true: shows the children only outside the stencil
    bool isInverted() const { return m_inverted; }
    // The stencil consists of the pixels whose alpha is above the threshold. Until a threshold is set, it consists of
    // every pixel that the stencil node covers.
    void setAlphaThreshold(float threshold) { m_alphaThreshold = threshold; }
    float getAlphaThreshold() const { return m_alphaThreshold; }

    void onEnter() override;
    void onExit() override;
    void cleanup() override;
    void visit() override;

private:
    Ref<Node> m_stencil;
    float m_alphaThreshold = 1;
    bool m_inverted = false;
};

// While this object exists, drawing is clipped to a rectangle of a node. If scopes are nested, their rectangles
// intersect. For use in `visit` or `draw`. For a rotated node, the clip is the upright box around the rectangle.
class ScissorScope {
public:
    ScissorScope(const Node* node, const Rect& rect);
    ~ScissorScope();
    ScissorScope(const ScissorScope&) = delete;
    ScissorScope& operator=(const ScissorScope&) = delete;

private:
    gl::DrawState m_before;
};

}
