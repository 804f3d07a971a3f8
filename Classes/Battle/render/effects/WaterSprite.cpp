/*
 * Draws a rippling sprite: update() advances a clock, and draw() hands it to the shared water
 * program.
 */
#include "Battle/render/effects/WaterSprite.h"

#include "Battle/render/effects/Shaders.h"
#include "engine/draw/program.h"

using namespace engine;

WaterSprite* WaterSprite::createWithTexture(Texture* texture, Texture* mask)
{
    auto* sprite = make<WaterSprite>();
    if (!mask || !Shaders::water() || !sprite->initWithTexture(texture))
        return nullptr;
    sprite->m_mask = mask;
    sprite->scheduleUpdate();
    return sprite;
}

void WaterSprite::update(float dt)
{
    // The shader's waves advance 0.3 * 8 = 2.4 radians per second, so after about 1.31 seconds
    // each has changed its sign. The outer cosine ignores the sign of their sum, so the jump back
    // to 0 hardly shows.
    constexpr float kPeriod = 1.32f;
    m_time += dt;
    if (m_time > kPeriod)
        m_time = 0;
}

void WaterSprite::draw()
{
    auto& program = *Shaders::water();
    auto size = getTexture()->getContentSize();
    program.setUniform("resolution", size.width, size.height);
    program.setUniform("time", m_time);
    Shaders::drawMasked(*this, program, *m_mask);
}
