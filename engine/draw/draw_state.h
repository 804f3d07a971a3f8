#pragma once

#include "engine/app/director.h"
#include "engine/draw/gl.h"

#include <optional>

namespace engine::gl {

struct Box { // pixels, origin bottom left
    int x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Box&) const = default;
};

// The drawing target, its clipping, and settings for everything that is drawn. Code that changes the state must restore
// it.
struct DrawState {
    GLint framebuffer = 0;
    Box viewport;
    std::optional<Box> scissor;
    const Matrix* projection = nullptr; // null: the director's projection

    // Each clipping node uses one bit of the stencil buffer. While a node draws its stencil, only its bit is written.
    int clips = 0;
    int writtenClip = 0; // the bit of the node whose stencil is being drawn; 0: none
    bool erasesClip = false;

    std::optional<float> alphaAbove; // only pixels with a higher alpha are drawn
    std::optional<BlendFunc> blend; // replaces the nodes' own blend functions

    bool operator==(const DrawState&) const = default;
};

DrawState drawState();
void setDrawState(const DrawState& state);
void beginFrame(const Box& viewport); // clears the frame to black

// The current state's projection, without node transforms.
const Matrix& projection();
// An orthographic projection: points from (0, 0) to the size, z from -1024 to 1024.
Matrix flatProjection(Size size);
Matrix multiply(const Matrix& outer, const Matrix& inner);

// The node that is being drawn; null if there's none. Quads are drawn with its transform.
const Node* visitedNode();

}
