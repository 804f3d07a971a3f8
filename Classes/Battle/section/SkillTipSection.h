#pragma once

#include "Battle/DelayedCalls.h"
#include "Battle/section/Section.h"

class BattleActor;

// Shows the name of a skill as a title on the card of its user. Not used so far, since the server's records have no
// such step.
class SkillTipSection : public Section {
public: // nothing in the game uses showActorReady
    SkillTipSection(int skillId, int slot);
    ~SkillTipSection() override;

    void Prepare() override;
    bool Update() override;
    void DoEnd() override;
    void HandleForPVP() override;

    // A larger form of the title, which Prepare doesn't use. The actor slides over the screen on a band with the
    // skill's name, and is busy until that's over.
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
