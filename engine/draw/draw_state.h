#pragma once

#include "engine/app/director.h"
#include "engine/draw/gl.h"

#include <optional>

namespace engine::gl {

struct Box { // pixels, origin bottom left
    int x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Box&) const = default;
};

// Where drawing goes, what it's cut to, and what holds for all of it. Whoever changes it puts the old one back.
struct DrawState {
    GLint framebuffer = 0;
    Box viewport;
    std::optional<Box> scissor;
    const Matrix* projection = nullptr; // null: the director's

    // Clipping nodes take a bit of the stencil buffer each. While one draws its stencil, only that bit is written.
    int clips = 0;
    int writtenClip = 0; // the bit
    bool erasesClip = false;

    std::optional<float> alphaAbove; // other pixels are left out
    std::optional<BlendFunc> blend; // in place of the nodes' own

    bool operator==(const DrawState&) const = default;
};

DrawState drawState();
void setDrawState(const DrawState& state);
void beginFrame(const Box& viewport); // with nothing on it

// Of the current state, without node transforms.
const Matrix& projection();
// Points from (0, 0) to the size, z from -1024 to 1024.
Matrix flatProjection(Size size);
Matrix multiply(const Matrix& outer, const Matrix& inner);

// Whose transform holds; null at the root of what is drawn.
const Node* visitedNode();

}
