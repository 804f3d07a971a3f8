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

// The table of all stages of the campaign and the adventures, with their costs, awards and enemies. PveManager owns it.
// Rows are valid until the table is read again or the server sends a new one. Functions return null if there's no such
// row.
class PveStageManager {
public:
    PveStageManager();
    ~PveStageManager();

    const stage::stageinfo* getStageById(int id) const;
    const stage::depleteinfo* getDepleteById(int id) const;
    const stage::awardinfo* getAwardById(int id) const;
    int getStageVersion() const;

    // A battle is a series of fights. Its id is the id of its first fight.
    int getBattleIdByStageId(int stageId) const; // -1 if there's no such stage
    const stage::battleinfo* getNpcArrayInfoByID(int battleId) const;
    const stage::battleinfo* getNpcArrayInfoByIndex(int position) const;
    int getNpcArrayID(int battleId, int fight) const; // the id of the enemy's formation map; -1 if there's none
    const stage::npc_pos_info* getNpcPosInfo(int battleId, int npc, int fight) const;

    void readStageData();
    // Replaces the table with the server's, or merges the server's rows into it. Damaged data is ignored.
    void parseDymic_StageData(const CProto::TableUpdate& update);
    void ReleaseData();

private:
    const stage::battlefightinfo* getFight(int battleId, int fight) const;
    void merge(const stage::stagelist& rows);
    void rebuildStageMap();

    std::unique_ptr<stage::stagelist> m_stageTable;
    PositionIndex<> m_stageMap, m_depleteMap, m_awardMap;
};
