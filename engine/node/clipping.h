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
    void setInverted(bool inverted) { m_inverted = inverted; } // with an empty stencil the content is drawn whole
    bool isInverted() const { return m_inverted; }
    // Only stencil pixels with an alpha above this count. Unset: every pixel that the stencil covers.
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

// Clips drawing to a rectangle of a node while it exists; nested ones intersect. For use in `visit` or `draw`. Works
// inside render textures and under rotated parents: the box surrounds the transformed corners.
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
