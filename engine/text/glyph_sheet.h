#pragma once

#include "engine/draw/texture.h"

#include <cstdint>

namespace engine {

// A letter's place on the texture that all labels share.
struct Glyph {
    Rect rect; // pixels, top row first, with an empty border of one pixel; no size: nothing to draw
    Point corner; // the rectangle's top left, from the pen on the baseline; y up
};

// All letters on one texture: a screen of labels is one draw call. It grows with what is written.
namespace GlyphSheet {
// Finds room for a letter's coverage, one byte a pixel. Without room the letter stays away until the next `tidy`.
void add(Glyph& glyph, int width, int height, const uint8_t* coverage, int pitch);
Texture* texture(); // null before the first letter
// Changes when the texture becomes another: labels make their quads again.
int version();
// Changes when all letters were dropped: whoever keeps glyphs forgets them.
int drops();
void tidy(); // before a label's letters are made: begins anew when the texture is full
void dropIfLarge();
void dropAll(); // labels on stage make their letters again when they are next drawn
}

}
