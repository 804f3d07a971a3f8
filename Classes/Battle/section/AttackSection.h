#pragma once

#include "Battle/section/AttackInfo.h"
#include "Battle/section/Clash.h"
#include "Battle/section/Section.h"

namespace skill {
class skillinfo;
}
class ZQParticleNode;

// One attack, with the reactions of the targets. The attacker strikes, throws something or chants a skill. The section
// ends when all actors are idle and the effects have faded.
class AttackSection : public Section {
public:
    // `joining` are combatants that enter the field when the attack begins.
    explicit AttackSection(const CProto::ProtoBattleSkillInfo& step, std::vector<BattleGeneralInfo> joining = {});
    ~AttackSection() override;

    void Prepare() override;
    bool Update() override;
    void DoEnd() override;
    void DoSkip() override;
    void HandleForPVP() override;
    void DoClearParticles() override;
    void HandleParticleFinish(engine::Node* layer) override;

    // An effect that flies from one actor to another. No skill has such an effect yet.
    void CreateThrowParticle(const BattleActor& from, const BattleActor& to, const std::string& name, float seconds);
    void LogCC() const;

    // Effects that the section doesn't wait for.
    static void CreateDieParticle(const BattleActor& actor);
    static void CreateBackToLifeParticle(const BattleActor& actor);
    static void CreateExposeParticle(const BattleActor& actor);

private:
    // Defined in AttackSection.cpp.
    void join();
    void play();
    void DoAttack(BattleActor& attacker, BattleActor& target, bool smallTitle);
    void DoEmit(BattleActor& attacker, BattleActor& target);
    void DoChant(BattleActor& attacker);
    float announceSkill(BattleActor& attacker, const skill::skillinfo& skill);
    void landBlows(const BattleActor& attacker, bool mayHeal);
    void hitAlone(Outcome& defender, const BattleActor& attacker, bool mayHeal);
    void hurt(BattleActor& target, const BattleActor& attacker, float delay);
    void hitByChant(Outcome& defender, const BattleActor& attacker, float chant);
    void DoShake(float delay);
    void fadeToBlack();
    bool isArea() const;
    int blowCount() const;
    bool isStruckBack() const;
    Outcome::Number number(bool ofSkill) const { return { ofSkill, m_info.m_isMany, m_info.m_hurtTime }; }

    // Defined in AttackSectionParticles.cpp.
    void CreateActorParticle(const BattleActor& actor, const std::string& name, float delay, float angle = 0);
    void CreateFullParticle(const BattleActor& caster, const std::string& name, float delay, int place);
    bool hasParticles() const;
    static float throwAngle(const BattleActor& from, const BattleActor& to);

    AttackInfo m_info;
    Clash m_clash;
    std::list<BattleImpacter> m_impacters;
    std::vector<BattleGeneralInfo> m_joinGenerals;

    DelayedCalls m_delayedCalls;
    std::vector<engine::WeakRef<ZQParticleNode>> m_particles; // the particle layers that the section waits for
};
