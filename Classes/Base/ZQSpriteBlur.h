#pragma once

#include "engine/draw/sprite.h"

// A blurred sprite: each pixel is the weighted mean of 5 x 5 samples around it. Reading 25 samples for every pixel is
// slow, so draw the sprite once into a texture, and show the texture from then on.
class ZQSpriteBlur : public engine::Sprite {
public:
    static ZQSpriteBlur* createWithTexture(engine::Texture* texture);

    bool initWithTexture(engine::Texture* texture, const engine::Rect& rect) override;
    void setBlurSize(float size); // pixels between the samples; 0 = not blurred
    void draw() override;

private:
    engine::Point m_step; // distance between the samples, in texture coordinates
};
