#pragma once

#include "engine/draw/sprite.h"

// A picture that ripples sideways wherever its mask, a picture of the same layout, is green.
class WaterSprite : public engine::Sprite {
public:
    static WaterSprite* createWithTexture(engine::Texture* texture, engine::Texture* mask); // null without either

    void update(float dt) override;
    void draw() override;

private:
    engine::Ref<engine::Texture> m_mask;
    float m_time = 0;
};
