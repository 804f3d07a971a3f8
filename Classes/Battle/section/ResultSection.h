#pragma once

#include "Battle/section/Section.h"
#include "Battle/Slots.h"

#include <vector>

namespace CProto {
struct ProtoBattleField;
}

// The end of a battle that the player skips. All actors are rebuilt with the values that they have at the end. Those
// who died in the skipped part die now. The movie keeps this section apart from its list of sections.
class ResultSection : public Section {
public:
    explicit ResultSection(const CProto::ProtoBattleField& field);

    void Prepare() override;
    bool Update() override;
    void DoEnd() override { }
    void HandleForPVP() override;

private:
    struct GeneralResult {
        int id;
        int slot;
        int health;
        int lastChange;
    };

    void rebuild(const GeneralResult& result) const;

    std::vector<GeneralResult> m_results;
    Sides m_maps { -1, -1 };
    int m_wave, m_turn;
    int m_ticks = 0;
};
