#pragma once

#include "engine/draw/sprite.h"

// A picture that is sharp in the middle and blurred towards its edges, as if the viewer rushed into it. The picture
// fills the whole render target, but only if the sprite covers the target's middle. Drawing is slow, with 11 samples
// per pixel. So draw the sprite into a texture once, and show the texture.
class SpriteBlur : public engine::Sprite {
public:
    static SpriteBlur* create(const std::string& file);
    static SpriteBlur* createWithTexture(engine::Texture* texture);

    using Sprite::initWithTexture;
    bool initWithTexture(engine::Texture* texture, const engine::Rect& rect) override;
};
