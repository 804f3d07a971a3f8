/*
 * Draws quads of one texture, tinted by one uniform colour; without a texture or with a tile size
 * that isn't positive, `init` fails and `create` gives null.
 */
#include "engine/draw/atlas_node.h"

#include "engine/draw/program.h"
#include "engine/draw/shader_names.h"

#include <algorithm>

namespace engine {

AtlasNode* AtlasNode::create(const std::string& file, int tileWidth, int tileHeight, int quads)
{
    return make<AtlasNode>(TextureCache::load(file), tileWidth, tileHeight, quads);
}

AtlasNode::AtlasNode()
{
    Node::setAnchorPoint({ 0.5f, 0.5f });
    setBlendFunc({ GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA });
}

bool AtlasNode::init(Texture* texture, int tileWidth, int tileHeight, int quads)
{
    if (!texture || tileWidth <= 0 || tileHeight <= 0)
        return false;
    m_texture = texture;
    m_tileWidth = tileWidth;
    m_tileHeight = tileHeight;
    // Counts whole tiles only: a width of 100 with tiles of 30 gives 3.
    m_itemsPerRow = int(texture->getContentSize().width) / tileWidth;
    m_itemsPerColumn = int(texture->getContentSize().height) / tileHeight;
    m_quads.resize(size_t(std::max(quads, 0)));
    m_quadsToDraw = std::max(quads, 0);
    return true;
}

void AtlasNode::draw()
{
    auto* program = getProgram() ? getProgram() : Program::standard(kShaderPositionTextureUColor);
    if (!program || !m_texture)
        return;
    auto color = getDisplayedColor();
    float opacity = getDisplayedOpacity() / 255.0f, scale = opacity / 255;
    // Opacity also scales the colour: red 255 at opacity 51 gives 0.2 for both red and alpha.
    program->setUniform("u_color", color.r * scale, color.g * scale, color.b * scale, opacity);
    // The count can be set to any number, so it's limited to the quads that exist.
    gl::drawQuads(
        m_quads.data(), std::clamp(m_quadsToDraw, 0, int(m_quads.size())), m_texture, program, getBlendFunc());
}

}
