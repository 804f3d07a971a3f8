/*
 * Plays a group attack as a chain in which each step starts the next: the callers' leap, an effect
 * on the ground, the god's animation, then the return of light. Leap and fade are timed by delayed
 * calls, the two effects report their own end through playOn. The hits aren't part of this chain.
 * Prepare schedules them at once with a delay from kGods, so these times must match the length of
 * the steps. clearStage breaks the chain at any point, and m_finished is set only at its end.
 */
#include "Battle/section/SuperAttackSection.h"

#include "Base/GameSize.h"
#include "Battle/BattleMovie.h"
#include "Battle/OneShot.h"
#include "Battle/ParticleManager.h"
#include "Battle/render/BattleScene.h"
#include "engine/action/actions.h"
#include "engine/node/layer.h"
#include "Extensions/ZQCCBNode.h"
#include "Model/skill.pb.h"
#include "ModelManager/skills/SkillManager.h"
#include "network/protocol/BattleRecordMessages.h"
#include "ParticleSystem/ZQParticleNode.h"

#include <algorithm>

using namespace engine;

namespace {
// The sum of the three poses in squatLeapAndSlam: 0.2 + 0.2 + 0.04. Change both together, or the
// effect on the ground starts before or after the landing.
constexpr float kLeapSeconds = 0.44f;
// The leap takes 0.44 of this, which leaves 0.3 seconds for the effect on the ground.
constexpr float kUntilGod = 0.74f; // seconds that the leap and the effect on the ground take before the god appears

// Times are in seconds after the god's appearance.
struct God {
    int skill = 0;
    // The constructor adds kUntilGod: skill 991 hits 1.84 + 0.74 = 2.58 seconds after Prepare.
    float hit = 2.3f;
    const char* leapSound = "";
    const char* strikeSound = "";
    float strikes[2] {};
};
constexpr God kGods[] = {
    { 991, 1.84f, "fengshenfd", "fengshenfz", { 1.2f, 1.8f } },
    { 992, 1.66f, "lxleishenxs", "lxleishengj", { 1.4f, 2.0f } },
    { 993, 1.66f, "xueyaofd", "xueyaofz", { 1.2f, 1.8f } },
    { 994, 1.66f, "huoshenfd", "huoshenfz", { 1.2f, 1.8f } },
    { 995, 2.1f, "shanshenfd", "shanshenfz", { 1.4f, 2.0f } },
    { 996, 2.5f, "wushenfd", "wushenfz", { 1.6f, 2.0f } },
    { 997, 2.1f, "jiushenfd", "jiushenfz", { 1.4f, 2.0f } },
};

// A skill that isn't in the table gets the default values, so its hits come after 2.3 + 0.74 =
// 3.04 seconds.
God godOf(int skill)
{
    const auto* found = std::ranges::find(kGods, skill, &God::skill);
    return found == std::end(kGods) ? God {} : *found;
}

// The moves add up to zero (-20 + 160 - 140) and the last scale is 1, so a node ends where and as
// it began. Each node needs an action of its own, hence a new one for each call.
Action* squatLeapAndSlam()
{
    // `up` is relative to the current position, while `width` and `height` are absolute scales.
    auto pose = [](float seconds, float up, float width, float height) {
        return Spawn::create(MoveBy::create(seconds, { 0, up }), ScaleTo::create(seconds, width, height));
    };
    return Sequence::create({
        EaseOut::create(pose(0.2f, -20, 1.06f, 0.94f), 3),
        EaseIn::create(pose(0.2f, 160, 0.94f, 1.06f), 4),
        EaseIn::create(pose(0.04f, -140, 1, 1), 4),
    });
}
}

SuperAttackSection::SuperAttackSection(const CProto::ProtoBattleSkillInfo& step, bool hasPetActs)
    : m_clash(step, Outcome::kSuperDefender)
    , m_hasPetActs(hasPetActs)
{
    m_info.Init(step.skill);
    // Must follow Init, so that the god's own times are the ones that stay.
    m_info.m_hurtDelay = godOf(step.skill).hit + kUntilGod;
    m_info.m_hurtTime = 2;
    m_attackersOwn = std::ranges::none_of(m_clash.attackers, isEnemySlot, &Outcome::slot);
    ENGINE_ASSERT(!m_clash.attackers.empty(), "NO Attacker In Skill Struct.");
    ENGINE_ASSERT(!m_clash.defenders.empty(), "No Defenders In Skill Struct.");
}

