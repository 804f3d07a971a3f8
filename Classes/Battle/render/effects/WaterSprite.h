#pragma once

#include "engine/draw/sprite.h"

// A picture that ripples sideways where its mask is green. The mask is a second picture with the same layout.
class WaterSprite : public engine::Sprite {
public:
    // Null if either texture is missing.
    static WaterSprite* createWithTexture(engine::Texture* texture, engine::Texture* mask);

    void update(float dt) override;
    void draw() override;

private:
    engine::Ref<engine::Texture> m_mask;
    float m_time = 0;
};
