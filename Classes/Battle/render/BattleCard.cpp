/*
 * Assembles a combatant's card from a body, a base, two bars, an optional icon, cracks and an
 * outline. The position passed to `init` is where the base stands, and `layOut` derives the places
 * of card, body and base from it. Shows may move the card and hang effects on it; `stopShow`
 * removes the effects, and `goHome` or `reset` restores the layout. The permanent parts are in
 * `m_container` and the outline in `m_strokeNode`, which is how `stopShow` tells them from
 * effects.
 */
#include "Battle/render/BattleCard.h"

#include "Battle/render/CardSprite.h"
#include "Battle/render/effects/RenderTextureStroke.h"
#include "engine/draw/render_texture.h"
#include "engine/node/clipping.h"
#include "engine/node/layer.h"
#include "Extensions/ZQCCBNode.h"

using namespace engine;

namespace {

constexpr float kCrackedBelow = 20; // the base is shown cracked below this health, in percent

// Shows `content` only where the stencil is almost opaque, so soft edges don't count as part of
// the shape.
ClippingNode* clippedBy(Node* stencil, Node* content)
{
    auto* clip = ClippingNode::create(stencil);
    clip->setAlphaThreshold(0.99f);
    clip->addChild(content);
    return clip;
}

// A blue ring around the shape of a picture. Its anchor is the middle, as for a sprite.
Node* outlineOf(Texture* picture, int width)
{
    // Without a picture or a stroke, the result is an empty node, so callers can position and add
    // it without a check.
    auto* wider = picture ? RenderTextureStroke::createStroke(Sprite::create(picture), width, {}, 255) : nullptr;
    if (!wider)
        return Node::create();
    // The picture is drawn around the node's lower-left corner. With the anchor there, the picture's middle is at the
    // node's position.
    wider->setAnchorPoint({});
    wider->setPosition(0, 0);
    Size size = wider->getTexture()->getContentSize();
    auto* blue = ColorLayer::create(kOutlineBlue.r, kOutlineBlue.g, kOutlineBlue.b, 200, size);
    // Centres the colour on the node's position: for a size of 120 by 80, its lower-left corner is
    // at (-60, -40).
    blue->setPosition(-size.width / 2, -size.height / 2);
    // The inner clip cuts the blue to the widened shape. The outer one, once inverted, removes the
    // area of the picture itself, so that only the rim is left.
    auto* ring = clippedBy(Sprite::create(picture), clippedBy(wider, blue));
    ring->setInverted(true);
    return ring;
}

}

bool BattleCard::init(const BATTLE_CARD_INIT& init)
{
    // A file name takes precedence over a texture that is passed directly.
    auto* body = init.bodyFile.empty() ? init.body : TextureCache::load(init.bodyFile);
    auto* base = init.baseFile.empty() ? init.base : TextureCache::load(init.baseFile);
    m_body = body ? CardSprite::createWithTexture(body, init.mirror) : nullptr;
    m_base = base ? Sprite::create(base) : nullptr;
    if (!m_body || !m_base) {
        log("battle card init error: %s", m_body ? "bottom" : "body");
        return false;
    }
    // These values are kept because shows change the node's own, and `layOut` and `reset` need
    // them to undo that.
    m_home = init.position;
    m_homeDepth = init.depth;
    m_bodyScale = init.bodyScale;
    m_scaleValue = init.cardScale;
    m_visibleAtHome = init.visible;
    setVisible(init.visible);
    // Must come before the parts below are added, since they are placed relative to the base.
    layOut(m_scaleValue);

    m_container = Node::create();
    addChild(m_container);
    m_container->addChild(m_body);
    // From back to front: base at -10, cracks at -5, body and icon at 0, bars at 10.
    m_container->addChild(m_base, -10);
    auto addAtBase = [this](auto* part, float y, int z) {
        part->setPosition(m_base->getPosition() + Point { 0, y });
        m_container->addChild(part, z);
        return part;
    };
    if (!init.crackFile.empty())
        addCrack(init.crackFile);
    m_hpBar = addAtBase(BattleProgressBar::create(init.hpBar), -40, 10);
    m_ptBar = addAtBase(BattleProgressBar::create(init.rescueBar), -50, 10);
    m_ptBar->setVisible(false);
    if (init.icon)
        m_icon = addAtBase(Sprite::create(init.icon), -15, 0);
    // Creates the outline's node hidden. Whether it will ever have a picture is decided here by
    // `init.stroke`.
    setStroke(false, init.stroke);
    return true;
}

