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

// What waits at a place for a limited time: a hidden stage's `stage_type`.
enum ScenarioEvent : int { kBossEvent = 1, kStoryEvent = 2, kDateEvent = 3 };

// The world map of affection: its places ("scenarios"), who lives there, and each place's state for this player, which
// the server sends. Look-ups return the first record that fits, or null. Nothing is stored on the device.
class WorldMapManager : public ModelBaseManager {
public: // nothing in the game uses getVersion or getOpenedScenarioNum
    static WorldMapManager* Instance();

    // The table, in the order of the map
    const scenario::scenariolist& getWorldMapInfoList() const { return *m_table; }
    unsigned getVersion() const;
    const scenario::scenarioInfo* getScenarioInfoById(int id) const;
    const scenario::scenarioInfo* getScenarioInfoByGeneralId(int general) const; // where the general lives
    int getScenarioIdByIndex(int index) const; // -1: none

    // The player's places. Those that the server hasn't reported are closed.
    const worldmap::scenariodata* getScenarioDataById(int id) const;
    bool isScenarioOpen(int id) const;
    int getOpenedScenarioNum() const;
    bool isHasFriendDrops() const; // at any place

    // How many events of a ScenarioEvent are still open. The server sends the number of all events. The map's screen
    // subtracts those that it finds expired, and restarts that count whenever it's built.
    int getEventNum(int type) const;
    void setEventNum(int type, int count);
    void decEventNum(int type);
    void clearDec() { m_expired = {}; }

    void parseSenarioSyn_dynamic(const CProto::ZQCMD_SC_SCENARIO_SYNSC& sync); // updates only the places in it

    int saveLocalData() override { return 0; }
    int readLocalData() override; // forgets the player's places
    void ReleaseData() override;

private:
    WorldMapManager();
    ~WorldMapManager() override;

    std::unique_ptr<scenario::scenariolist> m_table;
    std::unique_ptr<worldmap::scenariolist> m_state;
    std::array<int, kDateEvent + 1> m_expired {}; // by ScenarioEvent
};
