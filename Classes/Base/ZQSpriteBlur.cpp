/*
 * Draws a sprite through a fragment shader that mixes neighbouring samples. All blurred sprites
 * share one program, so each keeps its own sample distance and sets it as a uniform right before
 * drawing.
 */
#include "Base/ZQSpriteBlur.h"

#include "engine/draw/program.h"
#include "engine/draw/shader_names.h"

using namespace engine;

namespace {
// The weights add up to 107 for the middle row, 2 * 66 for the near rows and 2 * 17 for the far
// ones. That makes 273, the divisor in `row`, so the blur doesn't change the brightness.
constexpr const char kBlur[] = R"(
varying vec4 v_fragmentColor;
varying vec2 v_texCoord;
uniform vec2 blurSize;

// Returns the weighted sum of five samples in a row. `weight` contains the weight of the middle one, of its neighbours
// and of the outer ones. The rows are tilted, because straight ones would leave stripes in blurred letters.
vec4 row(float y, vec3 weight)
{
    vec2 middle = v_texCoord + y * blurSize * vec2(-0.447, 0.894);
    vec2 step = blurSize * vec2(0.894, 0.447);
    weight /= 273.0;
    return weight.x * texture2D(CC_Texture0, middle)
        + weight.y * (texture2D(CC_Texture0, middle + step) + texture2D(CC_Texture0, middle - step))
        + weight.z * (texture2D(CC_Texture0, middle + 2.0 * step) + texture2D(CC_Texture0, middle - 2.0 * step));
}

void main()
{
    vec3 near = vec3(26.0, 16.0, 4.0), far = vec3(7.0, 4.0, 1.0);
    gl_FragColor = v_fragmentColor
        * (row(0.0, vec3(41.0, 26.0, 7.0)) + row(1.0, near) + row(-1.0, near) + row(2.0, far) + row(-2.0, far));
}
)";

Program* blurProgram()
{
    static Ref<Program>* program = new Ref<Program>(Program::create(kStandardVertexShader, kBlur));
    return *program;
}
}

ZQSpriteBlur* ZQSpriteBlur::createWithTexture(Texture* texture)
{
    auto* sprite = make<ZQSpriteBlur>();
    // The override with a rectangle hides the overload that takes only a texture, so the call must
    // name `Sprite`.
    return sprite->Sprite::initWithTexture(texture) ? sprite : nullptr;
}

bool ZQSpriteBlur::initWithTexture(Texture* texture, const Rect& rect)
{
    if (!Sprite::initWithTexture(texture, rect))
        return false;
    setProgram(blurProgram());
    setBlurSize(1);
    return true;
}

void ZQSpriteBlur::setBlurSize(float size)
{
    // Converts pixels to texture coordinates: for a texture of 200 x 100 pixels, size 1 gives
    // (0.005, 0.01). Without a texture, the old distance stays.
    if (auto* texture = getTexture())
        m_step = Point { 1.0f / texture->getPixelsWide(), 1.0f / texture->getPixelsHigh() } * size;
}

void ZQSpriteBlur::draw()
{
    if (auto* program = getProgram())
        program->setUniform("blurSize", m_step.x, m_step.y);
    Sprite::draw();
}
