#pragma once

#include "engine/base/geometry.h"

namespace engine {
class RenderTexture;
class Sprite;
}

// Outlines of sprites, to put behind them. The sprite is left as it was; the outline is `width` larger on each side.
// Null without a picture.
namespace RenderTextureFactory {

// An outline in one flat colour, without pixels whose alpha is up to the threshold. Its position is right if the sprite
// is anchored at its lower-left corner.
engine::RenderTexture* createStrokePlat(
    engine::Sprite* sprite, int width, engine::Color color, int opacity, float alphaThreshold);

// Adds up tinted copies of the sprite around a circle, one every `degrees` degrees.
engine::RenderTexture* drawAround(engine::Sprite* sprite, int width, engine::Color color, int opacity, int degrees);

}
