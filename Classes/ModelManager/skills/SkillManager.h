#pragma once

#include "ModelManager/BagCell.h"
#include "ModelManager/ModelBaseManager.h"
#include "ModelManager/skills/SkillTable.h"
#include "ModelManager/skills/SkillUpgrade.h"

#include <span>

namespace CProto {
struct stSkill;
struct ZQCMD_CSC_SKILL_DATASC;
}
namespace skill {
class skillDynamiclist;
}

enum SkillDetailMode { kMySkill, kSkillOfTable, kOthersSkill };

// What the popup about a skill shows. Each show function sets only the fields that its mode needs. The others keep
// their old values.
struct TSkillDetailData {
    SkillDetailMode mode = kMySkill;
    BAGCELL_TYPE cell = BAGCELL_TYPE(0);
    // `skillIndex` is the index of a skill in the bag. For a general's or a pet's own skill, it's the skill's id, and
    // `ownerId` is the id of the general or the pet.
    int skillIndex = 0, ownerId = 0;
    int skillId = 0, level = 0; // for skills that don't belong to the player
    std::vector<int> values; // up to four numbers for the skill's description
};

// The skills that the player owns and can give to generals. The server identifies each by an index from 0 to 255.
// Nothing is saved on the device. The server sends all skills after a login, and later sends only those that changed. A
// message can remove records, so screens should keep indexes instead of pointers.
class SkillManager : public ModelBaseManager, public SkillTable, public SkillUpgrade {
public:
    static constexpr int kAnyGrade = -1;
    static SkillManager* Instance();

    // The skills in the order in which they arrived. Null if there's no such skill.
    int getDynamicDataSize() const;
    const skill::skilldata* getSkillDataByIndex(int position) const;
    const skill::skilldata* getSkillDataByDynamicIndex(int skillIndex) const;
    std::vector<const skill::skilldata*> getSkillDataByGrade(int grade, bool withEquipped) const;
    int getSkillCountById(int skillId) const; // skills in the formation aren't counted
    bool isSkillEquipOn(int skillIndex) const; // whether a general in the formation has the skill

    // A sorted list of skills. Skills in the formation come after all others. Both groups are sorted by grade, the
    // lowest first. Skills of equal grade are sorted by id, the highest first, and then by level. Unknown skills are
    // left out.
    void sortSkillItems(std::span<const int> exceptIndexes = {});
    void sortDynamicSkillAtQuality(int grade, bool onlyFree);
    int getSortSkillItemCount() const { return int(m_sorted.size()); }
    // Null if there's no such row, or if the skill was removed after the sorting.
    const skill::skilldata* getSortedSkillByIndex(int position) const;
    std::vector<int> sortSoldSkillItems() const; // the indexes of the skills that can be sold

    // Puts all skills except `exceptIds` into the list that getFilterSkillDataByIndex reads.
    void filtSkillDynamicData(std::span<const int> exceptIds);
    void filterSkillDataOfBornSkillID(int generalId); // puts in all skills except those that this general has by birth
    const skill::skilldata* getFilterSkillDataByIndex(int position) const;

    // The numbers in a skill's short description. For a general's or a pet's own skill, this only works while the popup
    // about that skill is open.
    std::vector<int> getAttPlusResultValue(SkillHolder holder, int skillIndex) const;
    std::string getSkillShortDesAttPlus(const std::string& format, SkillHolder holder, int skillIndex) const;

    // These open the popup about a skill. If it's open already, they reopen it.
    void showMySkillDataView(int skillIndex, BAGCELL_TYPE cell = kNoCell, int ownerId = -1);
    void showMyPetSkillDataView(int skillId, BAGCELL_TYPE cell, int pet) { showMySkillDataView(skillId, cell, pet); }
    void showSkillOriginDataView(int skillId, BAGCELL_TYPE cell = kNoCell);
    void showPetSkillOriginDataView(int skillId) { showSkillOriginDataView(skillId, kPetDefaultSkillCell); }
    void showOthersSkillDataView(int skillId, int level, std::span<const int> values = {});
    const TSkillDetailData& getSkillDetailViewData() const { return m_detail; }

    void parseSkillData(const CProto::ZQCMD_CSC_SKILL_DATASC& list);
    void dropMissing(); // called after a reconnect; drops the skills that the server hasn't sent again
    void addSkillDynamicData(const CProto::stSkill& skill); // adds, changes or removes a skill

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    SkillManager();
    ~SkillManager() override;
    template <class Fits>
    std::vector<int> sortedIndexes(Fits fits) const;
    void showDetail(SkillDetailMode mode);

    std::unique_ptr<skill::skillDynamiclist> m_skills, m_filtered;
    std::vector<int> m_sorted; // the sorted list; has each skill's index in the bag
    TSkillDetailData m_detail;
};
