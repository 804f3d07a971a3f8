#pragma once

#include "ModelManager/Lookup.h"

#include <memory>
#include <string>

namespace CProto {
struct ZQCMD_CSC_RESOURCE_SYNSC;
}
namespace skill {
class impactinfo;
class skillinfo;
class skilllist;
}

// Whose skills a material or an amount of experience is for.
enum eSkillUpItemType { kForGeneralSkills = 1, kForPetSkills = 2 };

// The skills of generals, and the experience that all skills need. A base of SkillManager. Look-ups return the first
// row that fits, else null, 0 or an empty text. Rows are valid until the next login or logout.
class SkillTable {
public: // nothing in the game uses parseSkillStaticData
    const skill::skillinfo* getSkillInfoById(int id) const;
    const skill::impactinfo* getImpactInfo(int id) const; // a lasting effect in a battle

    // The total experience at which that level is reached. For level 1, it's what such a skill is worth as material.
    int getSkillExpByGradeAndLevel(int grade, int level, eSkillUpItemType whose) const;
    int skillUpgradeTopLevel(int grade) const;
    int getLvupByUsrLv(int growId, int playerLevel) const; // the highest level that's open at that player level
    bool isMaterial(int itemId, eSkillUpItemType whose) const;
    int getItemExpById(int itemId) const; // unlike the others, uses the last row that fits

    std::string getIconFullPath(int skillId) const;
    static std::string getSkillKuangFullPath() { return "kk_jineng.png"; } // the frame around the icon
    static std::string getElementPath(int element);

    void parseSkillStaticData(const CProto::ZQCMD_CSC_RESOURCE_SYNSC& push); // a new table, or rows to merge

protected:
    SkillTable();
    ~SkillTable();
    void loadTable();
    void clearTable();

private:
    void index();

    std::unique_ptr<skill::skilllist> m_table;
    PositionIndex<> m_byId;
};
