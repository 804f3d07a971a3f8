/*
 * Holds the buffer that emitters share, and fills it with the corners and triangle indices of
 * quads and ribbons. `toBuffer` runs once for each particle and leaves the colour at zero for the
 * emitter to fill in. `triangles` then needs the total size of the vertices, because the indices
 * start right behind them.
 */
#include "ParticleSystem/particles/Q5NRenderer.h"

#include "ParticleSystem/particles/Q5Math.h"

#include <algorithm>
#include <cstring>
#include <initializer_list>
#include <memory>

namespace Q5NParticles {

namespace {

auto& sharedBuffer = *new std::unique_ptr<unsigned char[]>;
int sharedBytes = 0;

// Writes all corners or none. `bytesLeft` can be negative once index space has been reserved, so
// the comparison has to stay signed.
int write(unsigned char* buffer, int bytesLeft, std::initializer_list<Q5NVertex> corners)
{
    int bytes = int(corners.size() * sizeof(Q5NVertex));
    if (bytesLeft < bytes)
        return 0;
    std::memcpy(buffer, corners.begin(), size_t(bytes));
    return bytes;
}

// Writes the indices of two triangles.
void writeIndices(unsigned char* to, std::initializer_list<int> corners)
{
    // With 16 bits, an index can reach 65536 vertices, which is 16384 quads.
    uint16_t indices[6];
    std::copy(corners.begin(), corners.end(), indices);
    std::memcpy(to, indices, sizeof indices);
}

}

void Q5NAbstractRenderer::CreateBuffer(int bytes)
{
    sharedBuffer.reset(bytes ? new unsigned char[size_t(bytes)] : nullptr);
    sharedBytes = bytes;
}

unsigned char* Q5NAbstractRenderer::getBuffer()
{
    return sharedBuffer.get();
}

int Q5NAbstractRenderer::getBufferSize()
{
    return sharedBytes;
}

void Q5NTextureRenderer::Initialize()
{
    // When the constructor calls this, the virtual functions of derived classes aren't reachable
    // yet and both sizes are 0. A new renderer thus starts with a quad of 32 by 32 that shows the
    // whole picture.
    float width = float(getWidth()), height = float(getHeight());
    bool known = width > 0 && height > 0;
    float quadWidth = float(known ? regionWidth : 32) * float(mirrorX);
    float quadHeight = float(known ? regionHeight : 32) * float(mirrorY);
    // A width of 64 with a `pivotX` of 0.5 spans -64 to 0. Mirroring swaps the signs of the
    // corners and leaves the picture coordinates alone.
    m_quad = { (-0.5f - pivotX) * quadWidth, (0.5f - pivotX) * quadWidth, (-0.5f - pivotY) * quadHeight,
        (0.5f - pivotY) * quadHeight };
    m_uv = { 0, 1, 1, 0 };
    m_scrollU = m_scrollV = 0;
    if (!known)
        return;
    float x = float(regionX), y = float(regionY);
    m_uv = { x / width, (x + float(regionWidth)) / width, (y + float(regionHeight)) / height, y / height };
    m_scrollU = scrollSpeedU / width;
    m_scrollV = scrollSpeedV / height;
}

Q5NTextureRenderer::Sides Q5NTextureRenderer::partAt(float age) const
{
    float du = m_scrollU * age, dv = m_scrollV * age;
    if (animationMode != 0) {
        // At 30 frames a second, an age of 0.45 gives 13, and with 8 frames 13 % 8 = 5. With 4
        // columns, that is column 1 of row 1, counted from 0.
        int frame = Q5Math::Truncate(age / (1 / double(frameRate))) % std::max(frameCount, 1);
        int inRow = std::max(columns, 1);
        // Effect files rely on this odd step from frame to frame: a frame's size minus the first frame's position.
        du = (float(regionWidth) - float(regionX)) * float(frame % inRow) / float(std::max(getWidth(), 1));
        dv = (float(regionHeight) - float(regionY)) * float(frame / inRow) / float(std::max(getHeight(), 1));
    }
    return { m_uv.left + du, m_uv.right + du, m_uv.bottom + dv, m_uv.top + dv };
}

int Q5NTextureRenderer::toBuffer(unsigned char* buffer, int bytesLeft, float age) const
{
    auto uv = partAt(age);
    return write(buffer, bytesLeft,
        { { m_quad.left, m_quad.bottom, 0, 0, 0, 0, uv.left, uv.bottom },
            { m_quad.right, m_quad.bottom, 0, 0, 0, 0, uv.right, uv.bottom },
            { m_quad.right, m_quad.top, 0, 0, 0, 0, uv.right, uv.top },
            { m_quad.left, m_quad.top, 0, 0, 0, 0, uv.left, uv.top } });
}

int Q5NTextureRenderer::triangles(unsigned char* buffer, unsigned bytes) const
{
    int quads = int(bytes / (4 * sizeof(Q5NVertex)));
    for (int i = 0; i < quads; ++i) {
        int first = 4 * i;
        writeIndices(buffer + bytes + 12 * i, { first, first + 1, first + 2, first, first + 2, first + 3 });
    }
    return 6 * quads;
}

int Q5NTrailRenderer::toBuffer(unsigned char* buffer, int bytesLeft, float age) const
{
    return write(buffer, bytesLeft, { { -30, 0, 0, 0, 0, 0, 0, 0 }, { 30, 0, 0, 0, 0, 0, 0, 0 } });
}

int Q5NTrailRenderer::triangles(unsigned char* buffer, unsigned bytes) const
{
    int vertices = int(bytes / sizeof(Q5NVertex)), count = 0;
    // Joins each particle's two corners to those of the next. Three particles have 6 vertices and
    // give 12 indices; a single one gives none. An index takes 2 bytes, hence `2 * count`.
    for (int j = 0; j + 3 < vertices; j += 2, count += 6)
        writeIndices(buffer + bytes + 2 * count, { j, j + 1, j + 3, j, j + 3, j + 2 });
    return count;
}

}
