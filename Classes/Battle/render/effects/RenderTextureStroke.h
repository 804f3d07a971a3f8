#pragma once

#include "engine/base/geometry.h"

namespace engine {
class Node;
class RenderTexture;
class Sprite;
}

// Pictures made from a sprite. The functions return null if the sprite or its texture is missing.
namespace RenderTextureStroke {

// Returns an outline: the sprite's shape, `width` larger on all sides. Drawing it takes 36 renders, and doesn't change
// the sprite. The outline is placed half the picture's size beyond the sprite's position.
engine::RenderTexture* createStroke(engine::Sprite* sprite, int width, engine::Color color, int opacity);
engine::Sprite* createBlur(engine::Sprite* sprite); // fills the screen, and is blurred from the middle outwards
engine::Sprite* createGlow(engine::Sprite* sprite); // is blurred along a diagonal; nothing in the game uses it

// Draws a node in grey, without its own colour and opacity, or normally again. With `uniformColour`, a node that is no
// longer grey gets the shader program of atlas nodes.
void setGray(engine::Node* node, bool gray, bool uniformColour = false);

}
