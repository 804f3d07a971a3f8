#pragma once

#include "engine/draw/texture.h"

#include <cstdint>

namespace engine {

// A letter's place on the texture that all labels share.
struct Glyph {
    Rect rect; // pixels, top row first, with an empty border of one pixel; no size: nothing to draw
    Point corner; // the rectangle's top left, from the pen on the baseline; y up
};

// All letters on one texture, so that a screen of labels needs one draw call. The texture grows with new letters.
namespace GlyphSheet {
// Stores a letter's coverage, one byte per pixel. If there's no room, the letter isn't drawn until the next `tidy`.
void add(Glyph& glyph, int width, int height, const uint8_t* coverage, int pitch);
Texture* texture(); // null before the first letter
// Changes when the texture is replaced: labels then make their quads again.
int version();
// Changes when all letters are dropped: glyphs that were kept are invalid then.
int drops();
void tidy(); // called before a label makes its letters: drops all when the texture is full
void dropIfLarge();
void dropAll(); // labels on stage make their letters again when they are next drawn
}

}
