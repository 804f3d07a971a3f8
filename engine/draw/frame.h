#pragma once

#include "engine/base/geometry.h"
#include "engine/base/object.h"
#include "engine/draw/gl.h"

#include <string>

namespace engine {

// A picture on a sheet.
class SpriteFrame : public Object {
public:
    // Parts of the rectangle that lie outside the texture are cut off.
    static SpriteFrame* create(Texture* texture, const Rect& rect);
    static SpriteFrame* create(Texture* texture, const Rect& rect, bool rotated, Point offset, Size originalSize);

    Texture* getTexture() const { return m_texture; }
    const Rect& getRect() const { return m_rect; } // pixels, origin top left; the size is that of the unrotated picture
    bool isRotated() const { return m_rotated; } // stored on the sheet rotated clockwise
    Point getOffset() const { return m_offset; } // from the centre of the full picture to the centre of the trimmed one
    Size getOriginalSize() const { return m_originalSize; } // before its transparent edges were trimmed

private:
    Ref<Texture> m_texture;
    Rect m_rect;
    Point m_offset;
    Size m_originalSize;
    bool m_rotated = false;
};

// Sets a quad's texture coordinates, so that it shows this rectangle of the texture, given in pixels.
void showPart(Quad& quad, const Texture* texture, const Rect& rect, bool rotated);

// The frames of all added sheets. Adding a sheet twice has no effect, so the game itself must count who uses a sheet.
namespace FrameCache {
void addSheet(const std::string& plist);
void addSheet(const std::string& plist, Texture* texture);
void removeSheet(const std::string& plist); // sprites keep their frames
SpriteFrame* frame(const std::string& name); // searches all sheets, the last added first; null if missing
void addFrame(const std::string& name, SpriteFrame* frame);
void dropUnused(); // frees frames that only the cache holds
void clear();

// `name` is "sheet.plist#frame.png", the name of a cached frame, or the path of a picture. Doesn't add the sheet to the
// cache.
SpriteFrame* find(const std::string& name);
}

}
