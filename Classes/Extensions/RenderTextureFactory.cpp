#include "Extensions/RenderTextureFactory.h"

#include "engine/draw/program.h"
#include "engine/draw/render_texture.h"
#include "engine/draw/shader_names.h"

#include <cmath>
#include <numbers>

using namespace engine;

namespace {

constexpr const char kSilhouetteKey[] = "ShaderPosCorTexTest";
constexpr const char kSilhouette[] = R"(
varying lowp vec4 v_fragmentColor;
varying vec2 v_texCoord;
uniform lowp float CC_alpha_value;

void main()
{
    if (texture2D(CC_Texture0, v_texCoord).a <= CC_alpha_value)
        discard;
    gl_FragColor = v_fragmentColor * CC_alpha_value;
}
)";

Program* silhouetteProgram()
{
    static Program* const program = [] {
        auto* built = Program::create(kStandardVertexShader, kSilhouette);
        if (built)
            Program::addStandard(kSilhouetteKey, built);
        return built;
    }();
    return program;
}

}

RenderTexture* RenderTextureFactory::createStrokePlat(
    Sprite* sprite, int width, Color color, int opacity, float alphaThreshold)
{
    if (!sprite)
        return nullptr;
    Ref<Program> own = sprite->getProgram();
    if (auto* silhouette = silhouetteProgram()) {
        silhouette->setUniform("CC_alpha_value", alphaThreshold);
        sprite->setProgram(silhouette);
    }
    auto* outline = drawAround(sprite, width, color, opacity, 20);
    sprite->setProgram(own);
    if (outline)
        // The texture is drawn around the node's lower-left corner. With the anchor there, the texture's middle is at
        // the node's position.
        outline->setAnchorPoint({ 0, 0 });
    return outline;
}

RenderTexture* RenderTextureFactory::drawAround(Sprite* sprite, int width, Color color, int opacity, int degrees)
{
    if (!sprite || !sprite->getTexture())
        return nullptr;
    auto size = sprite->getTexture()->getContentSize();
    auto* outline = RenderTexture::create(int(size.width) + 2 * width, int(size.height) + 2 * width);
    if (!outline)
        return nullptr;
    outline->setContentSize(outline->getTexture()->getContentSize());

    const auto position = sprite->getPosition();
    const auto ownColor = sprite->getColor();
    const auto blend = sprite->getBlendFunc();
    const int ownOpacity = sprite->getOpacity();
    const bool visible = sprite->isVisible();
    sprite->setColor(color);
    sprite->setOpacity(opacity);
    sprite->setVisible(true);
    sprite->setBlendFunc({ GL_SRC_ALPHA, GL_ONE });

    auto anchor = sprite->getAnchorPoint();
    Point centre { size.width * anchor.x + float(width), size.height * anchor.y + float(width) };
    outline->begin();
    for (int turned = 0; turned < 360; turned += degrees) {
        float angle = float(turned) * std::numbers::pi_v<float> / 180;
        sprite->setPosition(centre + Point { std::sin(angle), std::cos(angle) } * float(width));
        sprite->visit();
    }
    outline->end();

    sprite->setPosition(position);
    sprite->setColor(ownColor);
    sprite->setBlendFunc(blend);
    sprite->setVisible(visible);
    sprite->setOpacity(ownOpacity);
    outline->setPosition(position + Point { size.width / 2, size.height / 2 });
    return outline;
}
