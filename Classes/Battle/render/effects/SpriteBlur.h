#pragma once

#include "engine/draw/sprite.h"

// A picture that is sharp in the middle and blurred outwards, as if the viewer rushed into it. If the sprite is over
// the middle of its render target, it fills the whole target. Drawing takes 11 samples per pixel, so draw it into a
// texture once and use that.
class SpriteBlur : public engine::Sprite {
public:
    static SpriteBlur* create(const std::string& file);
    static SpriteBlur* createWithTexture(engine::Texture* texture);

    using Sprite::initWithTexture;
    bool initWithTexture(engine::Texture* texture, const engine::Rect& rect) override;
};
