/*
 * Splits a picture into three layers by the colours of a mask, and shows the layers in place of
 * the picture. The green layer is a live water sprite, and the others are drawn once into textures
 * through the mask program. If the mask, its program or one of the layers can't be had, the sprite
 * stays whole and draws itself.
 */
#include "Battle/render/effects/ShaderSprite.h"

#include "Battle/render/effects/Shaders.h"
#include "Battle/render/effects/WaterSprite.h"
#include "engine/action/actions.h"
#include "engine/draw/program.h"
#include "engine/draw/render_texture.h"

#include <algorithm>

using namespace engine;

ShaderSprite* ShaderSprite::create(const std::string& file, const std::string& maskFile)
{
    auto* sprite = make<ShaderSprite>();
    if (!sprite->initWithFile(file))
        return nullptr;
    if (auto* mask = maskFile.empty() ? nullptr : TextureCache::load(maskFile); mask && Shaders::mask())
        sprite->initShaderSprites(*mask);
    return sprite;
}

void ShaderSprite::initShaderSprites(Texture& mask)
{
    Sprite* water = WaterSprite::createWithTexture(getTexture(), &mask);
    // The order must match the Channel values, which index m_layers. If the water sprite can't be
    // made, a still picture of the green part takes its place.
    Sprite* layers[] = { initSprite(mask, kRed), water ? water : initSprite(mask, kGreen), initSprite(mask, kBlue) };
    // All layers or none: draw() leaves out the picture itself as soon as there is a green layer,
    // so a missing layer would leave a hole.
    if (std::ranges::count(layers, nullptr))
        return;
    std::ranges::copy(layers, m_layers);
    for (auto* layer : layers) {
        layer->setPosition(getContentSize().width / 2, getContentSize().height / 2);
        addChild(layer);
    }
    layers[kRed]->setVisible(false);
    layers[kBlue]->runAction(RepeatForever::create(
        Sequence::create(TintTo::create(0.5f, 150, 150, 150), TintTo::create(0.5f, 255, 255, 255))));
}

Sprite* ShaderSprite::initSprite(Texture& mask, Channel channel)
{
    auto* target = RenderTexture::create(int(getContentSize().width), int(getContentSize().height));
    if (!target)
        return nullptr;
    target->begin();
    // The Channel values 0, 1 and 2 are also what the shader expects in u_rgb, so the enum's order
    // mustn't change.
    Shaders::mask()->setUniform("u_rgb", int(channel));
    Shaders::drawMasked(*this, *Shaders::mask(), mask);
    target->end();
    return Shaders::upright(*target);
}

void ShaderSprite::replace(Channel channel, Sprite* layer)
{
    auto& current = m_layers[channel];
    if (!current || !layer)
        return;
    // Unlike the first layers, the new one isn't moved to the middle. The caller has to place it.
    current->removeFromParent();
    current = layer;
    if (auto* texture = layer->getTexture())
        texture->setLinear(true);
    addChild(layer);
}

void ShaderSprite::draw()
{
    if (!getSpriteG())
        Sprite::draw();
}

void ShaderSprite::setColor(Color color)
{
    Sprite::setColor(color);
    for (auto& layer : m_layers)
        if (layer)
            layer->setColor(color);
}

void ShaderSprite::setOpacity(int opacity)
{
    Sprite::setOpacity(opacity);
    for (auto& layer : m_layers)
        if (layer)
            layer->setOpacity(opacity);
}
