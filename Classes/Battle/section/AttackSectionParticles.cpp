// The visual effects of an attack: where on the field each one is shown, and whether the attack waits for its end.
#include "Battle/section/AttackSection.h"

#include "Base/GameSize.h"
#include "Battle/BattleMovie.h"
#include "Battle/ParticleManager.h"
#include "engine/action/actions.h"
#include "ParticleSystem/ZQParticleNode.h"

#include <algorithm>

using namespace engine;

namespace {
// An effect has layers behind and in front of the actor's card, and layers behind and in front of all cards. If `actor`
// is null, the layers at the actor's card aren't shown.
ParticleManager::Layers playEffect(
    const BattleActor* actor, const std::string& name, Point position, float delay = 0, float angle = 0)
{
    const auto parents = BattleMovie::Instance()->GetBattleActorNode(actor);
    if (!parents)
        return {};
    return ParticleManager::Instance()->CreateParticle("particles/" + name + ".ptx", position, *parents, delay, angle);
}

bool namesEffect(const std::string& name)
{
    return !name.empty() && name != "0";
}
}

void AttackSection::CreateDieParticle(const BattleActor& actor)
{
    playEffect(&actor, "death", { 0, 120 });
}

void AttackSection::CreateBackToLifeParticle(const BattleActor& actor)
{
    playEffect(&actor, "cw_skill_fuhuo", {});
}

void AttackSection::CreateExposeParticle(const BattleActor& actor)
{
    playEffect(&actor, "cw_skill_zibao", {});
}

void AttackSection::CreateActorParticle(const BattleActor& actor, const std::string& name, float delay, float angle)
{
    if (!namesEffect(name))
        return;
    for (const auto& layer : playEffect(&actor, name, {}, delay, angle))
        m_particles.emplace_back(layer);
}

// Returns by how much an effect must turn counter-clockwise to fly from one actor to the other. Without a turn, effects
// fly upwards.
float AttackSection::throwAngle(const BattleActor& from, const BattleActor& to)
{
    return (to.GetPosition() - from.GetPosition()).angleTo({ 0, 1 });
}

void AttackSection::CreateThrowParticle(
    const BattleActor& from, const BattleActor& to, const std::string& name, float seconds)
{
    for (const auto& layer : playEffect(nullptr, name, from.GetPosition(), 0, throwAngle(from, to))) {
        layer->runAction(ExpOut::create(MoveTo::create(seconds, to.GetPosition())));
        m_particles.emplace_back(layer);
    }
}

// An effect that covers half of the field has two files, one for the upper half and one for the lower half. The section
// doesn't wait for the end of the effect's backmost layer.
void AttackSection::CreateFullParticle(const BattleActor& caster, const std::string& name, float delay, int place)
{
    enum { kMiddle, kCastersHalf, kOtherHalf };
    if (!namesEffect(name) || place < kMiddle || place > kOtherHalf)
        return;
    const bool upper = caster.IsEnemy() == (place == kCastersHalf);
    const auto layers = place == kMiddle ? playEffect(nullptr, name, kGameMiddle, delay)
        : upper ? playEffect(nullptr, name + "_up", { kGameMiddle.x, kGameSize.height - 390 }, delay)
                : playEffect(nullptr, name + "_down", { kGameMiddle.x, 150 }, delay);
    if (!layers.empty())
        m_particles.insert(m_particles.end(), layers.begin() + 1, layers.end());
}

// Ignores layers without a parent, and layers whose actor has left the field, because such layers never end.
bool AttackSection::hasParticles() const
{
    return std::ranges::any_of(m_particles, [](const auto& layer) { return layer && layer->isRunning(); });
}

void AttackSection::HandleParticleFinish(Node* layer)
{
    std::erase_if(m_particles, [&](const auto& own) { return own.get() == layer; });
}

void AttackSection::DoClearParticles()
{
    for (const auto& layer : std::exchange(m_particles, {}))
        if (layer) {
            layer->stop();
            ParticleManager::Instance()->DestoryParticle(layer);
        }
    ParticleManager::Instance()->removeParticleHandler(this);
}
