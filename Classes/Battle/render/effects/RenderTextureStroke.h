#pragma once

#include "engine/base/geometry.h"

namespace engine {
class Node;
class RenderTexture;
class Sprite;
}

// Pictures made from a sprite. Null if there's no sprite, or if it has no texture.
namespace RenderTextureStroke {

// The sprite's shape, `width` larger all round; it costs 36 renders. The sprite is left as it was. The outline is
// placed half the picture's size beyond the sprite's position.
engine::RenderTexture* createStroke(engine::Sprite* sprite, int width, engine::Color color, int opacity);
engine::Sprite* createBlur(engine::Sprite* sprite); // as large as the screen, streaked outwards from the middle
engine::Sprite* createGlow(engine::Sprite* sprite); // smeared along a diagonal; nothing in the game uses it

// While grey, a node's colour and opacity don't show. `uniformColour`: afterwards the node gets the program of atlas
// nodes.
void setGray(engine::Node* node, bool gray, bool uniformColour = false);

}
