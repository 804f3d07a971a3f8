#pragma once

namespace engine {
class Program;
class RenderTexture;
class Sprite;
class Texture;
}

// The shader programs of the battle's effects. Each is built when it's first needed and shared from then on, so set its
// uniforms right before drawing. Null on a device that can't build it.
namespace Shaders {

// Uniform u_rgb selects the parts of the picture that stay visible: where the mask is red (0), green (1), blue (2) or
// black (3).
engine::Program* mask();
engine::Program* water(); // uniforms: time, resolution
engine::Program* radialBlur(); // covers the whole render target, if the middle of the target is within the sprite
engine::Program* glow();

// Binds the mask to texture unit 1.
void drawMasked(engine::Sprite& sprite, engine::Program& program, engine::Texture& mask);
// A new sprite that shows the target's picture the right way up.
engine::Sprite* upright(engine::RenderTexture& target);

}
