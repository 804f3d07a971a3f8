#pragma once

#include "Battle/render/BattleScript.h"
#include "Battle/section/Section.h"

namespace CProto {
struct ProtoBattleJointAttackInfo;
}

// A joint attack of both sides. The scene's render cards show it. Then the actors reappear, except for the victims.
class JointAttackSection : public Section {
public:
    // `mirror` means that the viewer is on the record's second side.
    JointAttackSection(const CProto::ProtoBattleJointAttackInfo& record, bool mirror);

    void Prepare() override;
    bool Update() override;
    void DoEnd() override;

private:
    // `attackers` and `victims` are slots here. Prepare turns the slots into the card indices that a script needs.
    std::vector<BattleScriptJoint> m_clashes;
    ScriptTicket m_ticket = kNoScript;
};
