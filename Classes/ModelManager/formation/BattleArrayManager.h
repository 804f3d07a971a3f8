#pragma once

#include "ModelManager/formation/BattleMapManager.h"

#include <array>
#include <string>
#include <vector>

namespace battleArray {
class battleArrayGridData;
}
namespace CProto {
struct stBattleArray;
struct ZQCMD_SC_USERGENERAL_BATTLEARRAY_CHANGE_RETSC;
struct ZQCMD_SC_USERGENERAL_BATTLEARRAYSC;
}

constexpr int kEquipSlots = 4; // slot n takes equipment of type n + 1
constexpr int kAssistLocked = -2; // in place of an assist's id: the player hasn't paid for that place yet

// The two places of a column.
enum FormationRole { kFightingGeneral = 0, kAssistGeneral = 1 };

// The player's formation: five columns, each with a fighting general, an assist, their equipment and a skill.
//
// There are two copies. The confirmed one is the server's, and every feature reads it. The formation's screens change
// the edited one and upload it. If the server accepts it, it becomes the confirmed one; otherwise the edits are
// dropped. An id of -1 means none. A column's record is null until the server has sent it, and both of its lists of
// equipment always have four entries.
class BattleArrayManager : public ModelBaseManager {
public: // nothing in the game uses getAssistGeneralId or isYuanHuGridOpened
    static BattleArrayManager* Instance();
    using Generals = std::array<int, kFormationColumns>; // ids, by column

    // The confirmed formation
    const battleArray::battleArrayGridData* getBackupBattleGeneral(int column) const;
    int getBattleGeneralId(int column) const;
    int getAssistGeneralId(int column) const;
    int getBattleGeneralEquipId(int slot, int column) const; // a grid of the bag
    int getYuanhuEquipId(int slot, int column) const;
    bool isYuanHuGridOpened(int column) const { return getAssistGeneralId(column) != kAssistLocked; }
    bool isGeneralOnBattle(int generalId) const;
    int isAnyGeneralsYuanhu(int generalId) const; // the general whom this one assists
    int getBattleMapId() const { return m_battleMapId; }

    // The edited formation
    const battleArray::battleArrayGridData* getNewBattleGeneral(int column) const;
    int getNewBattleGeneralId(int column) const;
    int getNewBattleMapId() const { return m_newBattleMapId; }
    void setNewBattleMapId(int id) { m_newBattleMapId = id; }
    void updateBattleGeneralManIndex(int role, int generalId, int column); // check isYuanHuGridOpened first
    void removeBattleAssist(int column); // also removes the assist's equipment
    void exChangeBattleGeneralData(int a, int b, bool assistOnly);
    void sendChangeGeneral(int column, int generalId); // puts in a chosen general; uploads this unless the map is new
    void autoArrayGenerals(); // puts in the player's best generals, row by row
    bool isBattleArrayDataChanged() const; // the map differs from the confirmed one, or the generals do
    void updateNewBattleArrayDataByBackData(); // drops all edits except the choice of the map
    void dropEdits(); // drops all edits and the choice of the map

    // Either copy
    Generals getBattleGeneralIndex(bool edited) const;
    Generals getAssistGeneralIndex(bool edited) const;

    // The type of the joint attack is the element that most generals have; 0 if no single element leads.
    int getLianxiejiType(bool confirmed) const;
    static std::string getLianxiejiIconFullPath(int type); // a scene file
    static int getLianxiejiNameStrId(int type);

    // Looks for a general who could wear something better, and remembers the column; negative: there's none.
    bool bBattleArrayEquipGuid();
    int battleArrayEquipGuid_ColumIndex() const { return m_equipGuidColumIndex; }

    // Ids of the maps that the player has and of those that come with higher levels, the lowest level first
    int getAvalibleMapLen() const { return int(m_availableMaps.size()); }
    int getAvaliableMapByIndex(int index) const;
    int getarrayIdIndexInAvaliableArray(int mapId) const;
    int getNotAvalibleMapLen() const { return int(m_notAvailableMaps.size()); }
    int getnotAvaliableMapByIndex(int index) const;

    // The place that is being changed: a FormationRole, or -1 for neither, and a column
    void setChangeGeneralListType(int role) { m_changeGeneralListType = role; }
    int getChangeGeneralListType() const { return m_changeGeneralListType; }
    void setCurrentChangeManColumIndex(int column) { m_changeManColumIndex = column; }
    int getCurrentChangeManColumIndex() const { return m_changeManColumIndex; }

    // The opponent with whom the formation is compared
    struct Opponent {
        int kind = -1; // 0 a stage of the campaign, 1 an enemy in the tower
        int id = -1;
    };
    void setBattleArrayCmpDlgType(int kind, int id) { m_opponent = { kind, id }; }
    Opponent getBattleArrayCmpDlgType() const { return m_opponent; }

    // What has happened since the screens last looked. They clear these flags themselves. `m_staysAsItWas` means that a
    // change was refused, or that the server has only sent the same formation again.
    bool m_arrayReceived = false, m_changeAccepted = false, m_staysAsItWas = false;
    std::array<bool, kEquipSlots> m_equipChanged {}; // slots that the last formation has changed at the current place
    bool m_skillChanged = false;
    void resetEquipSkillChangeFlag();

    void parseBattleGeneralsData(
        const CProto::ZQCMD_SC_USERGENERAL_BATTLEARRAYSC& message); // a new formation drops all edits
    void setNewDataUptoserverBattleArray(CProto::stBattleArray& upload); // first empties the columns that the map lacks
    void parseChangeResult(const CProto::ZQCMD_SC_USERGENERAL_BATTLEARRAY_CHANGE_RETSC& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    struct Column;

    BattleArrayManager();
    ~BattleArrayManager() override;
    bool takeColumns(const CProto::stBattleArray& formation); // returns whether they have changed
    void listLockedMaps();

    std::vector<Column> m_backupGrids, m_newGrids; // the confirmed formation, and the one being edited
    int m_battleMapId = -1, m_newBattleMapId = -1;
    std::vector<int> m_availableMaps, m_notAvailableMaps;

    int m_changeGeneralListType = kFightingGeneral, m_changeManColumIndex = -1;
    Opponent m_opponent;
    int m_equipGuidColumIndex = -1;
};
