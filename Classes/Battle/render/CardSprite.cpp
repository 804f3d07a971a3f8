/*
 * Lays a card's picture on a grid of 10 x 10 textured tiles and bends it by moving the tiles'
 * corners. The texture coordinates are filled in by updateAtlasValues and stay the same while the
 * shape changes. setTrapezoid computes all positions afresh from the content size, whereas
 * setFightReady shifts the positions it finds.
 */
#include "Battle/render/CardSprite.h"

using namespace engine;

CardSprite* CardSprite::create(const std::string& file, bool mirror)
{
    return createWithTexture(TextureCache::load(file), mirror);
}

CardSprite* CardSprite::createWithTexture(Texture* texture, bool mirror)
{
    return make<CardSprite>(texture, mirror);
}

bool CardSprite::init(Texture* texture, bool mirror)
{
    if (!AtlasNode::init(texture, kGrid, kGrid, kGrid * kGrid))
        return false;
    m_mirror = mirror;
    updateAtlasValues();
    return true;
}

// An inner corner is stored once for each adjoining tile, so `action` meets the same column and
// row up to four times. It must treat them alike, or the tiles come apart.
void CardSprite::eachCorner(auto action)
{
    for (int tile = 0; tile < kGrid * kGrid; ++tile) {
        int row = tile / kGrid, column = tile % kGrid;
        auto& [topLeft, bottomLeft, topRight, bottomRight] = quads()[size_t(tile)];
        action(topLeft, column, row + 1);
        action(bottomLeft, column, row);
        action(topRight, column + 1, row + 1);
        action(bottomRight, column + 1, row);
    }
}

void CardSprite::updateAtlasValues()
{
    setContentSize(getTexture()->getContentSize());
    eachCorner([](Vertex& corner, int column, int row) {
        corner.u = float(column) / kGrid;
        corner.v = 1 - float(row) / kGrid;
    });
    setTrapezoid(1, 1);
}

void CardSprite::setTrapezoid(float w, float h)
{
    m_trapezoidW = w;
    m_trapezoidH = h;
    Size size = getContentSize();
    // A negative width puts column 0 on the right while its texture coordinate stays 0, which
    // mirrors the picture. With w = 0.9, the second row of corners is 0.9 times as wide as the
    // bottom one, and the third 0.81 times.
    float tileWidth[kGrid + 1] = { (m_mirror ? -size.width : size.width) / kGrid }, y[kGrid + 1] = {};
    float tileHeight = size.height / kGrid;
    for (int row = 0; row < kGrid; ++row, tileHeight *= h) {
        tileWidth[row + 1] = tileWidth[row] * w;
        y[row + 1] = y[row] + tileHeight;
    }
    eachCorner([&](Vertex& corner, int column, int row) {
        corner.x = size.width / 2 + float(column - kGrid / 2) * tileWidth[row];
        corner.y = y[row];
    });
}

// The shifts add up until setTrapezoid lays the grid out anew.
void CardSprite::setFightReady(float a, float b)
{
    eachCorner([=](Vertex& corner, int column, int row) {
        if (row == 0)
            return;
        corner.x += float(column - 2) * a / (row == 1 ? 7.0f : 4.0f);
        corner.y -= float(row) * b / 4;
    });
}
