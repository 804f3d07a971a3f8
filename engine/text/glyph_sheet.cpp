/*
 * Packs letters onto one texture that grows when it's full. `add` looks for a shelf and enlarges
 * the texture until there is one or the last size is reached. Growing keeps each letter's pixel
 * position and raises only the version, whereas `dropAll` raises the drop count too, because
 * glyphs are then invalid.
 */
#include "engine/text/glyph_sheet.h"

#include <algorithm>
#include <vector>

namespace engine::GlyphSheet {

namespace {
constexpr int kFirstSize = 512; // enough for Latin texts in all their sizes
constexpr int kKeptSize = 1024; // sheets up to this size are kept between screens, which share most letters
constexpr int kLastSize = 2048; // supported by every phone, and enough for a screen full of different letters

// A row of letters of about the same height.
struct Shelf {
    int y, height, x;
};

struct Sheet {
    Ref<Texture> texture;
    std::vector<Shelf> shelves;
    int end = 0; // where the next shelf begins
    int version = 0, drops = 0;
    bool full = false;
};

Sheet& sheet()
{
    static auto& only = *new Sheet;
    return only;
}

void makeTexture(int width, int height)
{
    std::vector<uint8_t> pixels(size_t(width) * height * 4);
    if (auto* old = sheet().texture.get()) {
        size_t row = size_t(old->getPixelsWide()) * 4;
        // Rows are copied one by one because the new rows may be longer. Each letter keeps its x
        // and y, so existing glyphs stay valid.
        for (int y = 0; y < old->getPixelsHigh(); ++y)
            std::copy_n(old->pixels().begin() + ptrdiff_t(y * row), row, pixels.begin() + ptrdiff_t(y) * width * 4);
    }
    auto format = Texture::defaultFormat();
    // Other formats may have only 16 steps of opacity, too few for the edges of letters.
    Texture::setDefaultFormat(PixelFormat::RGBA8888);
    sheet().texture = Texture::fromPixels(width, height, std::move(pixels));
    Texture::setDefaultFormat(format);
    ++sheet().version;
}

bool grow()
{
    auto* texture = sheet().texture.get();
    if (!texture) {
        makeTexture(kFirstSize, kFirstSize);
        return true;
    }
    int width = texture->getPixelsWide(), height = texture->getPixelsHigh();
    // The width is doubled first, then the height: 512x512, 1024x512, 1024x1024, 2048x1024,
    // 2048x2048. The height is thus the last to reach the limit, and checking it is enough.
    if (height == kLastSize)
        return false;
    width > height ? makeTexture(width, height * 2) : makeTexture(width * 2, height);
    return true;
}

Shelf* findShelf(int width, int height)
{
    auto& [texture, shelves, end, version, drops, full] = sheet();
    if (!texture)
        return nullptr;
    for (auto& shelf : shelves)
        if (height <= shelf.height && shelf.height <= height + height / 4 + 2
            && shelf.x + width <= texture->getPixelsWide())
            return &shelf;
    // Rounds up to a multiple of 4, so 21 becomes 24, and letters of slightly different heights
    // can share the shelf.
    int rounded = (height + 3) & ~3;
    if (width > texture->getPixelsWide() || end + rounded > texture->getPixelsHigh())
        return nullptr;
    shelves.push_back({ end, rounded, 0 });
    end += rounded;
    return &shelves.back();
}
}

void add(Glyph& glyph, int width, int height, const uint8_t* coverage, int pitch)
{
    int wide = width + 2, high = height + 2;
    // Such a letter would not fit an empty sheet either, so it doesn't mark the sheet as full,
    // which would make `tidy` drop everything in vain.
    if (std::max(wide, high) > kLastSize)
        return;
    auto* shelf = findShelf(wide, high);
    // One step may not be enough: a letter 600 pixels high fits neither 512x512 nor 1024x512, only
    // 1024x1024.
    while (!shelf && grow())
        shelf = findShelf(wide, high);
    if (!shelf) {
        // Nothing is dropped here, since the label that is being made already holds places on this
        // sheet.
        sheet().full = true;
        return;
    }
    std::vector<uint8_t> pixels(size_t(wide) * high * 4);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            std::fill_n(&pixels[(size_t(y + 1) * wide + x + 1) * 4], 4, coverage[y * pitch + x]);
    texture()->replacePixels(shelf->x, shelf->y, wide, high, pixels.data());
    glyph.rect = Rect(float(shelf->x), float(shelf->y), float(wide), float(high));
    shelf->x += wide;
}

Texture* texture()
{
    return sheet().texture;
}

int version()
{
    return sheet().version;
}

int drops()
{
    return sheet().drops;
}

void tidy()
{
    if (sheet().full)
        dropAll();
}

void dropIfLarge()
{
    // The width grows before the height, so it alone tells whether the sheet is larger than
    // 1024x1024.
    if (texture() && texture()->getPixelsWide() > kKeptSize)
        dropAll();
}

void dropAll()
{
    auto& all = sheet();
    all.texture = nullptr;
    all.shelves.clear();
    all.end = 0;
    all.full = false;
    // The counters go on rising and are never reset, since labels and faces notice a change by
    // comparing them with the number they saw last.
    ++all.version;
    ++all.drops;
}

}
