#pragma once

#include "Battle/section/AttackInfo.h"
#include "Battle/section/Clash.h"
#include "Battle/section/Section.h"

struct OneShot;

// The attackers' whole side leaps and calls a god, who strikes for them while the field is dark. The time of the hits
// depends on the god. The section ends when the field is bright again and all actors are idle.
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

    // Whether a pet appears before the attack. The first playback never shows it. Replays show it if a pet acts in this
    // step.
    bool m_petShown = false;
    bool m_enemySide = false; // whether the attackers are on the enemy's side
    bool m_callersHidden = false;
    DelayedCalls m_delayedCalls;
    // The animation that is playing: first the effect on the ground under the attackers, then the god's strike.
    engine::WeakRef<engine::Node> m_effect;
    engine::WeakRef<engine::Node> m_darkLayer;
};
