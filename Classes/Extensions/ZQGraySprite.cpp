#include "Extensions/ZQGraySprite.h"

#include "engine/draw/program.h"
#include "engine/draw/shader_names.h"
#include "engine/scene/loaders.h"

using namespace engine;

ZQGraySprite* ZQGraySprite::create(const std::string& imageFile)
{
    auto* sprite = create();
    return sprite->initWithFile(imageFile) ? sprite : nullptr;
}

void ZQGraySprite::setGray(bool gray)
{
    m_gray = gray;
    bool hasAlphaAtlas = getTexture() && getTexture()->getAlphaAtlas();
    auto* key = hasAlphaAtlas ? kShaderPositionTextureGrayAlphaAtlas : kShaderPositionTextureGray;
    setProgram(gray ? Program::standard(key) : nullptr);
}

namespace {
struct GraySpriteLoader : SpriteLoader {
    GraySpriteLoader()
    {
        property("gray", Type::Check, [](ZQGraySprite& sprite, bool gray) { sprite.setGray(gray); });
    }
    Node* createNode() override { return ZQGraySprite::create(); }
};
}

std::shared_ptr<NodeLoader> graySpriteLoader()
{
    return std::make_shared<GraySpriteLoader>();
}
