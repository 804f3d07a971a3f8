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

// Both sides of a battle stand on a board of three rows of five. A position is row * 5 + column.
constexpr int kFormationColumns = 5;

// The table of battlefields: the maps on which formations stand, what opens a column's place for an assist, and the
// enemies that aren't generals. What the table lacks is null, 0 or an empty text.
class BattleMapManager : public ModelBaseManager {
public: // nothing in the game uses getArrayAttPlusStr
    static BattleMapManager* Instance();

    // Maps. Each offers 3, 4 or 5 positions: that's its type.
    int getMapTableLen() const;
    const battlemap::battlemapinfo* getBattleMapInfoById(int id) const;
    const battlemap::battlemapinfo* getBattleMapInfoByIndex(int index) const; // in the table's order
    std::vector<int> getMapGridInfoById(int id) const; // the positions that the map offers
    std::array<int, kFormationColumns> GetPosIdInBattleMap(int id) const; // as the table lists them; -1: none
    int getBattleMapType(int id) const { return int(getMapGridInfoById(id).size()); }
    int getBattleMapOpenLevel(int id) const;
    std::string getMapName(int id) const;
    std::string getMapDes(int id) const;
    std::string getMapIconName(int id) const;

    // A map's scene files for either side, and where a position is: the node that marks it, or its point.
    std::string getMapccbName(int id) const;
    std::string getEnemyMapccbName(int id) const;
    std::string getMapNodeName(int id, int n) const; // the node of the map's n-th position
    std::string getMapNodeNameByPosIndex(int id, int position) const;
    engine::Point GetPosInBattleMap(int id, int position, float scaleX, float scaleY, engine::Point origin = {}) const;

    // What a map adds to an attribute. Types: 0 attack, 1 defence, 2 health, 3 spirit, 4 speed.
    int getAttPlusValue(int id, int type) const;
    std::string getAttPlusStr(int id, int type) const;
    std::string getArrayAttPlusStr(int id) const; // all of them, or a text that says there's none

    const battlemap::assistinfo* getAssisInfoByIndex(int column) const;

    // Enemies, whose ids begin at 10000, and the paths of their pictures
    const battlemap::battlenpcinfo* getNpcInfoByIndex(int id) const;
    int getNpcElementType(int id) const; // the plain element for an unknown one
    std::string getModelFullPath(int id) const;
    std::string getBottomFullPath(int id) const; // the pedestal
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
