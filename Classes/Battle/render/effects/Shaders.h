#pragma once

namespace engine {
class Program;
class RenderTexture;
class Sprite;
class Texture;
}

// The programs of the battle's effects. Each is built when it's first needed and shared from then on, so set its
// uniforms right before drawing. Null on a device that can't build it.
namespace Shaders {

engine::Program* mask(); // u_rgb: the channel of the mask that becomes the alpha; 3 = its pure black
engine::Program* water(); // time, resolution
engine::Program* radialBlur(); // covers the whole target, if the sprite lies over its middle
engine::Program* glow();

void drawMasked(engine::Sprite& sprite, engine::Program& program, engine::Texture& mask); // u_mask is on unit 1
engine::Sprite* upright(engine::RenderTexture& target); // a new sprite of what was drawn into it

}
