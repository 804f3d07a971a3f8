#pragma once

#include "engine/draw/atlas_node.h"

// A card's body: its picture cut into 10 x 10 tiles, so that it can lean towards the viewer or away.
class CardSprite : public engine::AtlasNode {
public:
    static constexpr int kGrid = 10;

    static CardSprite* create(const std::string& file, bool mirror); // null without the picture
    static CardSprite* createWithTexture(engine::Texture* texture, bool mirror);
    using AtlasNode::init;
    bool init(engine::Texture* texture, bool mirror);

    void updateAtlasValues() override; // makes the card an upright rectangle again
    // Each row is `w` times as wide at its top as at its bottom, and `h` times as tall as the row below.
    void setTrapezoid(float w, float h);
    float getTrapezoidW() const { return m_trapezoidW; }
    float getTrapezoidH() const { return m_trapezoidH; }
    // Makes the card crouch a bit more with each call. `a` says how much wider it becomes, and `b` how much lower.
    void setFightReady(float a, float b);

    void setMirror(bool mirror) { m_mirror = mirror; } // takes effect when the shape changes next
    bool isMirrored() const { return m_mirror; }

private:
    // Calls action(vertex, column, row) for each vertex of the grid. Column 0 and row 0 are at the lower left.
    void eachCorner(auto action);

    float m_trapezoidW = 1;
    float m_trapezoidH = 1;
    bool m_mirror = false;
};
