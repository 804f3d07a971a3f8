#pragma once

#include "ModelManager/skills/SkillTable.h"

#include <vector>

namespace CProto {
struct stSkillData;
}
namespace pet {
class petSkillInfo;
}
namespace skill {
class skilldata;
}

// Which skill is meant.
enum SkillHolder { kSkillOfBag, kBornSkill, kAssistSkill, kSkillOfPet };

struct SkillUpgradeData {
    SkillHolder kind = kSkillOfBag;
    int ownerId = -1; // a general or a pet
    int skillIndex = -1; // in the bag; for an owner's skill, its id
};

// Identifies one material among all others of its kind.
struct TUnionID {
    int index = 0; // the server's name for it: an item's grid in the bag, a skill's index
    int id = 0; // in its table
    int piece = 0; // a skill's index again; for an item, 100 * its grid + its place in the stack

    bool operator==(const TUnionID&) const = default;
};

enum SkillMaterialKind { kSkillAsMaterial, kItemAsMaterial };

struct SkillMaterialData {
    TUnionID id;
    int exp = 0;
    SkillMaterialKind kind = kSkillAsMaterial;
    int quality = 0;

    bool operator==(const SkillMaterialData& other) const { return id == other.id && kind == other.kind; }
};

struct SkillUpgradeResult {
    int result = 0; // 1: it worked
    int value = -1;
};

// Feeding items and other skills to a skill: which one, what's on offer, what the player has picked. A base of
// SkillManager. Nothing in the game uses getSkillMaterialList_Except.
class SkillUpgrade {
public:
    static constexpr int kMostMaterials = 5; // in one request
    using Materials = std::vector<SkillMaterialData>;

    void setSkillUpgradeData(const SkillUpgradeData& which); // also clears the chosen materials
    const SkillUpgradeData& getSkillUpgradeData() const { return m_which; }
    const skill::skilldata* getCurSkillUpData() const; // a skill of the bag or a born one; null for other kinds

    // The offer, each list with its best first. A stack is offered piece by piece; pets take no skills.
    void getMaterialList(); // rebuilds it, and drops choices that are no longer on offer
    int getMaterialListCount() const { return int(m_items.size() + m_skills.size()); }
    const Materials& getMaterialList_item() const { return m_items; }
    const Materials& getMaterialList_skill() const { return m_skills; }
    void getSkillMaterialList_Except(); // removes what's picked from the offer

    // The choice, in the order of picking. The screen has to respect kMostMaterials.
    const Materials& getMaterialList_select() const { return m_chosen; }
    bool addSkillMaterialData(const SkillMaterialData& material); // false: it's picked already
    bool eraseSkillMaterialData(SkillMaterialData material); // false: it isn't picked
    void clearSkillMaterialData() { m_chosen.clear(); }
    void setSkillUpgradeDataAuto(); // picks the cheapest, items first, until more would be wasted
    int getSelectMatExp() const;
    bool checkSelectMatGrade() const; // a precious skill is among them: the screen asks first

    // Whether the skill may be upgraded. If not, a tip says why.
    static bool checkSkillUpgrade(const skill::skilldata* skill, const skill::skillinfo* info);
    bool checkCurSkillUpgrade() const; // always true for a pet's skill

    // Whether that much experience would take the skill beyond the highest level that the player's level allows.
    static bool checkUpgradeOver(int exp, const skill::skilldata* skill, const skill::skillinfo* info);
    static bool checkUpgradeOver_pet(int exp, const pet::petSkillInfo* info, const CProto::stSkillData* skill);
    bool checkCurSklUpOver(eSkillUpItemType whose) const; // with the current choice

    // The server's last answer.
    const SkillUpgradeResult& getSkillUpgradeResult() const { return m_result; }
    void setSkillUpgradeResult(SkillUpgradeResult result) { m_result = result; }

private:
    void offerItems();
    void offerSkills();

    SkillUpgradeData m_which;
    Materials m_items, m_skills, m_chosen;
    SkillUpgradeResult m_result;
};
