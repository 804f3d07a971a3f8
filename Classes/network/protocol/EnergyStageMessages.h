#pragma once
#include "codec.h"

// Messages of two daily fights: the earth veins (DIMAI) and the trial cave (TORMAVEN).
namespace CProto {

struct EnergyStage {
    int8_t usedCount = 0;
    int8_t totalCount = 0; // how many fights are allowed a day
    List<uint8_t> difficulties; // one entry for each difficulty; not 0: the player can choose it
    uint32_t energy = 0;

    void fields(auto& c) { c(usedCount, totalCount, difficulties, energy); }
};

struct EnergyStageChallenge {
    int8_t difficulty = 0; // 0 to 3

    void fields(auto& c) { c(difficulty); }
};

struct ZQCMD_CSC_DIMAI_OPENCS : Body<1200, ZQCMD_CSC_DIMAI_OPENCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_DIMAI_OPENSC : Body<1200, ZQCMD_CSC_DIMAI_OPENSC>, EnergyStage { };
struct ZQCMD_CSC_DIMAI_CHALLENGECS : Body<1201, ZQCMD_CSC_DIMAI_CHALLENGECS>, EnergyStageChallenge { };

struct ZQCMD_CSC_TORMAVEN_OPENCS : Body<1202, ZQCMD_CSC_TORMAVEN_OPENCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_TORMAVEN_OPENSC : Body<1202, ZQCMD_CSC_TORMAVEN_OPENSC>, EnergyStage { };
struct ZQCMD_CSC_TORMAVEN_CHALLENGECS : Body<1203, ZQCMD_CSC_TORMAVEN_CHALLENGECS>, EnergyStageChallenge { };

}
