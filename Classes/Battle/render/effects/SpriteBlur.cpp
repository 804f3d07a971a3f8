/*
 * Creates sprites that draw with the shared radial blur program. If the texture can't be loaded or
 * used, the result is null instead of a sprite.
 */
#include "Battle/render/effects/SpriteBlur.h"

#include "Battle/render/effects/Shaders.h"

using namespace engine;

SpriteBlur* SpriteBlur::create(const std::string& file)
{
    return createWithTexture(TextureCache::load(file));
}

SpriteBlur* SpriteBlur::createWithTexture(Texture* texture)
{
    auto* sprite = make<SpriteBlur>();
    return sprite->initWithTexture(texture) ? sprite : nullptr;
}

bool SpriteBlur::initWithTexture(Texture* texture, const Rect& rect)
{
    setProgram(Shaders::radialBlur());
    return Sprite::initWithTexture(texture, rect);
}
