/*
 * Creates textures from files or pixels, uploads them to GL and can upload them again after the
 * context was lost. Every path ends in upload, which replaces the whole storage, while small
 * changes are gathered in m_changes and sent by uploadChanges. All existing textures are listed in
 * one set, which serves both the pixel limit and reloadAll. The cache on top maps full paths to
 * textures and holds a reference to each, so its entries live until dropUnused or clear removes
 * them.
 */
#include "engine/draw/texture.h"

#include "engine/app/main_queue.h"
#include "engine/base/log.h"
#include "engine/draw/coverage.h"
#include "engine/draw/gl.h"
#include "engine/draw/image.h"
#include "engine/file/files.h"

#include <algorithm>
#include <map>
#include <unordered_set>
#include <utility>

namespace engine {

namespace {
// Holds bare pointers and doesn't keep textures alive: the constructor adds them and the
// destructor removes them. The set itself is never destroyed, so textures that go at process exit
// can still remove themselves.
auto& living = *new std::unordered_set<Texture*>;
auto defaultPixels = PixelFormat::RGBA8888;
size_t mostPixels = 128 << 20; // limit for the pixels of all textures together; at 4 bytes each, that's half a gigabyte

// Converts to 4 bits a channel. Neighbouring pixels are rounded at different thresholds, since gradients would show
// bands otherwise. A texture of a single pixel is rounded to the nearest value.
std::vector<uint16_t> toRgba4444(const uint8_t* rgba, int width, int height)
{
    constexpr int kLimits[4][4] = { { 8, 0, 10, 2 }, { 12, 4, 14, 6 }, { 11, 3, 9, 1 }, { 15, 7, 13, 5 } };
    std::vector<uint16_t> packed(size_t(width) * height);
    for (size_t at = 0; at < packed.size(); ++at, rgba += 4) {
        const int limit = kLimits[at / width % 4][at % width % 4] * 16 + 7;
        // A value of 128 is 7.53 in 4 bits. It becomes 8 where the table has 8 or more and 7
        // elsewhere, so half of the pixels get each. The limit is between 7 and 247, which keeps 0
        // at 0 and 255 at 15.
        auto part = [&](int i) { return (rgba[i] * 15 + limit) / 255; };
        packed[at] = uint16_t(part(0) << 12 | part(1) << 8 | part(2) << 4 | part(3));
    }
    return packed;
}
}

Texture::Texture()
    : m_format(defaultPixels)
{
    living.insert(this);
    glGenTextures(1, &m_handle);
}

Texture::~Texture()
{
    living.erase(this);
    Coverage::forget(this);
    // Without this, a new texture with the same handle would count as bound already, and not be bound.
    gl::bindTexture(0);
    gl::bindTexture(0, 1);
    glDeleteTextures(1, &m_handle);
}

// The new texture has no storage in GL until upload is called. An empty content size stands for
// the size in pixels.
Texture* Texture::make(int width, int height, Size contentSize)
{
    auto* texture = new Texture;
    texture->autorelease();
    texture->m_width = width;
    texture->m_height = height;
    texture->m_contentSize = contentSize == Size {} ? Size { float(width), float(height) } : contentSize;
    return texture;
}

Texture* Texture::fromFile(const std::string& path)
{
    Ref<Texture> texture = make(0, 0, {});
    // The path must be set first, since reload takes a texture without one for a texture made from
    // pixels.
    texture->m_path = path;
    return texture->reload() ? texture.get() : nullptr;
}

Texture* Texture::fromPixels(int width, int height, std::vector<uint8_t> premultipliedRgba, Size contentSize)
{
    if (width <= 0 || height <= 0 || premultipliedRgba.size() < size_t(width) * height * 4)
        return nullptr;
    auto* texture = make(width, height, contentSize);
    texture->m_pixels = std::move(premultipliedRgba);
    texture->upload(texture->m_pixels.data());
    return texture;
}

Texture* Texture::fromRgb888(std::span<const uint8_t> pixels, int width, int height, Size contentSize)
{
    if (width <= 0 || height <= 0 || pixels.size() < size_t(width) * height * 3)
        return nullptr;
    // The alpha bytes keep the 255 they are filled with. Pixel 1, for example, is copied from
    // bytes 3 to 5 to bytes 4 to 6, and byte 7 stays.
    std::vector<uint8_t> rgba(size_t(width) * height * 4, 255);
    for (size_t i = 0; i < rgba.size() / 4; ++i)
        std::copy_n(&pixels[i * 3], 3, &rgba[i * 4]);
    auto* texture = fromPixels(width, height, std::move(rgba), contentSize);
    Coverage::remember(texture, Coverage(Coverage::kOpaque));
    return texture;
}

void Texture::upload(const uint8_t* rgba)
{
    gl::bindTexture(m_handle);
    setFilter();
    glPixelStorei(GL_UNPACK_ALIGNMENT, 2); // rows of 16-bit pixels aren't padded
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // Without pixels, GL only reserves the storage, with 8 bits a channel in either format.
    if (m_format == PixelFormat::RGBA4444 && rgba) {
        auto packed = toRgba4444(rgba, m_width, m_height);
        glTexImage2D(
            GL_TEXTURE_2D, 0, GL_RGBA, m_width, m_height, 0, GL_RGBA, GL_UNSIGNED_SHORT_4_4_4_4, packed.data());
    } else
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, m_width, m_height, 0, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
    // Pending changes are already in m_pixels, so the full upload has included them.
    m_changes.clear();
}

void Texture::setLinear(bool linear)
{
    m_linear = linear;
    gl::bindTexture(m_handle);
    setFilter();
}

void Texture::setFilter()
{
    GLint filter = m_linear ? GL_LINEAR : GL_NEAREST;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
}

void Texture::replacePixels(int x, int y, int width, int height, const uint8_t* rgba)
{
    if (m_pixels.empty() || x < 0 || y < 0 || width <= 0 || height <= 0 || x + width > m_width || y + height > m_height)
        return;
    for (int row = 0; row < height; ++row)
        std::copy_n(rgba + size_t(row) * width * 4, size_t(width) * 4,
            m_pixels.begin() + (ptrdiff_t(y + row) * m_width + x) * 4);
    // Neighbouring areas are joined and uploaded together. Most are letters, which are stored side by side.
    auto left = std::ranges::find_if(m_changes, [=](auto& area) { return area.y == y && area.x + area.width == x; });
    if (left == m_changes.end())
        m_changes.push_back({ x, y, width, height });
    else
        *left = { left->x, y, left->width + width, std::max(left->height, height) };
}

void Texture::uploadChanges()
{
    // The list is emptied as it's taken, so each change is uploaded once.
    for (auto [x, y, width, height] : std::exchange(m_changes, {})) {
        std::vector<uint8_t> rgba(size_t(width) * height * 4);
        // OpenGL ES 2 can't skip the rest of a longer row while uploading, so the area's rows are
        // first copied together without gaps.
        for (int row = 0; row < height; ++row)
            std::copy_n(m_pixels.begin() + (ptrdiff_t(y + row) * m_width + x) * 4, size_t(width) * 4,
                rgba.begin() + ptrdiff_t(row) * width * 4);
        if (m_format == PixelFormat::RGBA4444) {
            auto packed = toRgba4444(rgba.data(), width, height);
            glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RGBA, GL_UNSIGNED_SHORT_4_4_4_4, packed.data());
        } else
            glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, rgba.data());
    }
}

