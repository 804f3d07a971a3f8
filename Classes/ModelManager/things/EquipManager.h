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

// Types of equipment. A general wears one piece of each type. Slot n, counted from 0, is for type n + 1.
enum EquipType { kAnyEquipType = -1, kWeapon = 1, kHat = 2, kClothes = 3, kAccessory = 4 };

// What the popup about a piece of equipment shows. Fields that the current mode doesn't use may have values from
// earlier popups.
struct TEquipDetailData {
    enum Mode { kOwn, kFromTable, kOthers };
    Mode mode = kOwn;
    int gridId = -1;
    int equipId = -1;
    int solidLevel = -1, gradeLevel = -1;
};

// The table of equipment, with the steps of its two upgrades: strengthening ("solid" levels) and refining (grades).
// Equipment of the same type and quality has the same steps.
class EquipManager : public ModelBaseManager {
public:
    static EquipManager* Instance();

    // Rows of the table. Null if there's no such row.
    const equip::equipinfo* getEquipInfo(int id) const;
    const equip::equipsolidinfo* getEquipSolidInfo(int type, int quality, int level) const;
    const equip::equipgradeinfo* getEquipGradeInfo(int type, int quality, int grade) const;
    const equip::equipsoldreturnmaterial* getEquipSoldReturnMaterial(int type) const;
    std::vector<const equip::equipinfo*> getEquips() const; // in the order of the table
    int getEquipDataCount() const;
    uint32_t getVersion() const;
    int getMaxSolidLevel(int type, int quality) const; // 0 if this equipment can't be upgraded
    int getMaxGradeLevel(int type, int quality) const;

    // Values of one piece of equipment. `kind` is its row in the table. Levels and grades that the table doesn't list
    // add nothing to the attribute or the price.
    int getAttrValue(const equip::equipinfo& kind, int solidLevel, int grade) const;
    int getSolidLevelCap(const equip::equipinfo& kind) const; // the highest level that the player's own level allows
    int64_t getSolidCost(const equip::equipinfo& kind, int fromLevel, int toLevel) const; // the price in silver
    // The progress to the next grade in percent; 100 at the last grade.
    int getRefinePercent(const equip::equipinfo& kind, int grade, uint32_t spirit) const;
    // How many materials the player gets back for selling the equipment.
    int getSoldMaterialCount(const equip::equipinfo& kind, int grade, uint32_t spirit) const;

    std::string getSmallIconFullPath(int id) const; // empty if the id is unknown
    static std::string getEquipKuangFullPath(int slot); // the frame that an empty slot shows
    // A text such as "Attack:+20". Empty for an unknown attribute.
    static std::string getEquipAttrString(int attribute, int value);

    void showMyEquipDetailView(int gridId);
    void showEquipOriginDetailView(int id);
    void showOthersEquipDetailView(int id, int solidLevel, int gradeLevel);
    const TEquipDetailData& getEquipDetailViewData() const { return m_detail; }
    int getcurEquipGridID() const { return m_refinedGrid; } // the equipment that's open on the refining screen
    void setcurEquipGridID(int gridId) { m_refinedGrid = gridId; }

    // Returns false if the message is damaged, or is about another table.
    bool parseEquip(const CProto::ZQCMD_CSC_RESOURCE_SYNSC& message);

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    // Finds the row for a type, a quality and a level of equipment. `m_solids` finds the levels of strengthening, and
    // `m_grades` finds the grades of refining.
    class Steps {
    public:
        void rebuild(auto& rows, auto keyOf); // indexes the rows, and replaces each row's id by its key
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
