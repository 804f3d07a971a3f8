#pragma once

#include <cstdint>
#include <string>

namespace Q5NParticles {

// What the shared buffer holds for each corner of a particle.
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

// Turns an emitter's particles into vertices and draws them. All emitters share one buffer: each fills it from the
// start and draws it before the next one does.
class Q5NAbstractRenderer {
public:
    virtual ~Q5NAbstractRenderer() = default;
    // Writes a particle's corners relative to its origin, without colour. Returns their size in bytes: 0 when they
    // don't fit.
    virtual int toBuffer(unsigned char* buffer, int bytesLeft, float age) const = 0;
    // Behind the vertices there's room for six indices a particle.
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

// A quad for each particle, with a picture that scrolls or plays through frames as the particle ages.
class Q5NTextureRenderer : public Q5NAbstractRenderer {
public:
    Q5NTextureRenderer() { Initialize(); }
    virtual void setTexture(const std::string& name) = 0;
    virtual int getWidth() const { return 0; } // pixels
    virtual int getHeight() const { return 0; }
    void Initialize(); // to be called after the texture or a field below has changed

    int toBuffer(unsigned char* buffer, int bytesLeft, float age) const override;
    int triangles(unsigned char* buffer, unsigned bytes) const; // writes indices behind the vertices, returns the count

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
    int regionX = 0, regionY = 0, regionWidth = 0, regionHeight = 0; // pixels: the first frame, and the quad's size
    float scrollSpeedU = 0, scrollSpeedV = 0; // pixels a second
    int frameCount = 1, columns = 1;
    float frameRate = 30;
    float pivotX = 0, pivotY = 0; // moves the quad back by these fractions of its size
    int mirrorX = 1, mirrorY = 1; // -1 flips

private:
    struct Sides {
        float left, right, bottom, top;
    };
    Sides partAt(float age) const; // the part of the picture that is shown at this age

    Sides m_uv, m_quad;
    float m_scrollU, m_scrollV; // pictures a second
};

// A ribbon through all particles.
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