bool Texture::reload()
{
    if (m_path.empty()) {
        upload(m_pixels.empty() ? nullptr : m_pixels.data());
        if (m_drawnInto)
            m_pixels = {}; // frees the copy that was kept while the game was in the background
        return true;
    }
    Image image;
    // If the file doesn't decode, returning false makes Files::load try again with the bundle's
    // copy, which then overwrites the image.
    bool decodes = Files::load(m_path, [&image](auto& path) {
        image = decodeImage(Files::readFile(path).value_or(""));
        return !image.pixels.empty();
    });
    if (!decodes) {
        flaw(Files::readFile(m_path) ? "Picture %s can't be decoded" : "Picture %s is missing", m_path);
        return false;
    }
    // This texture counts with its new size, the others with their current one. By default the
    // limit is 134,217,728 pixels, which is 32 textures of 2048 x 2048, and unused ones are
    // dropped from more than 16 on.
    size_t pixels = image.pixels.size() / 4;
    for (auto* other : living)
        pixels += other == this ? 0 : size_t(other->m_width) * other->m_height;
    // Frees unused textures before the limit is reached, because a list may load hundreds of pictures in quick
    // succession.
    if (pixels > mostPixels / 2)
        runOnMain(TextureCache::dropUnused);
    if (pixels > mostPixels) {
        flaw("Picture %s exceeds the memory limit for all pictures", m_path);
        return false;
    }
    Coverage::remember(this, Coverage(image));
    m_opaque = Coverage::of(this)->isOpaque();
    image.premultiply();
    m_width = image.width;
    m_height = image.height;
    m_contentSize = { float(m_width), float(m_height) };
    upload(image.pixels.data());
    return true;
}

void Texture::setDefaultFormat(PixelFormat pixels)
{
    defaultPixels = pixels;
}

void Texture::setMostPixels(size_t pixels)
{
    mostPixels = pixels;
}

PixelFormat Texture::defaultFormat()
{
    return defaultPixels;
}

const std::unordered_set<Texture*>& Texture::all()
{
    return living;
}

namespace TextureCache {

namespace {
auto& textures = *new std::map<std::string, Ref<Texture>>; // by the file's full path
}

Texture* load(const std::string& path)
{
    if (path.empty())
        return nullptr;
    // The full path is the key, so different names for the same file share one texture.
    auto file = Files::fullPath(path);
    if (auto known = textures.find(file); known != textures.end())
        return known->second;
    // The texture keeps the name as given, so a reload looks the file up again and can find it in
    // another folder. Failures aren't cached, and the next call tries again.
    auto* texture = Texture::fromFile(path);
    if (texture)
        textures[file] = texture;
    return texture;
}

void dropUnused()
{
    // A count of 1 is the cache's own reference. A bare pointer held elsewhere doesn't protect a
    // texture.
    std::erase_if(textures, [](auto& entry) { return entry.second->retainCount() == 1; });
}

void clear()
{
    // Textures still referenced elsewhere live on, but loading their file again creates a second
    // texture.
    textures.clear();
}

void dump()
{
    size_t bytes = 0;
    for (auto& [file, texture] : textures) {
        // Counts 4 bytes a pixel in either format: 512 x 512 gives 1024 KB.
        size_t size = size_t(texture->getPixelsWide()) * texture->getPixelsHigh() * 4;
        bytes += size;
        log("%s: %d x %d, %d users, %d KB", file, texture->getPixelsWide(), texture->getPixelsHigh(),
            texture->retainCount() - 1, size / 1024);
    }
    log("%d textures, %d KB", textures.size(), bytes / 1024);
}

void reloadAll()
{
    // Textures with a path are decoded again, others are uploaded from their kept pixels, and
    // those with neither get new storage without contents.
    for (auto* texture : living)
        texture->reload();
}

}

}