// The delayed calls capture `this`, so none may outlive the section.
SuperAttackSection::~SuperAttackSection()
{
    clearStage();
}

// Determines the side again after the clash has been adapted, this time from the last attacker
// alone. Without attackers the constructor's value stays.
void SuperAttackSection::HandleForPVP()
{
    m_clash.HandleForPVP();
    if (!m_clash.attackers.empty())
        m_attackersOwn = !isEnemySlot(m_clash.attackers.back().slot());
}

void SuperAttackSection::CreateDieParticle(const BattleActor& actor)
{
    if (const auto parents = BattleMovie::Instance()->GetBattleActorNode(&actor))
        ParticleManager::Instance()->CreateParticle("particles/death.ptx", {}, *parents, 0);
}

// May run again for a replay, so it first removes what an earlier run left on the stage.
void SuperAttackSection::Prepare()
{
    clearStage();
    m_finished = false;
    m_clash.showScore(m_info.m_hurtDelay);
    for (const auto* side : { &m_clash.attackers, &m_clash.defenders })
        for (const auto& outcome : *side)
            if (outcome.isBusy())
                outcome.actor()->SetState(BattleActor::kIdle);
    Hurt();

    const auto* leader = m_clash.leader();
    // Without a leader the attack counts as the enemy's. callers() depends on this value, so it
    // must be set before any animation starts.
    m_enemySide = !leader || leader->IsEnemy();
    if (m_petShown && leader) {
        BattleMovie::Instance()->setPetAnim(leader->getSlot(), false);
        m_delayedCalls.after(2, [this] { CallFromPlayLeaderAnimation(); });
    } else
        PlayAttackAnimation();
    m_delayedCalls.after(m_info.m_hurtDelay, [this] { BattleMovie::Instance()->shock(m_info.m_shakeTime); });
    // Set only after the check above: the first run sees false, the next one sees m_hasPetActs.
    m_petShown = m_hasPetActs;
}

// Starts nothing visible right away. Reaction and attribute change get the same delay, so that
// they appear together, at the moment when Prepare lets the field shake.
void SuperAttackSection::Hurt()
{
    for (auto& defender : m_clash.defenders) {
        if (auto* actor = defender.actor())
            actor->Hurt(m_info.m_hurtDelay, m_info.m_hurtTime, 20, true);
        defender.DoAttrChange(m_info.m_hurtDelay, { .many = true, .seconds = 1.2f });
    }
}

void SuperAttackSection::CallFromPlayLeaderAnimation()
{
    // Looked up again, since two seconds have passed since Prepare. The attack goes on even
    // without a leader.
    if (const auto* leader = m_clash.leader())
        BattleMovie::Instance()->setPetAnim(leader->getSlot(), true);
    PlayAttackAnimation();
}

// All living actors on the attackers' side. All of them call the god, even if the record doesn't list them as
// attackers.
std::vector<BattleActor*> SuperAttackSection::callers() const
{
    std::vector<BattleActor*> side;
    for (int slot = 0; slot < kSlots; ++slot)
        if (auto* actor = BattleMovie::Instance()->GetBattleActor(slot))
            if (actor->IsEnemy() == m_enemySide && !actor->IsDie())
                side.push_back(actor);
    return side;
}

void SuperAttackSection::showCallers(bool show)
{
    // Remembered for DoSkip, which has to bring hidden cards back.
    m_callersHidden = !show;
    for (auto* actor : callers())
        actor->showCard(show);
}

void SuperAttackSection::PlayAttackAnimation()
{
    for (const auto* actor : callers()) {
        actor->getBodyNode()->runAction(squatLeapAndSlam());
        actor->getBottomNode()->runAction(squatLeapAndSlam());
    }
    BattleMovie::Instance()->PlaySound(godOf(m_info.m_skillId).leapSound);
    m_delayedCalls.after(kLeapSeconds, [this] { CallFromPlayAttackAnimation(); });
}

