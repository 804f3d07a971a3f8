/*
 * Plays one attack of a recorded battle, from the attacker's move to the targets' reactions. The
 * constructor reads the step, HandleForPVP() can swap the sides, and Prepare() then starts
 * everything in one go: movements, value changes, sounds and effects get delays that count from
 * that moment. Update() reports the end once nobody is busy and no effect is left, and DoEnd()
 * clears up. DoSkip() cuts the attack short. Flags of the first attacker and the first defender
 * choose between an area attack, an answered one and a simple one.
 */
#include "Battle/section/AttackSection.h"

#include "Battle/BattleMovie.h"
#include "Battle/ParticleManager.h"
#include "Battle/render/actions/Staging.h"
#include "Battle/render/battle_ui/BattleUIManager.h"
#include "Battle/render/BattleScene.h"
#include "engine/base/log.h"
#include "engine/node/layer.h"
#include "Model/skill.pb.h"
#include "ModelManager/skills/SkillManager.h"
#include "network/protocol/BattleRecordMessages.h"

#include <algorithm>

using namespace engine;

namespace {
constexpr int kFirstFightsLastSkill = 130;
constexpr float kAttackersLag = 0.4f; // seconds from the hit until the attacker's own values change

// Returns the timeline's name with a suffix for the direction of the attack. Scene files contain a timeline for each
// direction.
std::string towards(const std::string& timeline, const BattleActor& attacker)
{
    // An enemy's "beiji_01" becomes "beiji_01_down".
    return timeline + (attacker.IsEnemy() ? "_down" : "_up");
}

void labelSkill(BattleActor& attacker, const skill::skillinfo& skill)
{
    attacker.SmallSkill(skill.name());
    BattleMovie::Instance()->PlaySound("putongjineng");
}
}

AttackSection::AttackSection(const CProto::ProtoBattleSkillInfo& step, std::vector<BattleGeneralInfo> joining)
    : m_clash(step, Outcome::kDefender)
    , m_joinGenerals(std::move(joining))
{
    m_info.Init(step.skill);
    // Keeps only the impacts that come with the blow. The others are passed over here.
    for (const auto& entry : step.impacters)
        if (BattleImpacter::comesWithBlow(entry.operation))
            m_impacters.emplace_back(entry);
}

AttackSection::~AttackSection()
{
    // Named with its class because a virtual call from a destructor can't reach a derived class,
    // whose part of the object is already gone.
    AttackSection::DoClearParticles();
}

// Must run before Prepare(), which creates the joining generals in their slots and marks the
// attackers' heads by slot.
void AttackSection::HandleForPVP()
{
    m_clash.HandleForPVP();
    std::ranges::for_each(m_impacters, &Outcome::HandleForPVP);
    for (auto& general : m_joinGenerals)
        general.slot = mirroredSlot(general.slot);
}

void AttackSection::Prepare()
{
    // The methods below call front() on both lists, which needs at least one entry in each.
    if (m_clash.attackers.empty() || m_clash.defenders.empty())
        return;
    auto* movie = BattleMovie::Instance();
    for (const auto& attacker : m_clash.attackers)
        BattleUIManager::Instance()->SetHeadAttack(attacker.slot(), true);
    play();
    if (!m_joinGenerals.empty())
        join();
    std::ranges::for_each(m_impacters, &BattleImpacter::changeMarks);

    m_finished = false;
    ParticleManager::Instance()->setParticleHandler(this);
    if (movie->GetBattleType() == CProto::eBattleType::firstFight && m_info.m_skillId == kFirstFightsLastSkill)
        fadeToBlack();
}

void AttackSection::join()
{
    auto* movie = BattleMovie::Instance();
    for (const auto& general : m_joinGenerals)
        movie->CreateBattleActor(general);
    if (auto* scene = movie->getScene())
        scene->hideAllActors(); // otherwise the render card of a new actor would be visible beside the actor
    BattleUIManager::Instance()->InitView();
}

void AttackSection::play()
{
    auto* attacker = m_clash.leader();
    auto* target = m_clash.defenders.front().actor();
    // hitAlone() relies on this check, because it uses the first defender's actor without one of
    // its own.
    if (!attacker || !target)
        return;
    const int reach = m_info.m_attackType;
    // Combinations without a case, such as a chanted close attack, start nothing here, not even
    // the value changes. The same goes for kSuper and kNothing.
    switch (m_info.m_playType) {
    case AttackInfo::kPlainBlow:
        if (reach == AttackInfo::kClose)
            DoAttack(*attacker, *target, false);
        else if (reach == AttackInfo::kThrown)
            DoEmit(*attacker, *target);
        break;
    case AttackInfo::kTitledBlow: DoAttack(*attacker, *target, true); break;
    case AttackInfo::kChanted:
        if (reach == AttackInfo::kThrown || reach == AttackInfo::kInPlace)
            DoChant(*attacker);
        break;
    case AttackInfo::kSuper:
    case AttackInfo::kNothing: break;
    }
}

bool AttackSection::isArea() const
{
    // The first attacker's flag counts for the whole attack.
    return m_clash.attackers.front().GetFlag(Outcome::kArea);
}

