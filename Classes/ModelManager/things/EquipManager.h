#pragma once

#include "ModelManager/Lookup.h"
#include "ModelManager/ModelBaseManager.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace CProto {
struct ZQCMD_CSC_RESOURCE_SYNSC;
}
namespace equip {
class equipgradeinfo;
class equipinfo;
class equiplist;
class equipsoldreturnmaterial;
class equipsolidinfo;
}

// A general wears one piece of each type: in slot n, counted from 0, one of type n + 1.
enum EquipType { kAnyEquipType = -1, kWeapon = 1, kHat = 2, kClothes = 3, kAccessory = 4 };

// What the popup about a piece of equipment shows. Values that a mode doesn't need are left over from earlier popups.
struct TEquipDetailData {
    enum Mode { kOwn, kFromTable, kOthers };
    Mode mode = kOwn;
    int gridId = -1;
    int equipId = -1;
    int solidLevel = -1, gradeLevel = -1;
};

// Every kind of equipment that the game knows, and the steps of its two upgrades: strengthening ("solid" levels) and
// refining (grades). The steps are the same for all kinds of one type and quality.
class EquipManager : public ModelBaseManager {
public: // nothing in the game uses getEquipDataCount, getVersion or parseEquip
    static EquipManager* Instance();

    // Rows of the table; null: there's none.
    const equip::equipinfo* getEquipInfo(int id) const;
    const equip::equipsolidinfo* getEquipSolidInfo(int type, int quality, int level) const;
    const equip::equipgradeinfo* getEquipGradeInfo(int type, int quality, int grade) const;
    const equip::equipsoldreturnmaterial* getEquipSoldReturnMaterial(int type) const;
    std::vector<const equip::equipinfo*> getEquips() const; // in the table's order
    int getEquipDataCount() const;
    uint32_t getVersion() const;
    int getMaxSolidLevel(int type, int quality) const; // 0: there are no steps
    int getMaxGradeLevel(int type, int quality) const;

    // The resulting values of one piece. A step that the table lacks counts as nothing.
    int getAttrValue(const equip::equipinfo& kind, int solidLevel, int grade) const;
    int getSolidLevelCap(const equip::equipinfo& kind) const; // the highest level that the player's level allows
    int64_t getSolidCost(const equip::equipinfo& kind, int fromLevel, int toLevel) const; // silver
    int getRefinePercent(const equip::equipinfo& kind, int grade, uint32_t spirit) const; // 100 at the last grade
    int getSoldMaterialCount(const equip::equipinfo& kind, int grade, uint32_t spirit) const; // what a sale returns

    std::string getSmallIconFullPath(int id) const; // empty: unknown
    static std::string getEquipKuangFullPath(int slot); // the frame that an empty slot shows
    static std::string getEquipAttrString(int attribute, int value); // "Attack:+20"; empty for an unknown attribute

    void showMyEquipDetailView(int gridId);
    void showEquipOriginDetailView(int id);
    void showOthersEquipDetailView(int id, int solidLevel, int gradeLevel);
    const TEquipDetailData& getEquipDetailViewData() const { return m_detail; }
    int getcurEquipGridID() const { return m_refinedGrid; } // the piece that the refining screen works on
    void setcurEquipGridID(int gridId) { m_refinedGrid = gridId; }

    bool parseEquip(const CProto::ZQCMD_CSC_RESOURCE_SYNSC& message); // a new table, or rows for this one

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    // The steps of one upgrade, by type, quality and level.
    class Steps {
    public:
        void rebuild(auto& rows, auto keyOf); // sets each row's id to its key
        int positionOf(int type, int quality, int level) const;
        int highest(int type, int quality) const;

    private:
        PositionIndex<uint32_t> m_byKey;
        std::unordered_map<uint32_t, int> m_highest;
    };

    EquipManager();
    ~EquipManager() override;
    void rebuildEquipMap();
    void showDetail(const TEquipDetailData& detail);

    std::unique_ptr<equip::equiplist> m_table;
    PositionIndex<> m_byId;
    Steps m_solids, m_grades;
    TEquipDetailData m_detail;
    int m_refinedGrid = 0;
};
