#pragma once

#include "Battle/DelayedCalls.h"
#include "Battle/section/Section.h"

class BattleActor;

// A skill's name as a title on its user's card. Records have no step for it.
class SkillTipSection : public Section {
public: // nothing in the game uses showActorReady
    SkillTipSection(int skillId, int slot);
    ~SkillTipSection() override;

    void Prepare() override;
    bool Update() override;
    void DoEnd() override;
    void HandleForPVP() override;

    // The grand form, which Prepare doesn't start: the actor leaves its place and slides over the screen, on a band
    // with the skill's name. It's busy until that's over.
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
