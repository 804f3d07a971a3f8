#pragma once

#include "engine/base/geometry.h"
#include "ModelManager/ModelBaseManager.h"

#include <array>
#include <memory>
#include <string>
#include <vector>

namespace battlemap {
class assistinfo;
class battlemapinfo;
class battlenpcinfo;
}

// Each side of a battle stands on a board with three rows and five columns. A position is row * 5 + column.
constexpr int kFormationColumns = 5;

// The table of formation maps. It also has the conditions that unlock a column's place for an assistant, and the
// enemies that aren't generals. If the table has no such row, functions return null, 0 or an empty text.
class BattleMapManager : public ModelBaseManager {
public:
    static BattleMapManager* Instance();

    // Maps. A map has 3, 4 or 5 positions for generals, and this number is the map's type.
    int getMapTableLen() const;
    const battlemap::battlemapinfo* getBattleMapInfoById(int id) const;
    const battlemap::battlemapinfo* getBattleMapInfoByIndex(int index) const; // `index` is the position in the table
    std::vector<int> getMapGridInfoById(int id) const; // the positions that generals can take on this map
    // The map's positions as the table lists them. Unused entries are -1.
    std::array<int, kFormationColumns> GetPosIdInBattleMap(int id) const;
    int getBattleMapType(int id) const { return int(getMapGridInfoById(id).size()); }
    int getBattleMapOpenLevel(int id) const;
    std::string getMapName(int id) const;
    std::string getMapDes(int id) const;
    std::string getMapIconName(int id) const;

    // A map's scene files for the player's and the enemy's side. The other functions find a position on the map, either
    // as the name of its node or as a point.
    std::string getMapccbName(int id) const;
    std::string getEnemyMapccbName(int id) const;
    std::string getMapNodeName(int id, int n) const; // the node of the map's n-th position, counted from 0
    std::string getMapNodeNameByPosIndex(int id, int position) const;
    engine::Point GetPosInBattleMap(int id, int position, float scaleX, float scaleY, engine::Point origin = {}) const;

    // How much a map adds to an attribute. `type` is 0 for attack, 1 defence, 2 health, 3 spirit, 4 speed.
    int getAttPlusValue(int id, int type) const;
    std::string getAttPlusStr(int id, int type) const;
    std::string getArrayAttPlusStr(int id) const; // lists all bonuses, or says that there are none

    const battlemap::assistinfo* getAssisInfoByIndex(int column) const;

    // Enemies that aren't generals. Their ids start at 10000. The path functions return the paths of pictures.
    const battlemap::battlenpcinfo* getNpcInfoByIndex(int id) const;
    int getNpcElementType(int id) const; // kElementPlain if the enemy is unknown
    std::string getModelFullPath(int id) const;
    std::string getBottomFullPath(int id) const; // the pedestal under the enemy
    std::string getBottomLieFullPath(int id, int crack) const;
    std::string getBottomIconFullPath(int id) const;

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    struct Table;

    BattleMapManager();
    ~BattleMapManager() override;
    const battlemap::battlemapinfo& mapOrBlank(int id) const;

    std::unique_ptr<Table> m_table;
};
