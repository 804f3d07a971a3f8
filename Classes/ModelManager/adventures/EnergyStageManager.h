#pragma once

#include "ModelManager/ModelBaseManager.h"

#include <array>
#include <map>

namespace CProto {
struct EnergyStage;
}

// The earth veins and the trial cave. In each, the player has a few fights a day, which cost energy and have four
// difficulties.
class EnergyStageManager : public ModelBaseManager {
public:
    static constexpr int kDifficulties = 4;

    struct Day {
        int fightsMade = 0, fightsLeft = 0;
        int energy = 0; // the energy that one fight costs
        std::array<bool, kDifficulties> isOpen {};
    };

    static EnergyStageManager* Instance();

    Day dayOf(int mode) const; // `mode` is an AdventureId
    void setCounts(int mode, int made, int allowed);
    void parseOpen(int mode, const CProto::EnergyStage& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override { return 0; }
    void ReleaseData() override { m_days.clear(); }

private:
    EnergyStageManager() = default;

    std::map<int, Day> m_days;
};
