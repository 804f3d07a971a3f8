#pragma once

#include "engine/draw/gl.h"
#include "engine/draw/texture.h"
#include "engine/node/node.h"

#include <vector>

namespace engine {

// Draws tiles of one texture. Its program ignores vertex colours, so `draw` sets `u_color` from colour and opacity.
class AtlasNode : public Node {
public:
    static AtlasNode* create(const std::string& file, int tileWidth, int tileHeight, int quads);
    AtlasNode();
    bool init(Texture* texture, int tileWidth, int tileHeight, int quads);

    virtual void updateAtlasValues() { } // overridden to fill the quads
    void draw() override;

    Texture* getTexture() const { return m_texture; }
    void setTexture(Texture* texture) { m_texture = texture; }
    std::vector<Quad>& quads() { return m_quads; } // writable; the first `getQuadsToDraw()` are drawn
    void setQuadsToDraw(int count) { m_quadsToDraw = count; }
    int getQuadsToDraw() const { return m_quadsToDraw; }

protected:
    int m_tileWidth = 0, m_tileHeight = 0;
    int m_itemsPerRow = 0, m_itemsPerColumn = 0;

private:
    Ref<Texture> m_texture;
    std::vector<Quad> m_quads;
    int m_quadsToDraw = 0;
};

}
