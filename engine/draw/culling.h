#pragma once

#include "engine/draw/draw_state.h"
#include "engine/draw/program.h"
#include "engine/draw/texture.h"

#include <optional>
#include <vector>

namespace engine::gl {

// Quads that are drawn in one call.
struct Batch {
    Ref<Texture> texture;
    Ref<Program> program;
    BlendFunc blend;
    std::optional<Box> scissor;
    size_t end = 0; // of its quads, which begin where the previous batch's end

    bool isPlain() const; // texture x colour
    bool isOver() const { return isPlain() && blend == BlendFunc { GL_ONE, GL_ONE_MINUS_SRC_ALPHA }; }
    bool leavesClearPartsOut() const { return blend.dst == GL_ONE || blend.dst == GL_ONE_MINUS_SRC_ALPHA; }
    bool agreesWith(const Batch& o) const
    {
        return texture == o.texture && program == o.program && blend == o.blend && scissor == o.scissor;
    }
};

// Leaves out what can't be seen: what lies behind opaque pictures or outside of the view, and the transparent parts of
// large pictures. Filling pixels costs more than all else in a frame. The matrix maps the quads to the viewport.
void cullHidden(std::vector<Batch>& batches, std::vector<Quad>& quads, const Matrix& matrix, const Box& viewport);

// A translucent black shade over everything costs as much as any picture, so what lies behind it is drawn darker
// instead. The quads must be everything that was drawn since the frame was cleared.
void darkenInPlaceOfShades(std::vector<Batch>& batches, std::vector<Quad>& quads, const Matrix& matrix);

}
