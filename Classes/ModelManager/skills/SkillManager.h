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

// What the popup about a skill shows. Each way of opening it sets only what it needs; the rest keeps its old values.
struct TSkillDetailData {
    SkillDetailMode mode = kMySkill;
    BAGCELL_TYPE cell = BAGCELL_TYPE(0);
    int skillIndex = 0, ownerId = 0; // for the player's own; a general's or a pet's skill is given by its id
    int skillId = 0, level = 0; // for skills that aren't the player's own
    std::vector<int> values; // the numbers in the skill's description, at most four
};

// The skills that the player has for generals to wear, each known by its index, 0 to 255. Nothing is saved: the server
// sends everything after each login, and later what changes. Each list may remove records, so screens keep indexes.
class SkillManager : public ModelBaseManager, public SkillTable, public SkillUpgrade {
public: // nothing in the game uses filterSkillDataOfBornSkillID or getFilterSkillDataByIndex
    static constexpr int kAnyGrade = -1;
    static SkillManager* Instance();

    // In the order in which they came. Null when there's no such skill.
    int getDynamicDataSize() const;
    const skill::skilldata* getSkillDataByIndex(int position) const;
    const skill::skilldata* getSkillDataByDynamicIndex(int skillIndex) const;
    std::vector<const skill::skilldata*> getSkillDataByGrade(int grade, bool withEquipped) const;
    int getSkillCountById(int skillId) const; // those outside the formation
    bool isSkillEquipOn(int skillIndex) const; // a general of the formation wears it

    // Sorted: worn ones last; then the lower grade, the higher id, the lower level. Skills that the table lacks are
    // left out.
    void sortSkillItems(std::span<const int> exceptIndexes = {});
    void sortDynamicSkillAtQuality(int grade, bool onlyFree);
    int getSortSkillItemCount() const { return int(m_sorted.size()); }
    const skill::skilldata* getSortedSkillByIndex(int position) const; // null also for one that has gone since
    std::vector<int> sortSoldSkillItems() const; // the indexes of those that can be sold

    // Copies of all skills except some.
    void filtSkillDynamicData(std::span<const int> exceptIds);
    void filterSkillDataOfBornSkillID(int generalId); // without those that this general has by birth
    const skill::skilldata* getFilterSkillDataByIndex(int position) const;

    // The numbers in a skill's short description. If a general or a pet owns the skill, it's the owner that the popup
    // shows.
    std::vector<int> getAttPlusResultValue(SkillHolder holder, int skillIndex) const;
    std::string getSkillShortDesAttPlus(const std::string& format, SkillHolder holder, int skillIndex) const;

    // These reopen the popup about a skill.
    void showMySkillDataView(int skillIndex, BAGCELL_TYPE cell = kNoCell, int ownerId = -1);
    void showMyPetSkillDataView(int skillId, BAGCELL_TYPE cell, int pet) { showMySkillDataView(skillId, cell, pet); }
    void showSkillOriginDataView(int skillId, BAGCELL_TYPE cell = kNoCell);
    void showPetSkillOriginDataView(int skillId) { showSkillOriginDataView(skillId, kPetDefaultSkillCell); }
    void showOthersSkillDataView(int skillId, int level, std::span<const int> values = {});
    const TSkillDetailData& getSkillDetailViewData() const { return m_detail; }

    void parseSkillData(const CProto::ZQCMD_CSC_SKILL_DATASC& list);
    void dropMissing(); // after a reconnect, drops what the server hasn't sent again
    void addSkillDynamicData(const CProto::stSkill& skill); // also changes or removes a skill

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
    std::vector<int> m_sorted; // indexes
    TSkillDetailData m_detail;
};
