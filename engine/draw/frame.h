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
    bool isRotated() const { return m_rotated; } // clockwise on the sheet
    Point getOffset() const { return m_offset; } // from the full picture's centre to the trimmed one's
    Size getOriginalSize() const { return m_originalSize; } // untrimmed

private:
    Ref<Texture> m_texture;
    Rect m_rect;
    Point m_offset;
    Size m_originalSize;
    bool m_rotated = false;
};

// Sets a quad's texture coordinates to a frame's rectangle, given in pixels.
void showPart(Quad& quad, const Texture* texture, const Rect& rect, bool rotated);

// The frames of all added sheets. Adding one twice is harmless; counting its users is up to the game.
namespace FrameCache {
void addSheet(const std::string& plist);
void addSheet(const std::string& plist, Texture* texture);
void removeSheet(const std::string& plist); // sprites keep their frames
SpriteFrame* frame(const std::string& name); // from any sheet, the last added wins; null when missing
void addFrame(const std::string& name, SpriteFrame* frame);
void dropUnused(); // frees frames that only the cache holds
void clear();

// "sheet.plist#frame.png", a cached frame's name, or a picture's path. Doesn't add the sheet to the cache.
SpriteFrame* find(const std::string& name);
}

}