int AttackSection::blowCount() const
{
    // An area attack on three defenders makes three blows. Without the flag it's one blow, however
    // many defenders there are.
    return isArea() ? int(m_clash.defenders.size()) : 1;
}

bool AttackSection::isStruckBack() const
{
    return !isArea() && m_clash.defenders.front().GetFlag(Outcome::kStrikeBack);
}

void AttackSection::DoAttack(BattleActor& attacker, BattleActor& target, bool smallTitle)
{
    // With a hit after 0.6 seconds, the attacker's own values change after 1 second.
    m_clash.attackers.front().DoAttrChange(m_info.m_hurtDelay + kAttackersLag);
    if (const auto* skill = smallTitle ? SkillManager::Instance()->getSkillInfoById(m_info.m_skillId) : nullptr)
        labelSkill(attacker, *skill);
    attacker.Attack(target, towards(m_info.m_emitName, attacker), blowCount(), m_info.m_soundName, isStruckBack());
    landBlows(attacker, false);
}

void AttackSection::DoEmit(BattleActor& attacker, BattleActor& target)
{
    m_clash.attackers.front().DoAttrChange(m_info.m_hurtDelay + kAttackersLag);
    attacker.Emit(target, m_info.m_emitName, blowCount(), m_info.m_emitType, isStruckBack());
    BattleMovie::Instance()->PlaySound(m_info.m_soundName, 0.2f);
    // An area attack repeats the sound once, 0.2 seconds after the first, whatever the number of
    // targets.
    if (isArea())
        BattleMovie::Instance()->PlaySound(m_info.m_soundName, 0.4f);
    landBlows(attacker, true);
}

// If there are several blows, they land one after the other, and the targets neither dodge nor strike back.
void AttackSection::landBlows(const BattleActor& attacker, bool mayHeal)
{
    if (isArea()) {
        float delay = m_info.m_hurtDelay;
        for (auto& defender : m_clash.defenders) {
            // The values change even if the defender has no actor or loses no health. Only the
            // visible reaction depends on that.
            defender.DoAttrChange(delay, number(false));
            if (auto* target = defender.actor(); target && defender.change() < 0)
                hurt(*target, attacker, delay);
            // The gap between two blows is 0.1 seconds shorter than the time until the first. With
            // a hurt delay of 0.6, they land after 0.6, 1.1 and 1.6 seconds.
            delay += m_info.m_hurtDelay - 0.1f;
        }
    } else
        hitAlone(m_clash.defenders.front(), attacker, mayHeal);
    m_clash.showScore(0.2f);
    DoShake(m_info.m_shakeDelay);
}

void AttackSection::hitAlone(Outcome& defender, const BattleActor& attacker, bool mayHeal)
{
    auto& target = *defender.actor();
    const float delay = m_info.m_hurtDelay;
    defender.DoAttrChange(delay, number(false));
    // Only one reaction is shown, and the order decides which: a dodge goes before a strike back,
    // and both go before the plain hurt. A healed target is merely kept busy until 0.2 seconds
    // after the hit, and only in a thrown attack, because only DoEmit() allows healing.
    if (defender.GetFlag(Outcome::kDodge))
        target.Dodge(delay);
    else if (defender.GetFlag(Outcome::kStrikeBack)) {
        // The strike back begins 0.2 seconds after the target's own reaction to the hit.
        target.Strikeback(delay + 0.2f);
        target.hurt02(attacker.GetPosition(), delay, towards(m_info.m_hurtName, attacker), true);
    } else if (defender.change() < 0)
        hurt(target, attacker, delay);
    else if (defender.change() > 0 && mayHeal)
        target.busyFor(delay + 0.2f);
}

void AttackSection::hurt(BattleActor& target, const BattleActor& attacker, float delay)
{
    // With several numbers, the target's timeline isn't played, so m_hurtName has no effect on
    // this path.
    if (m_info.m_isMany)
        target.Hurt(delay, m_info.m_hurtTime, 20, true);
    else
        target.hurt02(attacker.GetPosition(), delay, towards(m_info.m_hurtName, attacker), false);
    BattleMovie::Instance()->PlaySound(m_info.m_hurtSoundName, delay);
}

void AttackSection::DoChant(BattleActor& attacker)
{
    const auto* skill = SkillManager::Instance()->getSkillInfoById(m_info.m_skillId);
    if (!skill)
        return;
    // All later times count from the end of the announcement. If that takes 0.4 seconds and the
    // hurt delay is 0.8, the hit comes after 1.2 seconds and the attacker's values change after
    // 1.6.
    const float chant = announceSkill(attacker, *skill);
    const float hit = chant + m_info.m_hurtDelay;
    CreateActorParticle(attacker, m_info.m_emitName, chant);
    m_clash.attackers.front().DoAttrChange(hit + kAttackersLag);
    for (auto& defender : m_clash.defenders)
        hitByChant(defender, attacker, chant);
    CreateFullParticle(attacker, m_info.m_fullName, chant + m_info.m_fullDelay, m_info.m_fullPos);
    m_clash.showScore(hit);
    DoShake(chant + m_info.m_shakeDelay);
    if (m_info.HasSoundEffect())
        BattleMovie::Instance()->PlaySound(m_info.m_soundName, chant);
    if (m_info.HasHurtSoundEffect())
        BattleMovie::Instance()->PlaySound(m_info.m_hurtSoundName, hit);
}

