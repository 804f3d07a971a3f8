/*
 * Turns the vertices that the particle library puts into a buffer into the engine's quads, and
 * draws them with one picture. The blend mode selects the blend factors and decides whether
 * colours are multiplied by alpha. Without a picture, the size is 0 and nothing is drawn.
 */
#include "ParticleSystem/ZQTextureRenderer.h"

#include "engine/draw/gl.h"
#include "engine/draw/texture.h"

#include <algorithm>
#include <cmath>

using namespace engine;
using namespace Q5NParticles;

ZQTextureRenderer::ZQTextureRenderer() = default;
ZQTextureRenderer::~ZQTextureRenderer() = default;

void ZQTextureRenderer::setTexture(const std::string& name)
{
    m_texture = TextureCache::load("particles/" + name);
    Initialize();
}

int ZQTextureRenderer::getWidth() const
{
    return m_texture ? m_texture->getPixelsWide() : 0;
}

int ZQTextureRenderer::getHeight() const
{
    return m_texture ? m_texture->getPixelsHigh() : 0;
}

namespace {
// Indexed by the blend mode, so the order must match the library's numbering of the modes.
constexpr BlendFunc kBlends[] { { GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA }, { GL_SRC_ALPHA, GL_ONE }, { GL_ONE, GL_ONE },
    { GL_ONE, GL_ONE_MINUS_SRC_ALPHA }, { GL_ONE, GL_ONE_MINUS_SRC_COLOR }, { GL_ZERO, GL_SRC_COLOR } };
}

void ZQTextureRenderer::onDraw(unsigned char* buffer, unsigned bytes)
{
    if (!m_texture || !bytes)
        return;
    // Pictures have premultiplied alpha. In the blend modes that use alpha, the particles' colours must be multiplied
    // by the particles' alpha, too.
    auto mode = size_t(getBlendMode());
    // As size_t, a negative mode becomes a huge number, so it gets the normal blending too.
    auto blend = mode < std::size(kBlends) ? kBlends[mode] : kBlends[BLEND_NORMAL];
    bool alphaCounts = blend.src == GL_SRC_ALPHA;
    auto part = [](float value) { return uint8_t(std::lround(std::clamp(value, 0.0f, 1.0f) * 255)); };

    // Four vertices make a quad; an incomplete quad at the end is ignored, so 10 vertices give 2
    // quads.
    m_quads.resize(bytes / sizeof(Q5NVertex) / 4);
    auto* vertex = reinterpret_cast<const Q5NVertex*>(buffer);
    for (auto& quad : m_quads)
        for (size_t corner : { 1, 3, 2, 0 }) { // the order of the corners in the buffer
            auto& [x, y, r, g, b, a, u, v] = *vertex++;
            // With a = 0.5 and m_alpha = 0.5, alpha is 0.25. A red of 1 then becomes 64 if alpha
            // counts and stays 255 otherwise; the alpha byte is 64 in both cases.
            float alpha = a * m_alpha, light = alphaCounts ? alpha : 1;
            quad[corner] = { x, y, 0, part(r * light), part(g * light), part(b * light), part(alpha), u, v };
        }
    gl::drawQuads(m_quads.data(), int(m_quads.size()), m_texture, nullptr, blend);
}
