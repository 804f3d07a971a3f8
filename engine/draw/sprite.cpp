/*
 * Shows a picture, or a part of one, as a single textured quad. The setters for the rectangle,
 * frame, texture and flips store their values and then call layOut, which rebuilds the quad from
 * all of them, so a change to these fields shows only after layOut has run. Colour and opacity are
 * applied later, when the quad is fetched for drawing. A batch draws nothing itself: it changes
 * the blend function in the shared draw state while its children are visited.
 */
#include "engine/draw/sprite.h"

#include "engine/draw/draw_state.h"

#include <utility>

namespace engine {

namespace {
Sprite* made(Sprite* sprite, bool good)
{
    return good ? sprite : nullptr;
}
}

Sprite* Sprite::create(const std::string& file)
{
    auto* sprite = create();
    return made(sprite, sprite->initWithFile(file));
}

Sprite* Sprite::create(Texture* texture)
{
    auto* sprite = create();
    return made(sprite, sprite->initWithTexture(texture));
}

Sprite* Sprite::create(Texture* texture, const Rect& rect)
{
    auto* sprite = create();
    return made(sprite, sprite->initWithTexture(texture, rect));
}

Sprite* Sprite::createWithFrame(SpriteFrame* frame)
{
    auto* sprite = create();
    return made(sprite, sprite->initWithFrame(frame));
}

Sprite* Sprite::createWithFrameName(const std::string& name)
{
    return createWithFrame(FrameCache::frame(name));
}

Sprite::Sprite()
{
    Node::setAnchorPoint({ 0.5f, 0.5f });
    setBlendFunc({ GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA });
}

bool Sprite::init()
{
    return true;
}

bool Sprite::initWithFile(const std::string& file)
{
    return initWithTexture(TextureCache::load(file));
}

bool Sprite::initWithTexture(Texture* texture)
{
    return texture && initWithTexture(texture, { {}, texture->getContentSize() });
}

bool Sprite::initWithTexture(Texture* texture, const Rect& rect)
{
    if (!texture)
        return false;
    m_texture = texture;
    setTextureRect(rect);
    return true;
}

bool Sprite::initWithFrame(SpriteFrame* frame)
{
    // The first call goes through the virtual initWithTexture, so a subclass's override runs for
    // frames too. setFrame then adds what that call doesn't know: the rotation, the offset and the
    // untrimmed size.
    if (!frame || !initWithTexture(frame->getTexture(), frame->getRect()))
        return false;
    setFrame(frame);
    return true;
}

bool Sprite::initWithFrameName(const std::string& name)
{
    return initWithFrame(FrameCache::frame(name));
}

void Sprite::setTexture(Texture* texture)
{
    if (!texture)
        return;
    m_texture = texture;
    layOut();
}

void Sprite::setTextureRect(const Rect& rect)
{
    setTextureRect(rect, false, rect.size);
}

void Sprite::setTextureRect(const Rect& rect, bool rotated, Size untrimmedSize)
{
    m_rect = rect;
    m_rotated = rotated;
    m_offset = {};
    m_untrimmedSize = untrimmedSize;
    setContentSize(untrimmedSize);
    layOut();
}

void Sprite::setFrame(SpriteFrame* frame)
{
    if (!frame)
        return;
    m_texture = frame->getTexture();
    setTextureRect(frame->getRect(), frame->isRotated(), frame->getOriginalSize());
    // setTextureRect has just reset the offset to zero, so the frame's offset must be stored after
    // it, and the quad laid out again.
    m_offset = frame->getOffset();
    layOut();
}

SpriteFrame* Sprite::getFrame() const
{
    return SpriteFrame::create(m_texture, m_rect, m_rotated, m_offset, m_untrimmedSize);
}

void Sprite::setFlipX(bool flip)
{
    m_flipX = flip;
    layOut();
}

void Sprite::setFlipY(bool flip)
{
    m_flipY = flip;
    layOut();
}

void Sprite::layOut()
{
    // The trimmed picture is centred on the full one, then moved by its offset.
    Point offset { m_flipX ? -m_offset.x : m_offset.x, m_flipY ? -m_offset.y : m_offset.y };
    // A picture of 100 x 80 trimmed to 60 x 40 has its corner at (20, 20). An offset of (5, -3)
    // moves it to (25, 17), or to (15, 17) if flipped in x, since the trimmed margins are mirrored
    // too.
    Point corner { (m_untrimmedSize.width - m_rect.size.width) / 2, (m_untrimmedSize.height - m_rect.size.height) / 2 };
    m_quad = makeQuad({ corner + offset, m_rect.size });
    if (m_texture)
        showPart(m_quad, m_texture, m_rect, m_rotated);
    // Flipping exchanges the texture coordinates of opposite corners and leaves their positions
    // alone. With both flips, each corner ends up with the coordinates of the one diagonally
    // opposite.
    auto swapParts = [&](int a, int b) {
        std::swap(m_quad[a].u, m_quad[b].u);
        std::swap(m_quad[a].v, m_quad[b].v);
    };
    if (m_flipX) {
        swapParts(0, 2);
        swapParts(1, 3);
    }
    if (m_flipY) {
        swapParts(0, 1);
        swapParts(2, 3);
    }
}

const Quad& Sprite::getQuad()
{
    // layOut builds a new quad without tinting it, so the current colour is applied on every
    // request.
    tint(m_quad, getDisplayedColor(), getDisplayedOpacity());
    return m_quad;
}

void Sprite::draw()
{
    if (m_texture)
        gl::drawQuads(&getQuad(), 1, m_texture, getProgram(), getBlendFunc());
}

SpriteBatch* SpriteBatch::create(const std::string& file)
{
    return create(TextureCache::load(file));
}

SpriteBatch* SpriteBatch::create(Texture* texture)
{
    return make<SpriteBatch>(texture);
}

bool SpriteBatch::init(Texture* texture)
{
    m_texture = texture;
    setAnchorPoint({ 0.5f, 0.5f });
    setBlendFunc({ GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA });
    return texture;
}

void SpriteBatch::setTexture(Texture* texture)
{
    if (!texture)
        return;
    m_texture = texture;
    // Only direct children that are sprites get the new texture.
    for (auto& child : getChildren())
        if (auto* sprite = as<Sprite>(child))
            sprite->setTexture(texture);
}

void SpriteBatch::visit()
{
    // The state from before is put back after the visit, so that nodes visited later don't get
    // this batch's blend function.
    auto before = gl::drawState(), state = before;
    state.blend = getBlendFunc();
    gl::setDrawState(state);
    Node::visit();
    gl::setDrawState(before);
}

}
