#pragma once

#include "engine/draw/sprite.h"

// A picture as seen when rushing into it: sharp in the middle, streaked outwards. Placed over the middle of its render
// target, it fills all of it. It takes 11 samples per pixel, so draw it into a texture once and keep that.
class SpriteBlur : public engine::Sprite {
public:
    static SpriteBlur* create(const std::string& file);
    static SpriteBlur* createWithTexture(engine::Texture* texture);

    using Sprite::initWithTexture;
    bool initWithTexture(engine::Texture* texture, const engine::Rect& rect) override;
};
