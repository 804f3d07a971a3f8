#pragma once

#include "ModelManager/ModelBaseManager.h"

namespace CProto {
struct ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_INFOSC;
}

// The treasure bowl: a fight against one stage, a few times a day. The more damage the player deals, the more silver
// they get.
class TreasureBowlManager : public ModelBaseManager {
public:
    static TreasureBowlManager* Instance();

    int getAlreadyCount() const { return m.used; }
    int getLastCount() const { return m.left; } // the fights left today; may be negative
    int getStageID() const { return m.stage; }
    void setCounts(int used, int left);

    // The result of the last fight.
    int getHurtCount() const { return m.damage; }
    int getSilverCount() const { return m.silver; }
    void battleComplete(int damage, int silver);
    void maybeShowResult(); // shows each fight's result only once

    void sendRequestOpen();
    void sendRequestChanllenge();
    void parseOpen(const CProto::ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_INFOSC& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override { return 0; }
    void ReleaseData() override { m = {}; }

private:
    TreasureBowlManager() = default;

    struct Day {
        int used = 0, left = 0;
        int stage = 89; // the default until the server sends a stage
        int damage = 0, silver = 0;
        bool isResultDue = false;
    };
    Day m;
};
