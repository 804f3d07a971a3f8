#pragma once

#include "Battle/DelayedCalls.h"
#include "Battle/section/Section.h"

class BattleActor;

// Shows the name of a skill as a title on the card of its user. Not used so far, since the server's records have no
// such step.
class SkillTipSection : public Section {
public:
    SkillTipSection(int skillId, int slot);
    ~SkillTipSection() override;

    void Prepare() override;
    bool Update() override;
    void DoEnd() override;
    void HandleForPVP() override;

    // Shows a large title instead of the one that Prepare shows: the actor's picture slides into a band across the
    // screen, and the skill's name appears beside it. The actor is busy until the band is gone.
    void showActorReady();

private:
    void showTitle(const BattleActor& actor);
    void titleCallBack();
    void endCallBack();

    int m_skillId;
    int m_slot;
    DelayedCalls m_delayedCalls;
    engine::WeakRef<engine::Node> m_title;
};