// Returns how many seconds the announcement takes before the skill itself begins.
float AttackSection::announceSkill(BattleActor& attacker, const skill::skillinfo& skill)
{
    enum { kLabel, kTitle };
    // An assist replaces the label, the title and the voice. If the attacker has no assist, the
    // flag is ignored and the skill is announced in the usual way.
    if (m_clash.attackers.front().GetFlag(Outcome::kAssist) && attacker.getAssist() >= 0) {
        attacker.Assist(0, m_info.m_skillId);
        return 1.4f;
    }
    if (skill.tiptype() == kLabel) {
        labelSkill(attacker, skill);
        return 0.4f;
    }
    attacker.Chant(0, 0.6f);
    // Without a title there is nothing to wait for, so the skill begins at once.
    if (skill.tiptype() != kTitle)
        return 0;
    attacker.playSkillTitle(skill.name(), skill.nameicon());
    BattleMovie::Instance()->PlaySound("teshujineng");
    attacker.playVoice();
    return 0.4f;
}

void AttackSection::hitByChant(Outcome& defender, const BattleActor& attacker, float chant)
{
    auto* target = defender.actor();
    // A defender without an actor is left out altogether, including the change of its values. The
    // area blows in landBlows() do change them.
    if (!target)
        return;
    const float hit = chant + m_info.m_hurtDelay;
    // The first flag that matches wins, so a target that dodges or parries shows no hurt even if
    // it loses health. The skill's effect and the value change below follow in each case.
    if (defender.GetFlag(Outcome::kDodge))
        target->Dodge(hit);
    else if (defender.GetFlag(Outcome::kParry)) {
        target->Parry(hit);
        CreateActorParticle(*target, "fangyu", hit);
    } else if (defender.GetFlag(Outcome::kStrikeBack))
        target->Strikeback(hit);
    else if (defender.change() < 0) {
        // Doesn't ask for m_isMany as hurt() does: a chanted skill's m_hurtName is an effect, so
        // there is no timeline to play instead.
        target->Hurt(hit, m_info.m_hurtTime, 20, true);
        if (defender.health() != 0)
            target->playDieVoice(hit);
    }

    // Only a thrown effect is turned to match the line from attacker to target. The others keep
    // angle 0.
    const float angle = m_info.m_attackType == AttackInfo::kThrown ? throwAngle(attacker, *target) : 0;
    CreateActorParticle(*target, m_info.m_hurtName, chant + m_info.m_hurtParticleDelay, angle);
    defender.DoAttrChange(hit, number(true));
}

void AttackSection::DoShake(float delay)
{
    // Goes through m_delayedCalls so that DoSkip() can cancel it. The call uses `this`, so it
    // mustn't outlive the section.
    if (m_info.HasShake())
        m_delayedCalls.after(delay, [this] { BattleMovie::Instance()->shock(m_info.m_shakeTime); });
}

// Fades the screen to black at the end of a new account's first fight. The story that follows begins with a black
// screen, too.
void AttackSection::fadeToBlack()
{
    auto* scene = BattleMovie::Instance()->getScene();
    if (!scene)
        return;
    // The layer starts out transparent, waits 0.5 seconds and is fully black after 2.5. The
    // section doesn't take it away again, so it can stay on the scene after the section ends.
    auto* night = ColorLayer::create(0, 0, 0, 0);
    night->runAction(Staging::after(0.5f, FadeIn::create(2)));
    scene->addOverlay(night, 1000);
}

bool AttackSection::Update()
{
    // Both checks are needed, because an effect can last longer than the movements, and the other
    // way round.
    if (m_clash.isBusy() || hasParticles())
        return false;
    return m_finished = true;
}

void AttackSection::DoEnd()
{
    DoClearParticles();
    auto* hud = BattleUIManager::Instance();
    // exchange() clears the flag even if the speed list is hidden, so this is tried only at the
    // first end of an attack.
    if (std::exchange(isFirstAttack, false) && hud->isSpeedListShown())
        hud->onShowSpeedList();
}

void AttackSection::DoSkip()
{
    // Comes first, so that no shake starts after the skip.
    m_delayedCalls.cancel();
    for (auto& attacker : m_clash.attackers) {
        attacker.doSkip();
        // An attacker may be on the way to its target at this moment. Without this, it would stay
        // away from its own place.
        if (auto* actor = attacker.actor(); actor && actor->isAway())
            actor->goHome();
    }
    std::ranges::for_each(m_clash.defenders, &Outcome::doSkip);
}

void AttackSection::LogCC() const
{
    log("................ ATTACK SECTION BEGIN ...................");
    log("skill id:[%d] type:[%d]", m_info.m_skillId, int(m_info.m_playType));
    log("attacker size :[%d]", m_clash.attackers.size());
    log("defender size :[%d]", m_clash.defenders.size());
    log("................ ATTACK SECTION END .....................");
}
