/*
 * Packs letters onto a list of textures and adds a page when no existing one has room. `add` takes
 * the first page on which `findShelf` finds or opens a fitting shelf, copies the letter there and
 * records the place in the glyph. Glyphs don't own their page, so they must be forgotten when
 * `limit` discards the pages and raises the generation.
 */
#include "engine/text/glyph_pages.h"

#include <algorithm>
#include <utility>

namespace engine::GlyphPages {

namespace {
constexpr int kFirstSize = 512; // enough for Latin texts in all their sizes
constexpr int kSize = 1024;

// Letters stand side by side on shelves of about their height.
struct Shelf {
    int y, height, x;
};

struct Page {
    Ref<Texture> texture;
    std::vector<Shelf> shelves;
    int end = 0; // below the lowest shelf
};

struct State {
    std::vector<Page> pages;
    int generation = 0;
};

State& state()
{
    static auto& only = *new State;
    return only;
}

Page newPage(int size)
{
    auto format = Texture::defaultFormat();
    Texture::setDefaultFormat(PixelFormat::RGBA8888); // the edges of letters need more than 16 steps
    Page page { Texture::fromPixels(size, size, std::vector<uint8_t>(size_t(size) * size * 4)), {} };
    Texture::setDefaultFormat(format);
    return page;
}

Shelf* findShelf(Page& page, int width, int height)
{
    int size = page.texture->getPixelsWide();
    // A shelf may be somewhat too high, but not so much that space is wasted: a height of 20
    // accepts shelves from 20 to 20 + 5 + 2 = 27.
    for (auto& shelf : page.shelves)
        if (height <= shelf.height && shelf.height <= height + height / 4 + 2 && shelf.x + width <= size)
            return &shelf;
    int rounded = (height + 3) & ~3;
    if (width > size || page.end + rounded > size)
        return nullptr;
    page.shelves.push_back({ page.end, rounded, 0 });
    page.end += rounded;
    return &page.shelves.back();
}
}

bool add(Glyph& glyph, int width, int height, const uint8_t* coverage, int pitch)
{
    int wide = width + 2, high = height + 2;
    auto& pages = state().pages;
    Shelf* shelf = nullptr;
    auto page = std::find_if(
        pages.begin(), pages.end(), [&](Page& candidate) { return (shelf = findShelf(candidate, wide, high)); });
    if (!shelf) {
        if (std::max(wide, high) > kSize)
            return false;
        bool small = pages.empty() && std::max(wide, high) <= kFirstSize;
        page = pages.insert(pages.end(), newPage(small ? kFirstSize : kSize));
        // This can't fail, since the letter fits an empty page and page sizes are multiples of 4,
        // like the rounded shelf height.
        shelf = findShelf(*page, wide, high);
    }

    std::vector<uint8_t> pixels(size_t(wide) * high * 4);
    // Colour and opacity all get the coverage. The offsets of 1 leave the border empty: if `wide`
    // is 12, the first byte goes to pixel 12 + 1 = 13.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            std::fill_n(&pixels[(size_t(y + 1) * wide + x + 1) * 4], 4, coverage[y * pitch + x]);
    page->texture->replacePixels(shelf->x, shelf->y, wide, high, pixels.data());

    glyph.page = page->texture;
    glyph.rect = Rect(float(shelf->x), float(shelf->y), float(wide), float(high));
    shelf->x += wide;
    return true;
}

int generation()
{
    return state().generation;
}

void limit(int pages)
{
    auto& all = state().pages;
    if (int(all.size()) <= pages)
        return;
    // Releasing the pages at once would leave this frame's draw calls without their textures, so
    // the autorelease pool holds them a little longer.
    for (auto& page : all) { // what was drawn in this frame still needs them
        page.texture->retain();
        page.texture->autorelease();
    }
    all.clear();
    ++state().generation;
}

}
