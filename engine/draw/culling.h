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
    size_t end = 0; // index after the batch's last quad; the first one is at the previous batch's `end`

    bool isPlain() const; // uses the standard program, which multiplies the texture by the vertex colour
    bool isOver() const { return isPlain() && blend == BlendFunc { GL_ONE, GL_ONE_MINUS_SRC_ALPHA }; }
    bool leavesClearPartsOut() const { return blend.dst == GL_ONE || blend.dst == GL_ONE_MINUS_SRC_ALPHA; }
    bool agreesWith(const Batch& o) const
    {
        return texture == o.texture && program == o.program && blend == o.blend && scissor == o.scissor;
    }
};

// Removes what can't be seen: quads behind opaque pictures or outside the view, and the transparent parts of large
// pictures. Filling pixels takes more time than anything else in a frame. The matrix maps the quads to the viewport.
void cullHidden(std::vector<Batch>& batches, std::vector<Quad>& quads, const Matrix& matrix, const Box& viewport);

// Removes translucent black quads that cover the whole screen, and darkens the colours of everything behind them
// instead. That's faster, since drawing such a quad takes as long as drawing a picture of its size. `quads` must hold
// everything drawn since the frame was cleared.
void darkenInPlaceOfShades(std::vector<Batch>& batches, std::vector<Quad>& quads, const Matrix& matrix);

}
