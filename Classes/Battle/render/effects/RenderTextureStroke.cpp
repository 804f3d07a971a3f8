#include "Battle/render/effects/RenderTextureStroke.h"

#include "Battle/render/effects/Shaders.h"
#include "Battle/render/effects/SpriteBlur.h"
#include "engine/app/director.h"
#include "engine/base/log.h"
#include "engine/draw/program.h"
#include "engine/draw/render_texture.h"
#include "engine/draw/shader_names.h"

#include <cmath>
#include <numbers>

using namespace engine;

namespace RenderTextureStroke {

RenderTexture* createStroke(Sprite* sprite, int width, Color color, int opacity)
{
    if (!sprite || !sprite->getTexture())
        return nullptr;
    auto size = sprite->getTexture()->getContentSize();
    auto* stroke = RenderTexture::create(int(size.width) + 2 * width, int(size.height) + 2 * width);
    if (!stroke)
        return nullptr;
    stroke->setContentSize(stroke->getTexture()->getContentSize());

    auto position = sprite->getPosition();
    auto ownColor = sprite->getColor();
    auto blend = sprite->getBlendFunc();
    int ownOpacity = sprite->getOpacity();
    bool visible = sprite->isVisible();
    sprite->setColor(color);
    sprite->setOpacity(opacity);
    sprite->setVisible(true);
    sprite->setBlendFunc({ GL_SRC_ALPHA, GL_ONE });

    auto anchor = sprite->getAnchorPoint();
    Point centre { size.width * anchor.x + width, size.height * anchor.y + width };
    stroke->begin();
    for (int degrees = 0; degrees < 360; degrees += 10) {
        float angle = degrees * std::numbers::pi_v<float> / 180;
        sprite->setPosition(centre + Point { std::sin(angle), std::cos(angle) } * width);
        sprite->visit();
    }
    stroke->end();

    sprite->setPosition(position);
    sprite->setColor(ownColor);
    sprite->setBlendFunc(blend);
    sprite->setVisible(visible);
    sprite->setOpacity(ownOpacity);
    stroke->setPosition(position + Point { size.width / 2, size.height / 2 });
    return stroke;
}

Sprite* createBlur(Sprite* sprite)
{
    auto* blur = sprite ? SpriteBlur::createWithTexture(sprite->getTexture()) : nullptr;
    auto screen = Director::get().getVisibleSize();
    auto* target = blur ? RenderTexture::create(int(screen.width), int(screen.height)) : nullptr;
    if (!target)
        return nullptr;
    log("blur: %f %f", blur->getContentSize().width, blur->getContentSize().height);
    blur->setPosition(screen.width / 2, screen.height / 2);
    target->begin();
    blur->visit();
    target->end();

    auto* blurred = Shaders::upright(*target);
    blurred->setScale(sprite->getScale());
    return blurred;
}

Sprite* createGlow(Sprite* sprite)
{
    auto* glow = sprite ? Sprite::create(sprite->getTexture()) : nullptr;
    if (glow)
        glow->setProgram(Shaders::glow());
    return glow;
}

void setGray(Node* node, bool gray, bool uniformColour)
{
    auto* plain = uniformColour ? kShaderPositionTextureUColor : kShaderPositionTextureColor;
    if (node)
        node->setProgram(Program::standard(gray ? kShaderPositionTextureGray : plain));
}

}
