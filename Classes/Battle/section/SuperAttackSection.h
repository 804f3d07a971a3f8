#pragma once

#include "Battle/section/AttackInfo.h"
#include "Battle/section/Clash.h"
#include "Battle/section/Section.h"

struct OneShot;

// The attackers' whole side leaps and calls a god, who strikes for them while the field is dark. The time of the hits
// depends on the god. The section ends when the field is bright again and all actors are idle. Nothing in the game uses
// CreateDieParticle.
class SuperAttackSection : public Section {
public:
    explicit SuperAttackSection(const CProto::ProtoBattleSkillInfo& step, bool hasPetActs = false);
    ~SuperAttackSection() override;

    void Prepare() override;
    bool Update() override;
    void DoEnd() override { }
    void DoSkip() override;
    void HandleForPVP() override;

    static void CreateDieParticle(const BattleActor& actor); // plays an effect at the actor's feet

private:
    void Hurt();
    void CallFromPlayLeaderAnimation();
    void PlayAttackAnimation();
    void CallFromPlayAttackAnimation();
    void PlayGodAnimation();
    void CallFromPlayGodAnimation();
    void showCallers(bool show);
    void clearStage();
    void playOn(const OneShot& shot, void (SuperAttackSection::*then)());
    std::vector<BattleActor*> callers() const;
    std::string godFile() const;

    AttackInfo m_info;
    Clash m_clash;
    bool m_attackersOwn = true;
    bool m_hasPetActs;

    bool m_petShown = false; // set after the first playback, so that only a replay shows the pet
    bool m_enemySide = false; // whether the attackers are on the enemy's side
    bool m_callersHidden = false;
    DelayedCalls m_delayedCalls;
    engine::WeakRef<engine::Node> m_effect; // first the effect on the ground, then the god
    engine::WeakRef<engine::Node> m_darkLayer;
};
