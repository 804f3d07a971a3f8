#pragma once

#include "engine/base/geometry.h"
#include "engine/base/object.h"

#include <GLES2/gl2.h>
#include <span>
#include <string>
#include <unordered_set>
#include <vector>

namespace engine {

enum class PixelFormat { RGBA8888, RGBA4444 };

// A picture in graphics memory, premultiplied on loading. After the GL context was lost, it can be restored from its
// file, or from the pixels that it keeps.
class Texture : public Object {
public:
    static Texture* fromFile(const std::string& path); // not cached; null when it doesn't decode
    static Texture* fromPixels(int width, int height, std::vector<uint8_t> premultipliedRgba, Size contentSize = {});
    // Raw data with a content size of its own: 1 x 1 pixel can be shown as 2 x 30.
    static Texture* fromRgb888(std::span<const uint8_t> pixels, int width, int height, Size contentSize);
    ~Texture() override;

    GLuint handle() const { return m_handle; }
    int getPixelsWide() const { return m_width; }
    int getPixelsHigh() const { return m_height; }
    Size getContentSize() const { return m_contentSize; }
    bool isOpaque() const { return m_opaque; } // a file's picture without any transparent pixel
    const std::string& path() const { return m_path; }
    const std::vector<uint8_t>& pixels() const { return m_pixels; } // premultiplied; empty for a file's picture
    void setLinear(bool linear);
    bool isLinear() const { return m_linear; }
    void setAlphaAtlas(Texture* alpha) { m_alphaAtlas = alpha; }
    Texture* getAlphaAtlas() const { return m_alphaAtlas; }

    // Changes a part of the pixels that it keeps. All changes are uploaded together, when the texture is next bound for
    // drawing: one by one, each would wait for draw calls that still use the texture.
    void replacePixels(int x, int y, int width, int height, const uint8_t* rgba);
    void uploadChanges(); // into the bound texture
    bool reload();

    static void setDefaultFormat(PixelFormat pixels); // holds for later textures
    static PixelFormat defaultFormat();
    static void setMostPixels(size_t pixels); // of all textures together; a file that would exceed it isn't loaded

private:
    friend class RenderTexture; // makes one without file or pixels, and keeps pixels only in the background
    Texture();
    static Texture* make(int width, int height, Size contentSize);
    static const std::unordered_set<Texture*>& all();
    void upload(const uint8_t* rgba);
    void setFilter();

    std::string m_path;
    std::vector<uint8_t> m_pixels;
    Ref<Texture> m_alphaAtlas;
    Size m_contentSize;
    GLuint m_handle = 0;
    int m_width = 0, m_height = 0;
    struct Area {
        int x, y, width, height;
    };
    std::vector<Area> m_changes; // not uploaded yet
    PixelFormat m_format;
    bool m_linear = true;
    bool m_drawnInto = false;
    bool m_opaque = false;
};

namespace TextureCache {
Texture* load(const std::string& path); // the cached or loaded one, at once; null when it doesn't decode
void dropUnused(); // frees textures that only the cache holds
void clear();
void dump(); // to the log
void reloadAll(); // every living texture, cached or not
}

}
