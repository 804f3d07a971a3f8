#pragma once

#include "engine/draw/sprite.h"

// A sprite seen through frosted glass: each pixel is the weighted mean of 5 x 5 places around it. It reads 25 times a
// pixel, so draw it once into a texture and keep that.
class ZQSpriteBlur : public engine::Sprite {
public:
    static ZQSpriteBlur* createWithTexture(engine::Texture* texture);

    bool initWithTexture(engine::Texture* texture, const engine::Rect& rect) override;
    void setBlurSize(float size); // pixels between the places; 0 = not blurred
    void draw() override;

private:
    engine::Point m_step; // between the places, in a texture of size 1
};
