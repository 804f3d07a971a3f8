/*
 * Plays the attack as a chain of callbacks: each step starts its actions and ends by calling the
 * next one, from the jumps in play to bringCardsBack. The attackers part after landing, and arrive
 * brings the threads together again by counting. From darken on, the show takes place in an
 * overlay of its own, into which the leader is moved. returnLeader must put it back into the field
 * before bringCardsBack removes the overlay.
 */
#include "Battle/render/actions/BattleActionLianXie.h"

#include "Base/GameSize.h"
#include "Battle/render/actions/Staging.h"
#include "Battle/render/actions/subActions/BattleActionHurt.h"
#include "Battle/render/BattleCard.h"
#include "Battle/render/BattleScene.h"
#include "Battle/render/CardCCBNode.h"
#include "Battle/render/CardSprite.h"
#include "engine/draw/sprite.h"
#include "engine/node/layer.h"

using namespace engine;
using namespace Staging;

namespace {

constexpr int kGodTitleTag = 1;

constexpr Step kGroundGives[] = {
    { 0.04f, -20, { 1, 1 }, easeOut(3) },
    { 0.04f, 20, { 1, 1 }, easeIn(3) },
};

// `rate` only shapes the rise, so each jump takes 0.34 seconds and the attackers land together.
// The offsets -20 + 140 - 120 add up to 0.
Action* highJump(float rate)
{
    const Step steps[] = {
        { 0.2f, -20, { 1.06f, 0.94f }, easeOut(3) },
        { 0.1f, 140, { 0.94f, 1.06f }, easeIn(rate) },
        { 0.04f, -120, { 1, 1 }, easeIn(4) },
    };
    return leap(steps, 1);
}

Action* bob(float seconds, float rise)
{
    auto* move = MoveBy::create(seconds, { 0, rise });
    return Sequence::create(move, move->reverse());
}

}

float BattleActionLianXie::play(BattleScene& scene, const BattleScript& script)
{
    m_scene = &scene;
    // Kept as a copy, since arrive, unleash and bringCardsBack read it long after play has
    // returned.
    m_script = script;
    m_leader = scene.getCard(script.getFirstAttackIndex());
    for (int index : script.attackIndices) {
        auto* card = scene.getCard(index);
        if (!card)
            continue;
        card->setVisible(true);
        card->setOpacity(255);
        card->runAction(Sequence::create(highJump(card == m_leader ? 2 : 4), call([this, card] { land(*card); })));
    }
    // A fixed length: if the times of the steps change, it has to be adapted by hand.
    return 6;
}

void BattleActionLianXie::skip()
{
    if (m_leader)
        returnLeader();
}

void BattleActionLianXie::land(BattleCard& card)
{
    auto* glow = addEffect(
        &card, { .file = "publish/Game/lianxie_t_renwufaguang.ccbi", .z = -100, .delay = 0.1f, .scale = 1.6f });
    if (&card != m_leader) {
        auto* shrink = easeIn(2)(together(ScaleTo::create(0.4f, 0.1f), FadeOut::create(0.4f)));
        card.runAction(Sequence::create(shrink, call([this, &card] { flyToLeader(card); })));
        addEffect(&card, { .file = "publish/Game/lianxie_t_renwu.ccbi", .z = 100, .scale = 1.8f });
        return;
    }
    m_scene->getCardRootExt()->runAction(leap(kGroundGives, 1));
    Point feet { 0, -middleOf(card.getBody()).y };
    addEffect(&card, { .file = "publish/Game/lianxie_t_zhendi.ccbi", .z = -200, .position = feet, .scale = 1.2f });
    // When the glow's animation has ended, only its picture is removed. The node stays, because chargeUp scales it.
    m_leaderGlow = glow;
    if (glow)
        glow->setTargetCallBack([](Node* played) { played->removeAllChildren(); });
}

void BattleActionLianXie::flyToLeader(BattleCard& card)
{
    // The card has shrunk to 0.1 by now, so a scale of 10 shows the effect at 10 * 0.1 = 1, its
    // own size.
    addEffect(&card, { .file = "publish/Game/lianxie_t_renwuguangqiu.ccbi", .z = 200, .scale = 10 });
    if (!m_leader)
        return;
    auto* fly = easeIn(4)(together(MoveTo::create(0.3f, m_leader->getPosition()), ScaleTo::create(0.3f, 0.1f)));
    card.runAction(after(m_flyDelay, fly, call([this, &card] { arrive(card); })));
    // The cards finish shrinking at the same time, so without this delay they'd fly as one. The
    // first sets out at once, the next ones 0.1 and 0.2 seconds later.
    m_flyDelay += 0.1f;
}

void BattleActionLianXie::arrive(BattleCard& card)
{
    card.stopShow();
    card.reset();
    card.setVisible(false);
    // The leader itself doesn't arrive, hence the - 1. With four attackers, the first two arrivals
    // make the leader dip, and the third starts the dark part.
    if (++m_arrivals == m_script.attackIndices.size() - 1)
        darken();
    else
        m_leader->runAction(bob(0.02f, -10));
    if (m_leaderGlow)
        m_leaderGlow->runAction(ScaleBy::create(0.04f, 1.2f));
}

