#pragma once

#include "engine/draw/texture.h"

#include <cstdint>
#include <vector>

namespace engine {

// A letter's place on one of the textures that all labels share.
struct Glyph {
    Texture* page = nullptr; // null: nothing to draw
    Rect rect; // pixels on the page, top row first; an empty border of one pixel belongs to it
    Point corner; // the rectangle's top left, from the pen on the baseline; y up
};

// Textures full of letters: a screen of labels needs one or two of them, and so as many draw calls.
namespace GlyphPages {
// Puts a letter's coverage on a page. False for one that is larger than a page.
bool add(Glyph& glyph, int width, int height, const uint8_t* coverage, int pitch);
// Whoever keeps glyphs forgets them when this number changes.
int generation();
// Begins anew when there are more pages than that. Labels on stage make their letters again when they are next drawn.
void limit(int pages);
}

}
