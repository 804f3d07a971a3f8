/*
 * Holds the sources of the effects' shaders and the helpers that draw with them. Each getter hands
 * out one program, which sharedProgram() builds at the first call. drawMasked() combines a picture
 * with a mask for the mask and water programs, and upright() turns a finished render texture into
 * a sprite.
 */
#include "Battle/render/effects/Shaders.h"

#include "engine/draw/program.h"
#include "engine/draw/render_texture.h"
#include "engine/draw/shader_names.h"

using namespace engine;

namespace {
// The picture's own alpha is ignored, so transparency comes from the mask and the sprite's colour.
// Black counts only where all three colours are exactly 0, and is then as strong as the mask's
// alpha.
constexpr const char kMaskFragment[] = R"(
varying vec4 v_fragmentColor;
varying vec2 v_texCoord;
uniform sampler2D u_mask;
uniform int u_rgb;

void main()
{
    vec4 mask = texture2D(u_mask, v_texCoord);
    float black = mask.rgb == vec3(0.0) ? mask.a : 0.0;
    float alpha = u_rgb == 0 ? mask.r : u_rgb == 1 ? mask.g : u_rgb == 2 ? mask.b : u_rgb == 3 ? black : 0.0;
    gl_FragColor = v_fragmentColor * vec4(texture2D(CC_Texture0, v_texCoord).rgb, 1.0) * alpha;
}
)";

// Sums three waves that run 120 degrees apart, and shifts the picture sideways by the difference
// between two neighbouring points. The mask's green scales the shift, so where it's 0 the picture
// stands still.
constexpr const char kWaterFragment[] = R"(
varying vec4 v_fragmentColor;
varying vec2 v_texCoord;
uniform sampler2D u_mask;
uniform float time;
uniform vec2 resolution;

const float speed = 0.3;
const float intensity = 0.6;
const float frequency = 8.0;

float wave(vec2 place, vec2 direction)
{
    return cos(dot(place + direction * time * speed, direction) * frequency) * intensity;
}

float col(vec2 place)
{
    return cos(wave(place, vec2(1.0, 0.0)) + wave(place, vec2(-0.5, -0.87)) + wave(place, vec2(-0.5, 0.87)));
}

void main()
{
    float shift = (col(v_texCoord) - col(v_texCoord + 1.0 / resolution)) * texture2D(u_mask, v_texCoord).g;
    gl_FragColor = v_fragmentColor * texture2D(CC_Texture0, v_texCoord + vec2(shift, 0.0));
}
)";

// sign() moves each corner to a corner of the target: (-0.3, 0.4) becomes (-1, 1), with uv (0, 0).
// Corners on the same side of the middle would fall together, and nothing would be drawn.
constexpr const char kRadialBlurVertex[] = R"(
attribute vec4 a_position;
varying vec2 uv;

void main()
{
    gl_Position = sign(CC_MVPMatrix * a_position);
    uv = (vec2(gl_Position.x, -gl_Position.y) + 1.0) / 2.0;
}
)";

// The pixel and five pairs on the line to the centre make 11 samples, hence sum / 11. The blur
// grows with the distance and is complete from about 0.122 (1 / 8.2). The max() prevents a
// division by zero at the centre.
constexpr const char kRadialBlurFragment[] = R"(
varying vec2 uv;

const vec2 center = vec2(0.5, 0.44);
const float sampleStrength = 8.2;

vec4 bothSides(vec2 offset)
{
    return texture2D(CC_Texture0, uv + offset) + texture2D(CC_Texture0, uv - offset);
}

void main()
{
    float dist = distance(center, uv);
    vec2 dir = (center - uv) / max(dist, 0.001);
    vec4 sharp = texture2D(CC_Texture0, uv);
    vec4 sum = sharp + bothSides(dir * 0.01) + bothSides(dir * 0.02) + bothSides(dir * 0.03) + bothSides(dir * 0.05)
        + bothSides(dir * 0.08);
    gl_FragColor = mix(sharp, sum / 11.0, min(dist * sampleStrength, 1.0));
}
)";

// The weights add up to 0.98 (0.16 + 2 * 0.41), so the brightness hardly changes.
constexpr const char kGlowFragment[] = R"(
varying vec4 v_fragmentColor;
varying vec2 v_texCoord;

const vec2 blurSize = vec2(0.01);

vec4 bothSides(float steps)
{
    return texture2D(CC_Texture0, v_texCoord + steps * blurSize) + texture2D(CC_Texture0, v_texCoord - steps * blurSize);
}

void main()
{
    gl_FragColor = v_fragmentColor * (0.16 * texture2D(CC_Texture0, v_texCoord)
        + 0.15 * bothSides(1.0) + 0.12 * bothSides(2.0) + 0.09 * bothSides(3.0) + 0.05 * bothSides(4.0));
}
)";

template <const char* fragment, const char* vertex = kStandardVertexShader>
Program* sharedProgram()
{
    // Each pair of sources has its own static. If the build fails, the null is kept and the build
    // isn't tried again.
    static auto& program = *new Ref<Program>(Program::create(vertex, fragment));
    return program;
}
}

namespace Shaders {

Program* mask()
{
    return sharedProgram<kMaskFragment>();
}

Program* water()
{
    return sharedProgram<kWaterFragment>();
}

Program* radialBlur()
{
    return sharedProgram<kRadialBlurFragment, kRadialBlurVertex>();
}

Program* glow()
{
    return sharedProgram<kGlowFragment>();
}

void drawMasked(Sprite& sprite, Program& program, Texture& mask)
{
    program.setSampler("u_mask", 1);
    gl::bindTexture(mask, 1);
    gl::drawQuads(&sprite.getQuad(), 1, sprite.getTexture(), &program, { GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA });
    gl::flush(); // draws the sprite now, before another texture can replace the mask
}

Sprite* upright(RenderTexture& target)
{
    auto* sprite = Sprite::create(target.getTexture());
    // Half a turn plus a horizontal flip equals a vertical flip. Code that rotates this sprite
    // later must count from 180 degrees.
    sprite->setRotation(180);
    sprite->setFlipX(true);
    return sprite;
}

}
