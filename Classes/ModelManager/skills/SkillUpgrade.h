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

// Where a skill belongs: in the bag, to a general, or to a pet.
enum SkillHolder { kSkillOfBag, kBornSkill, kAssistSkill, kSkillOfPet };

struct SkillUpgradeData {
    SkillHolder kind = kSkillOfBag;
    int ownerId = -1; // the id of a general or a pet; -1 for a skill in the bag
    int skillIndex = -1; // the skill's index in the bag; for a skill of a general or a pet, the skill's id
};

// Identifies one piece of material among all pieces of the same kind.
struct TUnionID {
    int index = 0; // the item's grid in the bag, or the skill's index
    int id = 0; // the id in the table of items or skills
    int piece = 0; // for an item, 100 * its grid + the piece's position in the stack; for a skill, its index again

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
    int result = 0; // 1 is success
    int value = -1;
};

// Upgrades a skill, which uses up materials (items and other skills). Keeps the selected skill, the available materials
// and the chosen materials. SkillManager derives from this class.
class SkillUpgrade {
public:
    static constexpr int kMostMaterials = 5; // the most materials in one request
    using Materials = std::vector<SkillMaterialData>;

    void setSkillUpgradeData(const SkillUpgradeData& which); // also clears the chosen materials
    const SkillUpgradeData& getSkillUpgradeData() const { return m_which; }
    // The record of the selected skill. Null for a pet's skill and for an assistant's skill.
    const skill::skilldata* getCurSkillUpData() const;

    // The available materials, in two lists with the best first. Each piece of a stack is a separate material. For a
    // pet's skill, only items are available.
    void getMaterialList(); // rebuilds the lists, and removes choices that are no longer available
    int getMaterialListCount() const { return int(m_items.size() + m_skills.size()); }
    const Materials& getMaterialList_item() const { return m_items; }
    const Materials& getMaterialList_skill() const { return m_skills; }
    void getSkillMaterialList_Except(); // removes the chosen materials from the lists

    // The chosen materials, in the order in which the player chose them. The screen must not add more than
    // kMostMaterials.
    const Materials& getMaterialList_select() const { return m_chosen; }
    bool addSkillMaterialData(const SkillMaterialData& material); // returns false if the material is chosen already
    bool eraseSkillMaterialData(SkillMaterialData material); // returns false if the material isn't chosen
    void clearSkillMaterialData() { m_chosen.clear(); }
    // Chooses the cheapest materials, first items and then skills. Stops at kMostMaterials, or when the skill can't use
    // any more experience.
    void setSkillUpgradeDataAuto();
    int getSelectMatExp() const;
    bool checkSelectMatGrade() const; // whether a precious skill is chosen; the screen then asks the player first

    // Whether the skill can be upgraded. If it can't, shows a tip that says why.
    static bool checkSkillUpgrade(const skill::skilldata* skill, const skill::skillinfo* info);
    bool checkCurSkillUpgrade() const; // if the skill belongs to a pet, always true

    // Whether this much experience would raise the skill above the highest level that the player's level allows.
    static bool checkUpgradeOver(int exp, const skill::skilldata* skill, const skill::skillinfo* info);
    static bool checkUpgradeOver_pet(int exp, const pet::petSkillInfo* info, const CProto::stSkillData* skill);
    bool checkCurSklUpOver(eSkillUpItemType whose) const; // uses the current skill and the chosen materials

    // The server's reply to the last upgrade.
    const SkillUpgradeResult& getSkillUpgradeResult() const { return m_result; }
    void setSkillUpgradeResult(SkillUpgradeResult result) { m_result = result; }

private:
    void offerItems();
    void offerSkills();

    SkillUpgradeData m_which;
    Materials m_items, m_skills, m_chosen;
    SkillUpgradeResult m_result;
};
