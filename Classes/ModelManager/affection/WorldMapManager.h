#pragma once

#include "ModelManager/ModelBaseManager.h"

#include <array>
#include <memory>

namespace CProto {
struct ZQCMD_SC_SCENARIO_SYNSC;
}
namespace scenario {
class scenarioInfo;
class scenariolist;
}
namespace worldmap {
class scenariodata;
class scenariolist;
}

// The kinds of limited-time events at places of the world map. The server sends them as `stage_type`.
enum ScenarioEvent : int { kBossEvent = 1, kStoryEvent = 2, kDateEvent = 3 };

// The world map on which the player visits generals. The table has the places ("scenarios") and the generals who live
// there, and the server sends the state of each place. Look-ups return the first record that fits, or null. Nothing is
// stored on the device.
class WorldMapManager : public ModelBaseManager {
public:
    static WorldMapManager* Instance();

    // The table of places, in the order of the map.
    const scenario::scenariolist& getWorldMapInfoList() const { return *m_table; }
    unsigned getVersion() const;
    const scenario::scenarioInfo* getScenarioInfoById(int id) const;
    const scenario::scenarioInfo* getScenarioInfoByGeneralId(int general) const; // the place where the general lives
    int getScenarioIdByIndex(int index) const; // -1 if there's none

    // The state of the places for this player. A place is closed until the server reports it.
    const worldmap::scenariodata* getScenarioDataById(int id) const;
    bool isScenarioOpen(int id) const;
    int getOpenedScenarioNum() const;
    bool isHasFriendDrops() const; // whether there's something to pick up from friends at any place

    // The number of open events of a type (ScenarioEvent). The server's number includes expired events, so the map's
    // screen subtracts them: it calls clearDec, and then decEventNum for each expired event.
    int getEventNum(int type) const;
    void setEventNum(int type, int count);
    void decEventNum(int type);
    void clearDec() { m_expired = {}; }

    // Updates only the places that the message contains.
    void parseSenarioSyn_dynamic(const CProto::ZQCMD_SC_SCENARIO_SYNSC& sync);

    int saveLocalData() override { return 0; }
    int readLocalData() override; // also forgets the states of the places
    void ReleaseData() override;

private:
    WorldMapManager();
    ~WorldMapManager() override;

    std::unique_ptr<scenario::scenariolist> m_table;
    std::unique_ptr<worldmap::scenariolist> m_state;
    std::array<int, kDateEvent + 1> m_expired {}; // the number of expired events of each type (ScenarioEvent)
};
