#pragma once

#include "engine/base/geometry.h"

namespace engine {
class RenderTexture;
class Sprite;
}

// Outlines of sprites, to put behind them. The sprite is left as it was; the outline is `width` larger on each side.
// Null without a picture.
namespace RenderTextureFactory {

// Flat in one colour. Pixels with an alpha up to the threshold leave no trace. It stands where it belongs if the sprite
// is anchored at its lower-left corner.
engine::RenderTexture* createStrokePlat(
    engine::Sprite* sprite, int width, engine::Color color, int opacity, float alphaThreshold);

// Copies of the tinted sprite, added up around a circle, one for each so many degrees.
engine::RenderTexture* drawAround(engine::Sprite* sprite, int width, engine::Color color, int opacity, int degrees);

}