void SuperAttackSection::CallFromPlayAttackAnimation()
{
    auto* movie = BattleMovie::Instance();
    auto* scene = movie->getScene();
    movie->shock(0.2f);
    const Point underCallers { kGameMiddle.x, m_enemySide ? 560.0f : 200.0f };
    playOn({ "publish/Game/lianxie_t_zhendi.ccbi", scene ? scene->getCardRootBack() : nullptr, underCallers },
        &SuperAttackSection::PlayGodAnimation);
}

// Returns the god's scene file. There's a second file, with "_2" in its name, for gods that the upper side calls.
std::string SuperAttackSection::godFile() const
{
    // The check of the size below keeps the unsigned subtraction from wrapping around. For
    // example, "lianxie_t_leishen.ccbi" becomes "lianxie_t_leishen_2.ccbi".
    constexpr size_t kEnding = std::string_view(".ccbi").size();
    const auto* skill = SkillManager::Instance()->getSkillInfoById(m_info.m_skillId);
    std::string file = skill ? skill->emit_particleresname() : "publish/Game/lianxie_t_leishen.ccbi";
    if (!m_attackersOwn && file.size() >= kEnding)
        file.insert(file.size() - kEnding, "_2");
    return file;
}

void SuperAttackSection::PlayGodAnimation()
{
    auto* movie = BattleMovie::Instance();
    auto* scene = movie->getScene();
    showCallers(false);
    if (scene) {
        constexpr float kOverhang = 100; // the field shakes, so the darkness must reach beyond its edges
        auto* dark =
            ColorLayer::create(0, 0, 0, 0, { kGameSize.width + 2 * kOverhang, kGameSize.height + 2 * kOverhang });
        dark->setPosition(-kOverhang, -kOverhang);
        // The layer starts fully transparent and is nearly opaque after 0.1 seconds.
        dark->runAction(FadeTo::create(0.1f, 240));
        scene->getCardRootBack()->addChild(dark, -100);
        m_darkLayer = dark;
    }
    const auto god = godOf(m_info.m_skillId);
    // The delays count from now, the god's appearance.
    for (float strike : god.strikes)
        movie->PlaySound(god.strikeSound, strike);
    playOn({ godFile(), scene ? scene->getCardRootFront() : nullptr }, &SuperAttackSection::CallFromPlayGodAnimation);
}

void SuperAttackSection::CallFromPlayGodAnimation()
{
    showCallers(true);
    // Without a scene no layer was made. There is nothing to fade then, so the section can finish
    // at once.
    if (!m_darkLayer) {
        m_finished = true;
        return;
    }
    m_darkLayer->runAction(Sequence::create(FadeTo::create(0.4f, 0), RemoveSelf::create()));
    // The same 0.4 seconds as the fade, so the section doesn't end while the field is still dark.
    m_delayedCalls.after(0.4f, [this] { m_finished = true; });
}

// Calls `then` when the effect has ended. If the section ends earlier, clearStage removes the effect, and `then` isn't
// called.
void SuperAttackSection::playOn(const OneShot& shot, void (SuperAttackSection::*then)())
{
    if (auto* effect = playOnce(shot, [this, then] { (this->*then)(); }))
        m_effect = effect;
}

void SuperAttackSection::clearStage()
{
    // Comes first, so that no pending step can put something new on the stage. The exchange below
    // empties each reference, which makes a second call harmless.
    m_delayedCalls.cancel();
    for (auto* held : { &m_effect, &m_darkLayer })
        if (Node* node = std::exchange(*held, nullptr))
            node->removeFromParent();
}

bool SuperAttackSection::Update()
{
    // Both are needed: actors can still be busy when the god's animation is over, and the other
    // way round.
    return !m_clash.isBusy() && m_finished;
}

void SuperAttackSection::DoSkip()
{
    std::ranges::for_each(m_clash.defenders, &Outcome::doSkip);
    clearStage();
    // clearStage has cancelled the step that would have shown the cards again.
    if (m_callersHidden)
        showCallers(true);
}
