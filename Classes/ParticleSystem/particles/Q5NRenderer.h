#pragma once

#include <cstdint>
#include <string>

namespace Q5NParticles {

// A corner of a particle, as it's stored in the shared buffer.
struct Q5NVertex {
    float x, y;
    float r, g, b, a;
    float u, v; // v grows downwards in the picture
};

enum BLEND_MODE : int { // how a picture mixes with what is behind it
    BLEND_NORMAL,
    BLEND_LIGHT, // adds the colour, scaled by its alpha
    BLEND_ADD,
    BLEND_PREMULTIPLIED,
    BLEND_SCREEN,
    BLEND_MULTIPLY
};

// Turns an emitter's particles into vertices and draws them. All emitters use the same buffer, one after the other: an
// emitter's vertices are drawn before the next emitter overwrites them.
class Q5NAbstractRenderer {
public:
    virtual ~Q5NAbstractRenderer() = default;
    // Writes a particle's corners relative to its origin, without colour. Returns their size in bytes, or 0 if they
    // don't fit.
    virtual int toBuffer(unsigned char* buffer, int bytesLeft, float age) const = 0;
    // Draws the vertices in the buffer. After them, the buffer has room for six indices for each particle.
    virtual void onDraw(unsigned char* buffer, unsigned bytes) = 0;
    virtual void onActive() { }

    BLEND_MODE getBlendMode() const { return m_blendMode; }
    void setBlendMode(BLEND_MODE mode) { m_blendMode = mode; }

    static void CreateBuffer(int bytes);
    static void DestroyBuffer() { CreateBuffer(0); }
    static unsigned char* getBuffer();
    static int getBufferSize();

private:
    BLEND_MODE m_blendMode = BLEND_NORMAL;
};

// Draws a quad for each particle, with a picture that scrolls or plays through frames as the particle ages.
class Q5NTextureRenderer : public Q5NAbstractRenderer {
public:
    Q5NTextureRenderer() { Initialize(); }
    virtual void setTexture(const std::string& name) = 0;
    virtual int getWidth() const { return 0; } // pixels
    virtual int getHeight() const { return 0; }
    void Initialize(); // to be called after the texture or a field below has changed

    int toBuffer(unsigned char* buffer, int bytesLeft, float age) const override;
    // Writes the triangles' indices after the vertices, which take `bytes` bytes. Returns the number of indices.
    int triangles(unsigned char* buffer, unsigned bytes) const;

    template <class Codec>
    void fields(Codec& c)
    {
        c(animationMode);
        c.truncated(regionX, regionY, regionWidth, regionHeight);
        c(scrollSpeedU, scrollSpeedV, frameCount, columns, frameRate, pivotX, pivotY);
        c.truncated(mirrorX, mirrorY);
        int mode = getBlendMode();
        c(mode);
        setBlendMode(BLEND_MODE(mode));
    }

    int animationMode = 0; // 0 scrolls, anything else plays frames
    // The part of the picture that shows the first frame, in pixels.
    int regionX = 0, regionY = 0, regionWidth = 0, regionHeight = 0;
    float scrollSpeedU = 0, scrollSpeedV = 0; // pixels a second
    int frameCount = 1, columns = 1;
    float frameRate = 30;
    // Which point of the picture lies at the particle's position: (0, 0) is the picture's middle, (0.5, 0.5) its upper
    // right corner.
    float pivotX = 0, pivotY = 0;
    int mirrorX = 1, mirrorY = 1; // -1 flips

private:
    struct Sides {
        float left, right, bottom, top;
    };
    Sides partAt(float age) const; // the part of the picture that is shown at this age

    Sides m_uv, m_quad;
    float m_scrollU, m_scrollV; // scrolling speed; 1 is the picture's whole width or height in a second
};

// Draws a ribbon through all particles.
class Q5NTrailRenderer : public Q5NAbstractRenderer {
public:
    int toBuffer(unsigned char* buffer, int bytesLeft, float age) const override;
    int triangles(unsigned char* buffer, unsigned bytes) const;
};

// The base of a renderer whose particles are animated figures.
class Q5NExtremeRenderer : public Q5NAbstractRenderer {
public:
    virtual void setTexture(const std::string& name) = 0;

    float frameRate = 30;
    int defaultAction = 0;
    int horizontalMirror = 1, verticalMirror = 1; // -1 flips
};

}
