#pragma once

namespace engine {
class Program;
class RenderTexture;
class Sprite;
class Texture;
}

// The shader programs of the battle's effects. Each is built when it's first needed and shared from then on, so set its
// uniforms right before drawing. The functions return null if the device can't build the program.
namespace Shaders {

// Uniform u_rgb selects the parts of the picture that stay visible: where the mask is red (0), green (1), blue (2) or
// black (3).
engine::Program* mask();
engine::Program* water(); // uniforms: time, resolution
// Blurs the sprite towards its edges and stretches it over the whole target. It must cover the target's middle.
engine::Program* radialBlur();
engine::Program* glow();

// Draws the sprite with a program that reads the mask from its uniform u_mask.
void drawMasked(engine::Sprite& sprite, engine::Program& program, engine::Texture& mask);
// A new sprite that shows the target's picture the right way up.
engine::Sprite* upright(engine::RenderTexture& target);

}
