#pragma once

#include "Battle/render/BattleScript.h"
#include "Battle/section/Section.h"

namespace CProto {
struct ProtoBattleJointAttackInfo;
}

// Both sides clash as a whole. The scene's cards play it; then the actors take the field again, without the victims.
class JointAttackSection : public Section {
public:
    // `mirror`: the viewer is on the record's second side.
    JointAttackSection(const CProto::ProtoBattleJointAttackInfo& record, bool mirror);

    void Prepare() override;
    bool Update() override;
    void DoEnd() override;

private:
    std::vector<BattleScriptJoint> m_clashes; // these hold slots where a script holds card indices
    ScriptTicket m_ticket = kNoScript;
};
