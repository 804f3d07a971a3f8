#pragma once

#include "engine/base/geometry.h"
#include "engine/base/object.h"
#include "engine/draw/gl.h"

#include <string>

namespace engine {

// A picture on a sheet.
class SpriteFrame : public Object {
public:
    // What lies outside the texture is cut off.
    static SpriteFrame* create(Texture* texture, const Rect& rect);
    static SpriteFrame* create(Texture* texture, const Rect& rect, bool rotated, Point offset, Size originalSize);

    Texture* getTexture() const { return m_texture; }
    const Rect& getRect() const { return m_rect; } // pixels, origin top left; size as drawn
    bool isRotated() const { return m_rotated; } // packed turned clockwise
    Point getOffset() const { return m_offset; } // the trimmed picture's centre from the full one's
    Size getOriginalSize() const { return m_originalSize; } // untrimmed

private:
    Ref<Texture> m_texture;
    Rect m_rect;
    Point m_offset;
    Size m_originalSize;
    bool m_rotated = false;
};

// Gives a quad the part of a texture that a frame names in pixels.
void showPart(Quad& quad, const Texture* texture, const Rect& rect, bool rotated);

// The frames of all added sheets. Adding twice is harmless; the program counts users.
namespace FrameCache {
void addSheet(const std::string& plist);
void addSheet(const std::string& plist, Texture* texture);
void removeSheet(const std::string& plist); // frames on sprites outlive it
SpriteFrame* frame(const std::string& name); // over all sheets, the last added wins; null when missing
void addFrame(const std::string& name, SpriteFrame* frame);
void dropUnused(); // frames that only the cache holds
void clear();

// "sheet.plist#frame.png", a cached frame's name, or a picture's path. Doesn't add the sheet to the cache.
SpriteFrame* find(const std::string& name);
}

}
