#pragma once

#include "engine/draw/texture.h"

#include <cstdint>

namespace engine {

// A letter's place on the texture that all labels share.
struct Glyph {
    Rect rect; // in pixels, with a transparent border of one pixel; zero if there's nothing to draw
    Point corner; // the rectangle's top left corner, relative to the pen on the baseline; y points up
};

// Keeps all letters on one texture, so that a screen of labels needs one draw call. The texture grows with new letters.
namespace GlyphSheet {
// Stores a letter's coverage, one byte per pixel. If there's no room, the letter isn't drawn until the next `tidy`.
void add(Glyph& glyph, int width, int height, const uint8_t* coverage, int pitch);
Texture* texture(); // null before the first letter
// Increases when the texture is replaced. Labels must then make their quads again.
int version();
// Increases when all letters are dropped, which makes all existing glyphs invalid.
int drops();
void tidy(); // drops all letters if the texture is full; called before a label makes its letters
void dropIfLarge();
void dropAll(); // labels on stage make their letters again when they are next drawn
}

}
