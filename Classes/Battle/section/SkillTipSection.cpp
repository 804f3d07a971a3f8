/*
 * Shows the name of a skill, in one of two ways. Prepare puts a title on the actor's card, while
 * showActorReady builds a large one over the scene and removes it by delayed calls. In both cases
 * Update just asks whether the actor in the slot is finished, so the actor's busy time sets the
 * length of the section.
 */
#include "Battle/section/SkillTipSection.h"

#include "Base/GameSize.h"
#include "Battle/BattleActor.h"
#include "Battle/BattleMovie.h"
#include "Battle/OneShot.h"
#include "Battle/render/BattleScene.h"
#include "engine/action/actions.h"
#include "engine/draw/sprite.h"
#include "engine/node/clipping.h"
#include "engine/node/layer.h"
#include "engine/text/bitmap_label.h"
#include "Extensions/ZQCCBNode.h"
#include "Model/skill.pb.h"
#include "ModelManager/skills/SkillManager.h"

using namespace engine;

namespace {
constexpr float kFigureSlides = 0.2f, kTitleStays = 1; // in seconds
}

SkillTipSection::SkillTipSection(int skillId, int slot)
    : m_skillId(skillId)
    , m_slot(slot)
{
}

SkillTipSection::~SkillTipSection()
{
    // The title belongs to the scene and would stay on the screen if the section went away before
    // endCallBack. The reference is weak, so it's null if the title is already gone.
    if (m_title)
        m_title->removeFromParent();
}

void SkillTipSection::Prepare()
{
    auto* actor = BattleMovie::Instance()->GetBattleActor(m_slot);
    const auto* skill = SkillManager::Instance()->getSkillInfoById(m_skillId);
    // Without an actor the section is over at once. If only the skill is missing, no title
    // appears, and Update ends the section as soon as the actor is finished.
    m_finished = !actor;
    if (!actor || !skill)
        return;
    actor->playSkillTitle(skill->name(), skill->nameicon());
    BattleMovie::Instance()->PlaySound("teshujineng");
}

bool SkillTipSection::Update()
{
    const auto* actor = BattleMovie::Instance()->GetBattleActor(m_slot);
    return m_finished = !actor || actor->IsFinished();
}

void SkillTipSection::DoEnd()
{
    // showActorReady hides the card, and endCallBack removes only the title, so the card must come
    // back here.
    if (auto* actor = BattleMovie::Instance()->GetBattleActor(m_slot))
        actor->showCard(true);
}

void SkillTipSection::HandleForPVP()
{
    m_slot = mirroredSlot(m_slot);
}

void SkillTipSection::showActorReady()
{
    auto* actor = BattleMovie::Instance()->GetBattleActor(m_slot);
    // While a title is up, a second call does nothing. The scene is checked here because showTitle
    // uses it without a check.
    if (!actor || m_title || !BattleMovie::Instance()->getScene())
        return;
    actor->showCard(false);
    actor->busyFor(kFigureSlides + kTitleStays);
    showTitle(*actor);
    // The name appears when the figure has arrived, after 0.2 seconds. The title goes after 0.2 +
    // 1 = 1.2 seconds, just when the actor's busy time ends.
    m_delayedCalls.after(kFigureSlides, [this] { titleCallBack(); });
    m_delayedCalls.after(kFigureSlides + kTitleStays, [this] { endCallBack(); });
}

void SkillTipSection::showTitle(const BattleActor& actor)
{
    auto* band = ClippingNode::create();
    // The mask limits where the band's children can be seen, so the figure appears only inside the
    // band.
    band->setStencil(ZQCCBNode::create("publish/Game/UI/skillMask_1.ccbi"));
    for (const char* file : { "publish/Game/UI/skillMask.ccbi", "publish/Game/titleParticles.ccbi" })
        if (auto* part = ZQCCBNode::create(file))
            band->addChild(part);
    if (auto* picture = actor.getBody()->getTexture()) {
        auto* figure = Sprite::create(picture);
        // Positions are relative to the band, which sits in the middle of the screen. The figure
        // starts a full screen width to the left and stops 200 left of the middle.
        figure->setPosition(-kGameSize.width, 0);
        figure->runAction(EaseOut::create(MoveTo::create(kFigureSlides, { -200, 0 }), 3));
        band->addChild(figure);
    }
    band->setPosition(kGameMiddle);
    m_title = ColorLayer::create(0, 0, 0, 180, kGameSize);
    m_title->addChild(band);
    BattleMovie::Instance()->getScene()->addOverlay(m_title);
}

void SkillTipSection::titleCallBack()
{
    const auto* skill = SkillManager::Instance()->getSkillInfoById(m_skillId);
    // The title may have gone with its scene during the delay.
    if (!m_title || !skill)
        return;
    const Point besideFigure = kGameMiddle + Point { 100, 0 };
    // The effect and the name become children of the title, so endCallBack removes them along with
    // it.
    playOnce({ "publish/Game/heji_t_02.ccbi", m_title, besideFigure });
    if (auto* name = BitmapLabel::create(skill->name(), skill->nameicon())) {
        name->setPosition(besideFigure);
        m_title->addChild(name);
    }
    BattleMovie::Instance()->shock(0.2f);
}

void SkillTipSection::endCallBack()
{
    // m_title is cleared first, so that showActorReady can show a title again.
    if (Node* title = std::exchange(m_title, nullptr))
        title->removeFromParent();
}
