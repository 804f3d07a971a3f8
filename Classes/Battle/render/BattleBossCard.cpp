/*
 * Builds a picture with a mirrored dark copy below it as the shadow, and lets both swell and
 * shrink together. The breathing runs on a holder node around the picture, so it doesn't touch the
 * picture's own scale.
 */
#include "Battle/render/BattleBossCard.h"

#include "engine/action/actions.h"
#include "engine/draw/sprite.h"

using namespace engine;

bool BattleBossCard::init(const BATTLE_BOSS_CARD& init)
{
    auto* picture = Sprite::create(init.file);
    if (!picture)
        return false;
    picture->setPosition(init.position);
    picture->setScale(init.scale);

    auto* shadow = Sprite::create(picture->getTexture());
    shadow->setColor({ 0, 0, 0 });
    shadow->setOpacity(100);
    // Half a turn plus a horizontal flip gives a picture mirrored top to bottom.
    shadow->setRotation(180);
    shadow->setFlipX(true);
    // The shadow's top edge meets the picture's bottom edge: for a picture of 100 by 200, its
    // middle is at (50, -100).
    shadow->setPosition(picture->getContentSize().width / 2, -picture->getContentSize().height / 2);
    picture->addChild(shadow);

    m_picture = picture;
    m_shadow = shadow;
    m_holder = Node::create();
    m_holder->addChild(picture);
    addChild(m_holder);
    setBreath(true);
    return true;
}

void BattleBossCard::setBreath(bool breathe)
{
    // Without this, a second call would add another breath on top of the running one.
    m_holder->stopAllActions();
    if (!breathe)
        return;
    auto* in = ScaleBy::create(1, 1.04f);
    m_holder->runAction(RepeatForever::create(Sequence::create(in, in->reverse())));
}

void BattleBossCard::showCard(bool show, float duration)
{
    for (auto* part : { m_picture, m_shadow })
        part->runAction(FadeTo::create(duration, show ? 255 : 0));
}