void BattleCard::addCrack(const std::string& file)
{
    m_lieNode = ZQCCBNode::create(file);
    m_lieSprite = m_lieNode ? m_lieNode->member<Sprite>("lie02") : nullptr;
    // The node is still used without this sprite; `getBottom` then keeps to the normal base.
    if (!m_lieSprite)
        log("battle card init bottom lie error...");
    if (!m_lieNode)
        return;
    m_lieNode->setVisible(false);
    m_lieNode->setPosition(m_base->getPosition());
    m_container->addChild(m_lieNode, -5);
}

// The card's origin is the middle of its body.
void BattleCard::layOut(float cardScale)
{
    // With a body 200 high, a body scale of 0.5 and a card scale of 2, this is 50. The card is put
    // 100 above its home, and the base 50 below the card's origin, which is 100 after scaling. So
    // the base's middle is exactly at home, whatever the scales are.
    float halfHeight = m_body->getContentSize().height * m_bodyScale / 2;
    setDepth(m_homeDepth);
    setScale(cardScale);
    setPosition(m_home + Point { 0, halfHeight * cardScale });
    m_body->setPosition(0, 0);
    m_body->setScale(m_bodyScale);
    m_base->setPosition(0, -halfHeight);
}

void BattleCard::goHome()
{
    layOut(m_scaleValue);
}

void BattleCard::reset()
{
    // Uses scale 1, unlike `goHome`, which returns to the card's own scale.
    layOut(1);
    setVisible(m_visibleAtHome);
    setGray(false);
}

void BattleCard::stopShow()
{
    cleanup();
    // Iterates over a copy, because removing a child changes the list.
    for (auto& child : std::vector(getChildren()))
        if (child != m_container && child != m_strokeNode)
            child->removeFromParent();
    // Effects can also be attached to a base. Both bases are cleared, since health may have
    // crossed the limit after an effect was added to one of them.
    for (auto* base : { m_base, m_lieSprite })
        if (base)
            base->removeAllChildren();
}

Sprite* BattleCard::getBottom() const
{
    float health = m_hpBar->getPercent();
    // At 19 percent the cracked base is returned, at 20 the whole one. At 0 it is the whole one
    // again.
    return m_lieSprite && health > 0 && health < kCrackedBelow ? m_lieSprite : m_base;
}

void BattleCard::showBottomLie(bool show)
{
    if (!m_lieNode)
        return;
    m_lieNode->setVisible(show);
    if (show)
        m_lieNode->runAnimationByName("Default Timeline");
}

void BattleCard::setGray(bool gray)
{
    RenderTextureStroke::setGray(m_body, gray, true);
    RenderTextureStroke::setGray(m_base, gray, false);
    m_hpBar->setGray(gray);
    m_ptBar->setGray(gray);
}

void BattleCard::setOpacity(int opacity)
{
    Node::setOpacity(opacity);
    // The icon and the cracked base are optional and may be null.
    for (Node* part : std::initializer_list<Node*> { m_body, m_base, m_icon, m_lieSprite })
        if (part)
            part->setOpacity(opacity);
    // The health bar doesn't fade: it is fully shown at any opacity above 0 and hidden at 0.
    m_hpBar->setVisible(opacity > 0);
}

void BattleCard::setStroke(bool visible, bool build)
{
    // `build` counts only when the node is created, which is in `init` or at the first call after
    // `removeStroke`. Later calls only show or hide the outline.
    if (!m_strokeNode) {
        m_strokeNode = Node::create();
        addChild(m_strokeNode);
        m_strokeUndrawn = build;
    }
    m_strokeNode->setVisible(visible);
    // The outline is drawn when it is first shown, and the flag is cleared so that it isn't drawn
    // again.
    if (visible && std::exchange(m_strokeUndrawn, false))
        drawStroke();
}

void BattleCard::drawStroke()
{
    // Follows the base that is current at this moment, whole or cracked.
    auto* base = outlineOf(getBottom()->getTexture(), 2);
    base->setPosition(m_base->getPosition());
    m_strokeNode->addChild(base);
    auto* body = outlineOf(m_body->getTexture(), 10);
    // The outline is made from the plain texture, so a mirrored body needs a negative horizontal
    // scale to match.
    body->setScale(m_body->isMirrored() ? -m_bodyScale : m_bodyScale, m_bodyScale);
    m_strokeNode->addChild(body);
}

void BattleCard::removeStroke()
{
    // Clearing the pointer lets a later `setStroke` create a new outline.
    if (auto* stroke = std::exchange(m_strokeNode, nullptr))
        stroke->removeFromParent();
}
