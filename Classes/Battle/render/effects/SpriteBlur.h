#pragma once

#include "engine/draw/sprite.h"

// A picture as seen when rushing into it: sharp in the middle, streaked outwards. Placed over the middle of what it's
// drawn into, it fills that whole. It reads 11 times a pixel, so draw it once into a texture and keep that.
class SpriteBlur : public engine::Sprite {
public:
    static SpriteBlur* create(const std::string& file);
    static SpriteBlur* createWithTexture(engine::Texture* texture);

    using Sprite::initWithTexture;
    bool initWithTexture(engine::Texture* texture, const engine::Rect& rect) override;
};
