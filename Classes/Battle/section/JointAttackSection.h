#pragma once

#include "Battle/render/BattleScript.h"
#include "Battle/section/Section.h"

namespace CProto {
struct ProtoBattleJointAttackInfo;
}

// A joint attack, in which both sides clash several times with all their combatants. The scene's render cards show the
// clashes. Afterwards the actors reappear, except for those who were struck down.
class JointAttackSection : public Section {
public:
    // `mirror` swaps the two sides. It's true if the player who watches the battle is on the record's second side.
    JointAttackSection(const CProto::ProtoBattleJointAttackInfo& record, bool mirror);

    void Prepare() override;
    bool Update() override;
    void DoEnd() override;

private:
    // `attackers` and `victims` are slots here. Prepare turns the slots into the card indices that a script needs.
    std::vector<BattleScriptJoint> m_clashes;
    ScriptTicket m_ticket = kNoScript;
};
