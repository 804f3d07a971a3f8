#pragma once

#include "engine/base/geometry.h"

namespace engine {
class RenderTexture;
class Sprite;
}

// Creates outlines to put behind sprites. An outline is `width` larger than its sprite on each side. The sprite isn't
// changed. The functions return null if the sprite has no picture.
namespace RenderTextureFactory {

// An outline in one flat colour. Pixels whose alpha is at most the threshold are left out. The outline is positioned
// for a sprite that is anchored at its lower-left corner.
engine::RenderTexture* createStrokePlat(
    engine::Sprite* sprite, int width, engine::Color color, int opacity, float alphaThreshold);

// An outline made of tinted copies of the sprite, shifted in a circle: one copy every `degrees` degrees, blended
// additively.
engine::RenderTexture* drawAround(engine::Sprite* sprite, int width, engine::Color color, int opacity, int degrees);

}
