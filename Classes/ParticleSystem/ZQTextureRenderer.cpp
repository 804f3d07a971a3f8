#include "ParticleSystem/ZQTextureRenderer.h"

#include "engine/draw/gl.h"
#include "engine/draw/texture.h"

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
constexpr BlendFunc kBlends[] { { GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA }, { GL_SRC_ALPHA, GL_ONE }, { GL_ONE, GL_ONE },
    { GL_ONE, GL_ONE_MINUS_SRC_ALPHA }, { GL_ONE, GL_ONE_MINUS_SRC_COLOR }, { GL_ZERO, GL_SRC_COLOR } };
}

void ZQTextureRenderer::onDraw(unsigned char* buffer, unsigned bytes)
{
    if (!m_texture || !bytes)
        return;
    int indices = triangles(buffer, bytes);
    auto* vertices = reinterpret_cast<Q5NVertex*>(buffer);

    // Pictures carry their alpha in their colours, so the particles' colours do the same where the alpha counts.
    auto mode = size_t(getBlendMode());
    bool known = mode < std::size(kBlends);
    auto blend = known ? kBlends[mode] : BlendFunc {};
    bool alphaCounts = blend.src == GL_SRC_ALPHA;
    for (auto* vertex = vertices; vertex < vertices + bytes / sizeof(Q5NVertex); ++vertex) {
        vertex->a *= m_alpha;
        if (alphaCounts)
            for (auto* part : { &vertex->r, &vertex->g, &vertex->b })
                *part *= vertex->a;
    }
    if (alphaCounts)
        blend.src = GL_ONE;

    if (known)
        gl::blend(blend);
    gl::bindTexture(m_texture->handle());
    gl::enableAttributes(gl::Standard);
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Q5NVertex), &vertices->x);
    glVertexAttribPointer(1, 4, GL_FLOAT, GL_FALSE, sizeof(Q5NVertex), &vertices->r);
    glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, sizeof(Q5NVertex), &vertices->u);
    glDrawElements(GL_TRIANGLES, indices, GL_UNSIGNED_SHORT, buffer + bytes);
    gl::countDraw();
    gl::checkErrors("particles");
}
