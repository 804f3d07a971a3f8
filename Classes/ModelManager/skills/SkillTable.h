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

// Whether a material or an amount of experience is for the skills of generals or of pets.
enum eSkillUpItemType { kForGeneralSkills = 1, kForPetSkills = 2 };

// The table of generals' skills, and of the experience that all skills need. SkillManager derives from this class.
// Look-ups return the first row that fits, or else null, 0 or an empty text. Rows are valid until the next login or
// logout.
class SkillTable {
public:
    const skill::skillinfo* getSkillInfoById(int id) const;
    const skill::impactinfo* getImpactInfo(int id) const; // a lasting effect in battles

    // The total experience that a skill needs for this level. The table's number for level 1 has another meaning: it's
    // the experience that a skill gives when it's used as material.
    int getSkillExpByGradeAndLevel(int grade, int level, eSkillUpItemType whose) const;
    int skillUpgradeTopLevel(int grade) const;
    // The highest skill level that a player of this level can reach.
    int getLvupByUsrLv(int growId, int playerLevel) const;
    bool isMaterial(int itemId, eSkillUpItemType whose) const;
    int getItemExpById(int itemId) const; // if the table lists the item twice, the last row counts

    std::string getIconFullPath(int skillId) const;
    // The name of the frame around a skill's icon.
    static std::string getSkillKuangFullPath() { return "kk_jineng.png"; }
    static std::string getElementPath(int element);

    void parseSkillStaticData(const CProto::ZQCMD_CSC_RESOURCE_SYNSC& push); // replaces the table, or some of its rows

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
