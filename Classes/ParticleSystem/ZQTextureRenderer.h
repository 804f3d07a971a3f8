#pragma once

#include "engine/base/object.h"
#include "engine/draw/gl.h"
#include "ParticleSystem/particles/Q5NRenderer.h"

#include <vector>

// Draws the particles of effect files, with pictures of the folder particles/.
class ZQTextureRenderer : public Q5NParticles::Q5NTextureRenderer {
public:
    ZQTextureRenderer();
    ~ZQTextureRenderer() override;

    void setTexture(const std::string& name) override; // a file's name, such as "glow.png"
    int getWidth() const override;
    int getHeight() const override;
    void setAlpha(float alpha) { m_alpha = alpha; }
    void onDraw(unsigned char* buffer, unsigned bytes) override;

private:
    engine::Ref<engine::Texture> m_texture;
    std::vector<engine::Quad> m_quads; // kept to reuse its memory
    float m_alpha = 1;
};
