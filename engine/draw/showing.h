#pragma once

#include "engine/draw/draw_state.h"
#include "engine/draw/program.h"
#include "engine/draw/texture.h"

#include <optional>
#include <vector>

namespace engine::gl {

// Quads that go out together.
struct Batch {
    Ref<Texture> texture;
    Ref<Program> program;
    BlendFunc blend;
    std::optional<Box> scissor;
    size_t end = 0; // of its quads, which follow those of the batch before it

    bool isPlain() const; // texture x colour
    bool isOver() const { return isPlain() && blend == BlendFunc { GL_ONE, GL_ONE_MINUS_SRC_ALPHA }; }
    bool leavesClearPartsOut() const { return blend.dst == GL_ONE || blend.dst == GL_ONE_MINUS_SRC_ALPHA; }
    bool agreesWith(const Batch& o) const
    {
        return texture == o.texture && program == o.program && blend == o.blend && scissor == o.scissor;
    }
};

// Leaves out what nobody would see: what lies behind opaque pictures or outside of the view, and the transparent parts
// of large pictures. Pixels cost more than all else in a frame. The matrix leads from the quads to the viewport.
void keepWhatShows(std::vector<Batch>& batches, std::vector<Quad>& quads, const Matrix& matrix, const Box& viewport);

// A black shade over everything is as dear as any picture: what lies behind it is drawn darker in its place. The quads
// must be all that there is.
void darkenInPlaceOfShades(std::vector<Batch>& batches, std::vector<Quad>& quads, const Matrix& matrix);

}
