#pragma once

#include "Battle/section/Outcome.h"
#include "Battle/section/Section.h"

#include <optional>

namespace CProto {
struct ProtoBattleSkillInfo;
}

// Shows lasting effects (buffs and debuffs) that begin, end, heal or hurt. This happens after an attack, or in a step
// without an attack, for example when a pet acts.
class BuffSection : public Section {
public:
    // `petCamp` is the side of the first pet that acts in this step, 0 or 1 as in the record. HandleForPVP mirrors it.
    explicit BuffSection(const CProto::ProtoBattleSkillInfo& step, std::optional<int> petCamp = {});

    void Prepare() override;
    bool Update() override;
    void DoEnd() override;
    void DoSkip() override;
    void HandleForPVP() override;

private:
    void showPetEnd();
    void PrepareActors();

    std::list<BattleImpacter> m_impacters;
    std::optional<int> m_petSlot; // any slot on the side whose pet acts; empty if no pet acts
    DelayedCalls m_waitPet;
};
