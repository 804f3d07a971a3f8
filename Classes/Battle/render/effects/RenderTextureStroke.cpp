/*
 * Makes pictures of a sprite for effects, and switches nodes between grey and normal drawing. The
 * outline comes from RenderTextureFactory. The blur is drawn once into a texture of the screen's
 * size, while the glow is a new sprite whose program blurs it at each draw.
 */
#include "Battle/render/effects/RenderTextureStroke.h"

#include "Battle/render/effects/Shaders.h"
#include "Battle/render/effects/SpriteBlur.h"
#include "engine/app/director.h"
#include "engine/base/log.h"
#include "engine/draw/program.h"
#include "engine/draw/render_texture.h"
#include "engine/draw/shader_names.h"
#include "Extensions/RenderTextureFactory.h"

using namespace engine;

namespace RenderTextureStroke {

RenderTexture* createStroke(Sprite* sprite, int width, Color color, int opacity)
{
    return RenderTextureFactory::drawAround(sprite, width, color, opacity, 10);
}

Sprite* createBlur(Sprite* sprite)
{
    auto* blur = sprite ? SpriteBlur::createWithTexture(sprite->getTexture()) : nullptr;
    auto screen = Director::get().getVisibleSize();
    auto* target = blur ? RenderTexture::create(int(screen.width), int(screen.height)) : nullptr;
    if (!target)
        return nullptr;
    log("blur: %f %f", blur->getContentSize().width, blur->getContentSize().height);
    // The blur's vertex shader pushes each corner outwards from the target's middle, so the sprite
    // must be centred there to fill the target.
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

// Grey takes precedence over `uniformColour`, which only chooses between the two normal programs.
void setGray(Node* node, bool gray, bool uniformColour)
{
    auto* plain = uniformColour ? kShaderPositionTextureUColor : kShaderPositionTextureColor;
    if (node)
        node->setProgram(Program::standard(gray ? kShaderPositionTextureGray : plain));
}

}
