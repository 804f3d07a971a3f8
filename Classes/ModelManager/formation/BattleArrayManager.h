#pragma once

#include "ModelManager/formation/BattleMapManager.h"
#include "ModelManager/formation/FormationSeat.h"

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
// Stands in for the assistant's id if the player hasn't unlocked the column's place for an assistant.
constexpr int kAssistLocked = -2;

// The player's formation: five columns, each with a fighting general, an assistant, their equipment and a skill.
//
// There are two copies. The confirmed formation is the one that the server knows, and all features use it. The
// formation's screens change the edited formation and upload it. If the server accepts the edited formation, it becomes
// the confirmed one. If not, the edits are dropped.
//
// The id -1 stands for no general, no equipment or no map. A column's record is null until the server has sent it. The
// record's two lists of equipment always have four entries.
class BattleArrayManager : public ModelBaseManager {
public:
    static BattleArrayManager* Instance();
    using Generals = std::array<int, kFormationColumns>; // the generals' ids by column

    // The confirmed formation.
    const battleArray::battleArrayGridData* getBackupBattleGeneral(int column) const;
    int getBattleGeneralId(int column) const;
    int getAssistGeneralId(int column) const;
    int getBattleGeneralEquipId(int slot, int column) const; // the id of the equipment's place in the bag
    int getYuanhuEquipId(int slot, int column) const;
    bool isYuanHuGridOpened(int column) const { return getAssistGeneralId(column) != kAssistLocked; }
    bool isGeneralOnBattle(int generalId) const;
    int isAnyGeneralsYuanhu(int generalId) const; // the general whom this one assists; -1 if there's none
    int getBattleMapId() const { return m_battleMapId; }

    // The edited formation.
    const battleArray::battleArrayGridData* getNewBattleGeneral(int column) const;
    int getNewBattleGeneralId(int column) const;
    int getNewBattleMapId() const { return m_newBattleMapId; }
    void setNewBattleMapId(int id) { m_newBattleMapId = id; }
    // Sets the fighting general or the assistant of a column. Doesn't check that the assistant's place is unlocked,
    // since the formation's screens don't offer locked places.
    void updateBattleGeneralManIndex(int role, int generalId, int column);
    void removeBattleAssist(int column); // also removes the assistant's equipment
    void exChangeBattleGeneralData(int a, int b, bool assistOnly);
    // Puts the chosen general into the column, and uploads the formation. But if the player has also chosen a new map,
    // the formation is only uploaded later, together with the map.
    void sendChangeGeneral(int column, int generalId);
    void autoArrayGenerals(); // puts in the player's best generals, row by row
    bool isBattleArrayDataChanged() const; // whether the edited map or generals differ from the confirmed ones
    void dropEdits();

    // The generals of the confirmed or the edited formation.
    Generals getBattleGeneralIndex(bool edited) const;
    Generals getAssistGeneralIndex(bool edited) const;

    // Returns the type of the formation's joint attack. It's the most frequent element (an ElementId) among the
    // generals, or 0 if there's a tie.
    int getLianxiejiType(bool confirmed) const;
    static std::string getLianxiejiIconFullPath(int type); // the path of a scene file
    static int getLianxiejiNameStrId(int type);

    // Looks for a general who could wear better equipment, and stores their column. The column is negative if there's
    // no such general.
    bool bBattleArrayEquipGuid();
    int battleArrayEquipGuid_ColumIndex() const { return m_equipGuidColumIndex; }

    // The ids of the formation maps that the player can use, and of those that the player will get at higher levels.
    // Both lists are sorted by the level at which a map opens.
    int getAvalibleMapLen() const { return int(m_availableMaps.size()); }
    int getAvaliableMapByIndex(int index) const;
    int getarrayIdIndexInAvaliableArray(int mapId) const;
    int getNotAvalibleMapLen() const { return int(m_notAvailableMaps.size()); }
    int getnotAvaliableMapByIndex(int index) const;

    // The place in the formation that the player is changing. Popups in which the player fills this place take it in
    // `init`, and keep it.
    void setChangedSeat(FormationSeat seat) { m_changedSeat = seat; }
    FormationSeat getChangedSeat() const { return m_changedSeat; }
    void setChangeGeneralListType(int role) { m_changedSeat.role = role; }
    int getChangeGeneralListType() const { return m_changedSeat.role; }
    void setCurrentChangeManColumIndex(int column) { m_changedSeat.column = column; }
    int getCurrentChangeManColumIndex() const { return m_changedSeat.column; }

    // The opponent with whose formation the player compares their own.
    struct Opponent {
        int kind = -1; // 0 for a stage of the campaign, 1 for an enemy in the tower
        int id = -1;
    };
    void setBattleArrayCmpDlgType(int kind, int id) { m_opponent = { kind, id }; }
    Opponent getBattleArrayCmpDlgType() const { return m_opponent; }

    // Flags for the formation's screens. The screen that reads a flag also clears it. `m_staysAsItWas` is set if the
    // server has refused a change or has only sent the same formation again.
    bool m_arrayReceived = false, m_changeAccepted = false, m_staysAsItWas = false;
    // Whether the server's last message has changed the equipment in each slot, and the skill. These flags are only
    // about the general whose equipment the player is editing.
    std::array<bool, kEquipSlots> m_equipChanged {};
    bool m_skillChanged = false;
    void resetEquipSkillChangeFlag();

    // If the message has a new formation, all edits are dropped.
    void parseBattleGeneralsData(const CProto::ZQCMD_SC_USERGENERAL_BATTLEARRAYSC& message);
    // Copies the edited formation to `upload`. Before that, removes the generals from columns that the new map doesn't
    // have.
    void setNewDataUptoserverBattleArray(CProto::stBattleArray& upload);
    void parseChangeResult(const CProto::ZQCMD_SC_USERGENERAL_BATTLEARRAY_CHANGE_RETSC& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    struct Column;

    BattleArrayManager();
    ~BattleArrayManager() override;
    bool takeColumns(const CProto::stBattleArray& formation); // returns true if the columns have changed
    void listLockedMaps();

    std::vector<Column> m_backupGrids, m_newGrids; // the confirmed and the edited formation
    int m_battleMapId = -1, m_newBattleMapId = -1;
    std::vector<int> m_availableMaps, m_notAvailableMaps;

    FormationSeat m_changedSeat;
    Opponent m_opponent;
    int m_equipGuidColumIndex = -1;
};
