#pragma once

#include "engine/draw/frame.h"
#include "engine/draw/gl.h"
#include "engine/draw/texture.h"
#include "engine/node/node.h"

namespace engine {

// A node that shows a picture. `create` returns null if the picture is missing. A sprite that's later told to show a
// missing picture keeps its old one.
class Sprite : public Node {
public:
    static Sprite* create() { return make<Sprite>(); }
    static Sprite* create(const std::string& file);
    static Sprite* create(Texture* texture);
    static Sprite* create(Texture* texture, const Rect& rect);
    static Sprite* createWithFrame(SpriteFrame* frame);
    static Sprite* createWithFrameName(const std::string& name);
    Sprite();

    bool init() override;
    bool initWithFile(const std::string& file);
    virtual bool initWithTexture(Texture* texture);
    virtual bool initWithTexture(Texture* texture, const Rect& rect);
    bool initWithFrame(SpriteFrame* frame);
    bool initWithFrameName(const std::string& name);

    void setTexture(Texture* texture); // keeps the old rectangle
    Texture* getTexture() const { return m_texture; }
    void setTextureRect(const Rect& rect); // pixels, origin top left; also sets the content size
    void setTextureRect(const Rect& rect, bool rotated, Size untrimmedSize);
    const Rect& getTextureRect() const { return m_rect; }
    void setFrame(SpriteFrame* frame); // sets both texture and rectangle
    SpriteFrame* getFrame() const; // a new frame for the part of the texture that is shown
    void setFlipX(bool flip);
    void setFlipY(bool flip);
    bool isFlipX() const { return m_flipX; }
    bool isFlipY() const { return m_flipY; }

    void draw() override;
    const Quad& getQuad(); // in the node's space, with colour and opacity

private:
    void layOut();

    Ref<Texture> m_texture;
    Rect m_rect;
    Point m_offset; // from the centre of the full picture to the centre of the trimmed one
    Size m_untrimmedSize;
    Quad m_quad;
    bool m_rotated = false;
    bool m_flipX = false, m_flipY = false;
};

// Draws its child sprites with the batch's blend function. All of them must have the batch's texture.
class SpriteBatch : public Node {
public:
    static SpriteBatch* create(const std::string& file);
    static SpriteBatch* create(Texture* texture);
    bool init(Texture* texture);
    void setTexture(Texture* texture); // also sets it for the children
    Texture* getTexture() const { return m_texture; }
    void visit() override;

private:
    Ref<Texture> m_texture;
};

}
