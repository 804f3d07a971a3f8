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
    static Texture* fromFile(const std::string& path); // not cached; null if it can't be decoded
    static Texture* fromPixels(int width, int height, std::vector<uint8_t> premultipliedRgba, Size contentSize = {});
    // Takes 3 bytes a pixel: red, green and blue. The content size can differ: a single pixel can be shown as 2 x 30
    // points.
    static Texture* fromRgb888(std::span<const uint8_t> pixels, int width, int height, Size contentSize);
    ~Texture() override;

    GLuint handle() const { return m_handle; }
    int getPixelsWide() const { return m_width; }
    int getPixelsHigh() const { return m_height; }
    Size getContentSize() const { return m_contentSize; }
    bool isOpaque() const { return m_opaque; } // loaded from a file, without any transparent pixel
    const std::string& path() const { return m_path; }
    const std::vector<uint8_t>& pixels() const { return m_pixels; } // premultiplied; empty if loaded from a file
    void setLinear(bool linear);
    bool isLinear() const { return m_linear; }
    void setAlphaAtlas(Texture* alpha) { m_alphaAtlas = alpha; }
    Texture* getAlphaAtlas() const { return m_alphaAtlas; }

    // Changes part of a texture that was made from pixels. The changes are uploaded together when the texture is next
    // drawn, since each upload may have to wait for draw calls that still use the texture.
    void replacePixels(int x, int y, int width, int height, const uint8_t* rgba);
    void uploadChanges(); // into the bound texture
    bool reload();

    static void setDefaultFormat(PixelFormat pixels); // for textures created from now on
    static PixelFormat defaultFormat();
    // Sets a limit for all textures together. A file that would exceed it isn't loaded.
    static void setMostPixels(size_t pixels);

private:
    // RenderTexture creates textures that have neither a file nor pixels in memory. It keeps a copy of the pixels only
    // while the game is in the background.
    friend class RenderTexture;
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
Texture* load(const std::string& path); // loads the file unless it's cached; null if it can't be decoded
void dropUnused(); // frees textures that only the cache holds
void clear();
void dump(); // logs all textures and their sizes
void reloadAll(); // every living texture, cached or not
}

}
