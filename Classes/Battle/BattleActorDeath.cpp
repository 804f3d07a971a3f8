// How an actor dies and revives.
#include "Battle/BattleActor.h"

#include "Battle/BattleMovie.h"
#include "Battle/render/battle_ui/BattleUIManager.h"
#include "Battle/render/BattleProgressBar.h"
#include "Battle/section/AttackSection.h"
#include "Battle/Steps.h"
#include "engine/draw/sprite.h"
#include "Extensions/ZQCCBNode.h"

using namespace engine;

namespace {
// The animations of dying and reviving are timed in beats. 60 beats are 1.4 seconds.
constexpr float kBeat = 1.4f / 60;

// The tint to grey is undone by fadeBack, which ends at full white. Both fades last 16 + 4 = 20
// beats, about 0.47 seconds.
Action* fadeAway()
{
    return Sequence::create(TintTo::create(16 * kBeat, 100, 100, 100), FadeOut::create(4 * kBeat));
}

Action* fadeBack()
{
    return Sequence::create(TintTo::create(16 * kBeat, 255, 255, 255), FadeIn::create(4 * kBeat));
}

Action* shiver() // lasts ten beats
{
    return tremble(5, kBeat, 4);
}

Action* collapse() // lasts eleven beats
{
    return Sequence::create(shiver(), MoveBy::create(kBeat, { 0, -10 }));
}
}

void BattleActor::Die()
{
    m_life = Life::kDying;
    m_state = kBusy;
    // Both flags are cleared as they are read. A pet animation played here is therefore not
    // repeated by DoDieEnd or runAnimBackToLife.
    if (std::exchange(m_expose, false)) {
        if (std::exchange(m_playPet, false))
            BattleMovie::Instance()->setPetAnim(m_pos, true);
        AttackSection::CreateExposeParticle(*this);
    }
    AttackSection::CreateDieParticle(*this);
    m_body->runAction(fadeAway());
    m_bodyNode->runAction(collapse());
    breakBase();
    showSignsOfLife(false);
    playDieVoice(0);
    after(11 * kBeat, &BattleActor::throwDrops);
    after(41 * kBeat, &BattleActor::DoDieEnd);
}

// Without a lie node nothing happens here, so the icon and the bottom node also keep their look.
void BattleActor::breakBase()
{
    if (!m_lieNode)
        return;
    m_lieNode->setVisible(false);
    m_lieShown = false;
    // The broken picture is shown by a temporary sprite, which fades and then removes itself.
    if (auto* broken = m_lieNode->optionalMember<Sprite>("lie02"); broken && broken->getTexture()) {
        auto* remains = Sprite::create(broken->getTexture());
        remains->setScale(broken->getScale());
        remains->runAction(Sequence::create(fadeAway(), RemoveSelf::create()));
        m_bottomNode->addChild(remains, -10);
    }
    m_icon->setVisible(true);
    m_icon->setOpacity(255);
    m_icon->runAction(fadeAway());
    m_bottomNode->runAction(collapse());
}

void BattleActor::showSignsOfLife(bool show)
{
    if (m_hpBar) {
        m_hpBar->setVisible(show);
        // The points bar has no null check of its own, so it must exist whenever the health bar
        // does.
        m_ptBar->setVisible(show && m_showsRescue);
    }
    if (m_rescueFlash && !show)
        m_rescueFlash->setVisible(false);
    m_bottom->setVisible(show);
    m_buffIconNode->setVisible(show);
    for (const auto& effect : m_buffParticles)
        effect->setVisible(show);
}

void BattleActor::throwDrops()
{
    if (IsEnemy())
        BattleUIManager::Instance()->DieDropItems(m_position);
}

void BattleActor::DoDieEnd()
{
    // A pending revival takes precedence: the actor returns to life and never becomes kGone or
    // kDead here.
    if (std::exchange(m_backToLife, false)) {
        m_willDie = false;
        if (!m_playPet)
            return runAnimBackToLife();
        BattleMovie::Instance()->setPetAnim(m_pos, true);
        return after(2, &BattleActor::runAnimBackToLife);
    }
    BattleUIManager::Instance()->SetHeadAttack(m_pos, false);
    BattleUIManager::Instance()->SetHeadDie(m_pos);
    showCard(false);
    m_life = Life::kGone;
    m_state = kDead;
}

void BattleActor::runAnimBackToLife()
{
    if (std::exchange(m_playPet, false))
        BattleMovie::Instance()->setPetAnim(m_pos, true);
    m_life = Life::kAlive;
    AttackSection::CreateBackToLifeParticle(*this);
    // The collapse left these nodes 10 units lower. They must return to their origin before they
    // shiver, or each revival would leave the actor lower.
    for (const auto& sunken : { m_bodyNode, m_bottomNode }) {
        sunken->setPosition({});
        sunken->runAction(shiver());
    }
    m_body->runAction(fadeBack());
    m_icon->setOpacity(255);
    m_icon->runAction(fadeBack());
    showSignsOfLife(true);
    SetMaxHp(float(m_reviveHp), true);
    SetRescue(float(m_reviveRescue), 0);
    // The actor stays busy for 40 beats (0.93 seconds), which covers the 20-beat fade and the
    // ten-beat shiver.
    busyFor(40 * kBeat);
}
