#pragma once

#include "Battle/section/Outcome.h"
#include "Battle/section/Section.h"

#include <optional>

namespace CProto {
struct ProtoBattleSkillInfo;
}

// Lasting effects come, go, heal and hurt: after an attack, or as a step of their own, which a pet may cause.
class BuffSection : public Section {
public:
    // `petCamp`: the camp of the first pet that acts in this step, as the record counts it. HandleForPVP mirrors it.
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
    std::optional<int> m_petSlot; // a slot on the pet's side
    DelayedCalls m_waitPet;
};
