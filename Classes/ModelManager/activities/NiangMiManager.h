#pragma once

#include "ModelManager/ModelBaseManager.h"

#include <string>
#include <vector>

namespace CProto {
struct ZQCMD_QUERY_OKISC;
}

// Honey, which can be gathered for energy at certain times of the day.
class NiangMiManager : public ModelBaseManager {
public:
    enum State { kReady, kMissed, kGathered, kToCome };
    struct NiangMiTime {
        std::string text; // "8:00 to 10:00"
        int state; // a State, but the server may send any number
    };

    static NiangMiManager* Instance();

    const NiangMiTime* getTimerByIndex(int index) const; // or null
    int getNiangMiVigor() const { return m.vigor; } // the energy that gathering brings
    bool getFull() const { return m.full; }
    void setFull(bool full) { m.full = full; }

    void queryNiangMiInfo();
    void doNiangMi();
    void gathered(); // marks what was ready as gathered, since the server may not report it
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
