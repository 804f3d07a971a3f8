#pragma once

#include "Battle/section/Section.h"
#include "Battle/Slots.h"

#include <vector>

namespace CProto {
struct ProtoBattleField;
}

// Where a skip leads: everybody leaves the field, and stands there again as the battle has left them. Those who fell
// in the skipped part fall now. It isn't among the sections that the movie plays in order.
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
