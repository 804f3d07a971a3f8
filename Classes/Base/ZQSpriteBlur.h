#pragma once

#include "engine/draw/sprite.h"

// A blurred sprite: each pixel is the weighted mean of 5 x 5 samples around it. These 25 reads a pixel are slow, so
// draw it once into a texture and keep that.
class ZQSpriteBlur : public engine::Sprite {
public:
    static ZQSpriteBlur* createWithTexture(engine::Texture* texture);

    bool initWithTexture(engine::Texture* texture, const engine::Rect& rect) override;
    void setBlurSize(float size); // pixels between the samples; 0 = not blurred
    void draw() override;

private:
    engine::Point m_step; // distance between the samples, in texture coordinates
};
