/*
 * Brings a card onto the field, either with a light that falls before it or out of hiding. For the
 * first way, dropLight() hides the card by its opacity and lets the light fall, and the end of
 * that fall calls springUp(), which shows the card and throws its body into the air. For the
 * second, leaveHiding() fades the body and the base in. Both play() methods return a fixed time
 * after the script's delay, which must cover the steps started here.
 */
#include "Battle/render/actions/subActions/Entrances.h"

#include "Battle/render/actions/Staging.h"
#include "Battle/render/BattleCard.h"
#include "Battle/render/BattleScene.h"
#include "Battle/render/CardAction.h"
#include "Battle/render/CardSprite.h"
#include "Battle/render/effects/EffectActions.h"
#include "engine/base/random.h"
#include "engine/draw/sprite.h"

using namespace engine;
using namespace Staging;

namespace {

// The rises cancel out (-20 + 20) and the last shape is { 1, 1 }, so the card ends in its old
// place and size.
constexpr Step kBounce[] = {
    { 0.06f, -20, { 1.1f, 0.9f }, easeIn(3) },
    { 0.06f, 20, { 1, 1 }, easeIn(3) },
};

void springUp(BattleCard* card, Node* light)
{
    auto* base = card->getBottom();
    addEffect(base, { .file = "publish/Game/go/texiao_dilie.ccbi", .z = -10, .position = middleOf(base) });
    card->setOpacity(255);
    playSound("shangzhendizuo");

    auto* body = card->getBody();
    // Both values must be read before the body is lowered and shrunk. At a scale of 0.01, `sunk`
    // would be almost 0.
    Point standing = body->getPosition();
    float sunk = middleOf(body).y * body->getScale();
    body->setPositionY(standing.y - sunk);
    body->setScale(0.01f);

    auto* dust = call([card] {
        addEffect(card, { .file = "publish/Game/go/texiao_jiaoxiayanwu.ccbi", .z = 50, .position = { 0, -100 } });
    });
    auto* lean = CardAction::create(0.2f, 1.06f);
    // With a sunk of 150, the body rises 250 from its lowered place and is then 100 above its
    // standing place, which is just the height of the fall that follows.
    auto* rise = together(FreeFallAction::create(0.2f, -(100 + sunk), body->getPosition()),
        easeIn(2)(ScaleTo::create(0.2f, 1)), easeIn(2)(lean));
    auto* fall = together(FreeFallAction::create(0.2f, 100, standing), easeOut(2)(lean->reverse()));
    auto* land = call([card, light = Ref(light)] {
        light->removeFromParent();
        card->runAction(leap(kBounce, card->getScaleValue()));
        playSound("shangzhenjump");
    });
    body->runAction(after(0.28f, dust, after(0.04f, rise, fall, land)));
}

void dropLight(BattleCard* card)
{
    card->setVisible(true);
    // The card is visible because the light hangs from its base, and transparent so that it isn't
    // seen before springUp().
    card->setOpacity(0);
    auto* base = card->getBottom();
    float height = 600 + float(Random::next() % 100);
    auto* light = Node::create();
    light->setPosition(middleOf(base) + Point { 0, height });
    base->addChild(light, 100);
    addEffect(light, { .file = "publish/Game/go/texiao_ruchang01.ccbi" });
    light->runAction(Sequence::create(
        FreeFallAction::create(0.3f, height, middleOf(base)), call([card, light] { springUp(card, light); })));
}

void leaveHiding(BattleCard* card)
{
    card->setStroke(true, true);
    auto* body = card->getBody();
    body->setColor(kOutlineBlue);
    // Over an opaque background this adds the body's colour to what lies behind, so the body
    // glows. The usual blending must come back at the end, or the glow would stay.
    body->setBlendFunc({ GL_ONE, GL_DST_ALPHA });
    body->runAction(Sequence::create(together(FadeIn::create(0.4f), TintTo::create(0.4f, 255, 255, 255)), call([=] {
        body->setBlendFunc({ GL_ONE, GL_ONE_MINUS_SRC_ALPHA });
        card->setOpacity(255);
        card->setStroke(false, true);
    })));
    card->getBottom()->runAction(FadeIn::create(0.4f));
    playSound("touxishangz");
}

}

float BattleActionBottom::play(BattleScene& scene, const BattleScript& script)
{
    auto* card = findCard(scene, script.getFirstAttackIndex());
    if (!card)
        return 0;
    card->runAction(after(script.delay, call([card] { dropLight(card); })));
    // The steps take 1.14 s: 0.3 for the light, 0.72 until the body lands and 0.12 for the bounce.
    return script.delay + 1.3f;
}

float BattleActionBottomTouXi::play(BattleScene& scene, const BattleScript& script)
{
    auto* card = findCard(scene, script.getFirstAttackIndex());
    if (!card)
        return 0;
    card->setStroke(false, true);
    card->setVisible(true);
    card->runAction(after(script.delay + 0.4f, call([card] { leaveHiding(card); })));
    return script.delay + 1;
}
