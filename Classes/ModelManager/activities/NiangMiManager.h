#pragma once

#include "ModelManager/ModelBaseManager.h"

#include <string>
#include <vector>

namespace CProto {
struct ZQCMD_QUERY_OKISC;
}

// The honey event. At certain times of the day, the player can gather honey, which restores energy.
class NiangMiManager : public ModelBaseManager {
public:
    enum State { kReady, kMissed, kGathered, kToCome };
    struct NiangMiTime {
        std::string text; // such as "8:00 to 10:00"
        int state; // usually a State, but the server can send other numbers
    };

    static NiangMiManager* Instance();

    const NiangMiTime* getTimerByIndex(int index) const; // null if there's none
    int getNiangMiVigor() const { return m.vigor; } // the energy that the player gets for gathering honey
    bool getFull() const { return m.full; }
    void setFull(bool full) { m.full = full; }

    void queryNiangMiInfo();
    void doNiangMi();
    // Called when the player has gathered honey. Changes kReady to kGathered, because the server may not report that
    // change.
    void gathered();
    void parseZQCMD_QUERY_OKI(const CProto::ZQCMD_QUERY_OKISC& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override { return 0; }
    void ReleaseData() override { m = {}; }

private:
    NiangMiManager() = default;

    struct Values {
        std::vector<NiangMiTime> times;
        int vigor = 0;
        bool full = false;
    } m;
};