void BattleActionLianXie::darken()
{
    m_overlay = Node::create();
    // With the same origin as the field, the leader keeps its place on the screen when it changes
    // parents.
    m_overlay->setPosition(kGameMiddle);
    m_scene->addOverlay(m_overlay, 1000);
    m_leader->removeFromParent(); // this also stops its glow
    m_overlay->addChild(m_leader);

    m_darkness = ColorLayer::create(0, 0, 0, 0, kGameSize);
    m_darkness->setPosition(-kGameMiddle);
    m_overlay->addChild(m_darkness, -100);
    m_darkness->runAction(FadeIn::create(0.4f));

    // Waits until the growth that arrive starts right after this method is over, which takes the
    // same 0.04 seconds. After two arrivals, the glow ends at 1.2 * 1.2 * 0.7, about its first
    // size. These actions must start after the leader's move, which would stop them.
    if (m_leaderGlow)
        m_leaderGlow->runAction(after(0.04f, easeIn(3)(ScaleBy::create(0.4f, 0.7f))));
    m_leader->runAction(Sequence::create(bob(0.02f, -10),
        together(MoveBy::create(0.4f, { 0, -10 }), ScaleBy::create(0.4f, 1.04f, 0.96f)),
        together(MoveBy::create(0.01f, { 0, 30 }), ScaleBy::create(0.01f, 0.9f, 1.1f)), call([this] { chargeUp(); })));
}

// Until the first burst of light has ended, makes the leader's glow grow again and again, each time with another burst.
void BattleActionLianXie::chargeUp()
{
    auto* burst = addEffect(
        m_leader, { .file = "publish/Game/lianxie_t_chongding.ccbi", .z = -200, .position = { 0, 100 }, .scale = 2 });
    // Without the burst no callback would lead on to the next step, so the charging is left out.
    if (!burst)
        return strikeLightning();
    burst->setTargetCallBack([this](Node*) { strikeLightning(); });
    if (m_leaderGlow)
        m_leaderGlow->runAction(Sequence::create(easeIn(3)(ScaleBy::create(0.4f, 1.4f)), call([this] { chargeUp(); })));
}

void BattleActionLianXie::strikeLightning()
{
    addEffect(m_overlay, { .file = "publish/Game/lianxie_t_shandian.ccbi", .z = 2000 });
    m_leader->setVisible(false);
    // Taking the leader out of the overlay also stops its glow, and with it the repeated calls of
    // chargeUp. The leader stays hidden in the field until bringCardsBack.
    returnLeader();
    raiseGod();
}

void BattleActionLianXie::returnLeader()
{
    m_leader->stopShow();
    // Before darken, the leader is still in the field, so if skip comes that early, only its show
    // is stopped.
    if (m_leader->getParent() == m_scene->getCardRootExt())
        return;
    m_leader->removeFromParent();
    m_scene->getCardRootExt()->addChild(m_leader);
}

void BattleActionLianXie::raiseGod()
{
    // An empty sprite stands in for a missing picture, because the remaining steps are started by
    // this node's actions.
    auto* god = Sprite::create("publish/Card/tesmarok.png");
    if (!god)
        god = Sprite::create();
    god->setOpacity(0);
    god->setScale(1.4f);
    m_overlay->addChild(god);
    god->runAction(after(0.5f, FadeIn::create(0.01f), bob(0.3f, 6), call([this, god] { unleash(*god); })));

    // Children are placed from the picture's lower left corner, so a negative y is below it: with
    // half a height of 500, the title is at -100.
    Point middle = middleOf(god), below { middle.x, -0.2f * middle.y };
    auto* title = addEffect(god,
        { .file = "publish/Game/lianxie_title_huoshen.ccbi",
            .z = 10,
            .delay = 0.1f,
            .position = below,
            .scale = 0.6f });
    if (title)
        title->setTag(kGodTitleTag);
    addEffect(god,
        { .file = "publish/Game/lianxie_t_shenguangxiao.ccbi",
            .z = -10,
            .delay = 0.4f,
            .position = middle,
            .scale = 1.4f });
}

void BattleActionLianXie::unleash(Node& god)
{
    m_darkness->runAction(FadeOut::create(0.6f));
    god.removeChildByTag(kGodTitleTag);
    god.setPosition(0, -100);
    // From -100, the god sinks to -220, shoots up to 80, and drifts down to -20 while fading out.
    god.runAction(
        Sequence::create(easeOut(2)(MoveBy::create(0.4f, { 0, -120 })), easeIn(3)(MoveBy::create(0.2f, { 0, 300 })),
            easeIn(4)(together(MoveBy::create(0.8f, { 0, -100 }), FadeOut::create(0.8f))),
            call([this] { bringCardsBack(); })));
    // The hits come after 0.4 + 0.2 = 0.6 seconds, when the god has reached its highest point.
    BattleActionHurt::playAll(*m_scene, m_script.hurtScripts, {}, 0.6f);
}

void BattleActionLianXie::bringCardsBack()
{
    m_overlay->removeFromParent();
    for (int index : m_script.attackIndices) {
        if (auto* card = m_scene->getCard(index)) {
            // The leader is among these cards, so this also shows it again. The opacity is set
            // after reset, so that the fade starts from 0.
            card->reset();
            card->setVisible(true);
            card->setOpacity(0);
            card->runAction(FadeIn::create(0.4f));
        }
    }
}
