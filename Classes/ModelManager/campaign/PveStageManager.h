#pragma once

#include "ModelManager/Lookup.h"

#include <memory>

namespace CProto {
struct TableUpdate;
}
namespace stage {
class awardinfo;
class battlefightinfo;
class battleinfo;
class depleteinfo;
class npc_pos_info;
class stageinfo;
class stagelist;
}

// The table of all stages, the campaign's and the adventures', with their costs, awards and enemies. PveManager owns
// it. Rows are valid until the table is read again or the server sends another; null: there's no such row.
class PveStageManager {
public: // nothing in the game uses getStageVersion or getNpcArrayInfoByIndex
    PveStageManager();
    ~PveStageManager();

    const stage::stageinfo* getStageById(int id) const;
    const stage::depleteinfo* getDepleteById(int id) const;
    const stage::awardinfo* getAwardById(int id) const;
    int getStageVersion() const;

    // A battle is a series of fights. Its id is that of the first fight.
    int getBattleIdByStageId(int stageId) const; // -1: no such stage
    const stage::battleinfo* getNpcArrayInfoByID(int battleId) const;
    const stage::battleinfo* getNpcArrayInfoByIndex(int position) const;
    int getNpcArrayID(int battleId, int fight) const; // the enemy's formation map, or -1
    const stage::npc_pos_info* getNpcPosInfo(int battleId, int npc, int fight) const;

    void readStageData();
    // The server's table replaces this one, or is merged into it. A damaged one changes nothing.
    void parseDymic_StageData(const CProto::TableUpdate& update);
    void ReleaseData();

private:
    const stage::battlefightinfo* getFight(int battleId, int fight) const;
    void merge(const stage::stagelist& rows);
    void rebuildStageMap();

    std::unique_ptr<stage::stagelist> m_stageTable;
    PositionIndex<> m_stageMap, m_depleteMap, m_awardMap;
};
