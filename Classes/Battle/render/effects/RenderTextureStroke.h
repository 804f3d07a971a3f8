#pragma once

#include "engine/base/geometry.h"

namespace engine {
class Node;
class RenderTexture;
class Sprite;
}

// Pictures made from a sprite. The functions return null if the sprite or its texture is missing.
namespace RenderTextureStroke {

// Returns an outline: the sprite's shape in one colour, `width` points larger on all sides. This is slow, because it
// draws the sprite 36 times. The outline's position is the sprite's position plus half the size of the sprite's
// texture.
engine::RenderTexture* createStroke(engine::Sprite* sprite, int width, engine::Color color, int opacity);
engine::Sprite* createBlur(engine::Sprite* sprite); // a copy that fills the screen and is blurred outwards
engine::Sprite* createGlow(engine::Sprite* sprite); // a copy that is blurred along a diagonal

// If `gray` is true, draws the node in grey, without its own colour and opacity. Otherwise draws the node normally
// again. In that case, `uniformColour` must be true if the node has a single colour, not a colour for each corner.
void setGray(engine::Node* node, bool gray, bool uniformColour = false);

}
