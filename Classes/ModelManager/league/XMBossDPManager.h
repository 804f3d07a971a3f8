#pragma once

#include "ModelManager/ModelBaseManager.h"

#include <memory>

namespace league_trial {
class leagueIspireSkill;
class leagueTrialEffect;
class leaguetriallist;
class leagueTrialLV;
}

// The table of the league's trial. Look-ups return the first row that fits, or null.
class XMBossDPManager : public ModelBaseManager {
public:
    static XMBossDPManager* Instance();

    const league_trial::leaguetriallist& getData() const { return *m_table; }
    const league_trial::leagueTrialEffect* getTrialEffectById(int id) const; // a guard's special effect
    // `level` is the level of the trial's building.
    const league_trial::leagueTrialLV* getTrialLVByLevel(int level) const;
    const league_trial::leagueIspireSkill* getIspireSkill(int skillId) const;

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    XMBossDPManager();
    ~XMBossDPManager() override;

    std::unique_ptr<league_trial::leaguetriallist> m_table;
};
