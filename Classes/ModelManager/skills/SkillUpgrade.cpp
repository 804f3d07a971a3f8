/*
 * Prepares the upgrade of one selected skill by offering materials, keeping the player's choices
 * and telling when more experience would be wasted. A screen first selects the skill, then has the
 * lists built from the bag, and then chooses by hand or automatically. Materials are compared by
 * identity and kind, so choices can be matched with lists that were rebuilt in the meantime. The
 * rules for levels come from the skill table, which is reached through the SkillManager singleton,
 * and differ slightly between generals' and pets' skills.
 */
#include "ModelManager/skills/SkillUpgrade.h"

#include "Base/TextIds.h"
#include "engine/base/log.h"
#include "Framework/ZQTipManager.h"
#include "Model/general.datalist.pb.h"
#include "Model/inventory.pb.h"
#include "Model/item.pb.h"
#include "Model/pet.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/Power.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/InventoryManager.h"

#include <algorithm>

namespace {

const skill::skillinfo* rowOfSkill(const skill::skilldata* skill)
{
    return skill ? SkillManager::Instance()->getSkillInfoById(skill->id()) : nullptr;
}

void putBestFirst(SkillUpgrade::Materials& materials)
{
    // The sort must be stable: materials of equal quality keep the order in which they were
    // offered, and setSkillUpgradeDataAuto relies on it when it picks from the end.
    std::ranges::stable_sort(materials, std::greater(), &SkillMaterialData::quality);
}

bool takeOut(SkillUpgrade::Materials& materials, const SkillMaterialData& material)
{
    auto found = std::ranges::find(materials, material);
    if (found == materials.end())
        return false;
    materials.erase(found);
    return true;
}

// Whether a skill with this level and total experience would rise above the level `highest`. If `highest` is the last
// level in the table, returns true as soon as the experience is enough for that level.
bool passesLevel(int highest, int level, int64_t exp, int grade, eSkillUpItemType whose)
{
    auto* table = SkillManager::Instance();
    int top = table->skillUpgradeTopLevel(grade);
    // For example, with a top level of 20 and `highest` 10, the limit is the experience for level
    // 11. With `highest` 20 there's no next row, so the limit is the experience for level 20
    // itself.
    return level > highest || exp >= table->getSkillExpByGradeAndLevel(grade, highest < top ? highest + 1 : top, whose);
}

bool refuseUpgrade(const DisplayText& why)
{
    ZQTipManager::Instance()->ShowCenterTip(why, 3);
    return false;
}

}

void SkillUpgrade::setSkillUpgradeData(const SkillUpgradeData& which)
{
    m_which = which;
    // Choices made for the previous skill could include the skill that's now selected, which can't
    // be its own material.
    m_chosen.clear();
}

const skill::skilldata* SkillUpgrade::getCurSkillUpData() const
{
    if (m_which.kind == kSkillOfBag)
        return SkillManager::Instance()->getSkillDataByDynamicIndex(m_which.skillIndex);
    auto* general = GeneralManager::Instance()->getGeneralDataByID(m_which.ownerId);
    return general && m_which.kind == kBornSkill ? &general->default_skill() : nullptr;
}

void SkillUpgrade::getMaterialList()
{
    m_items.clear();
    m_skills.clear();
    offerItems();
    if (m_which.kind != kSkillOfPet)
        offerSkills();
    putBestFirst(m_items);
    putBestFirst(m_skills);
    // This has to wait until both lists are complete. If a stack shrank from 5 pieces to 3, the
    // choices of its pieces 3 and 4 are dropped here, since positions count from 0.
    std::erase_if(m_chosen, [this](auto& material) {
        return !std::ranges::count(material.kind == kItemAsMaterial ? m_items : m_skills, material);
    });
    engine::log("material_list[item_count = %lu, skill_count = %lu, total_count = %d]", m_items.size(), m_skills.size(),
        getMaterialListCount());
}

void SkillUpgrade::offerItems()
{
    // The most pieces of a stack that are offered. Each piece is identified by 100 * the stack's grid + the piece's
    // position in the stack, so further pieces would be mistaken for those of the next grid.
    constexpr uint32_t kPiecesOfAStack = 100;
    auto* table = SkillManager::Instance();
    auto whose = m_which.kind == kSkillOfPet ? kForPetSkills : kForGeneralSkills;
    auto stacks = InventoryManager::Instance()->getItems();
    // Together with the stable sort, this puts the first stacks last among equals, so the
    // automatic choice uses them up first.
    std::ranges::reverse(stacks);
    for (auto* stack : stacks) {
        int grid = int(stack->gridid()), id = int(stack->itemid());
        auto* item = InventoryManager::getItemStaticDataById(id);
        if (!item || !table->isMaterial(id, whose))
            continue;
        int exp = table->getItemExpById(id);
        for (uint32_t piece = 0; piece < std::min(stack->overlap(), kPiecesOfAStack); ++piece) {
            // A stack of 3 in grid 7 gives the pieces 700, 701 and 702. A stack of 120 stops at
            // 799, because 800 is the first piece of grid 8.
            TUnionID key { grid, id, int(stack->gridid() * kPiecesOfAStack + piece) };
            m_items.push_back({ key, exp, kItemAsMaterial, int(item->quality()) });
        }
        engine::log("material_item[index = %d, id = %d, name = %s, exp = %d]", grid, id, item->name(), exp);
    }
}

void SkillUpgrade::offerSkills()
{
    auto* bag = SkillManager::Instance();
    // Sorting afresh leaves out removed and unknown skills, which is why the loop can use each
    // record and its table row without null checks. It also replaces the sorted list that
    // SkillManager shares with its other callers.
    bag->sortSkillItems();
    for (int row = bag->getSortSkillItemCount(); row-- > 0;) {
        auto* skill = bag->getSortedSkillByIndex(row);
        int index = skill->index();
        // Skills used in the formation and the skill being upgraded must not be consumed.
        if (bag->isSkillEquipOn(index) || (m_which.kind == kSkillOfBag && index == m_which.skillIndex))
            continue;
        auto* info = rowOfSkill(skill);
        double worth = bag->getSkillExpByGradeAndLevel(info->grade(), 1, kForGeneralSkills);
        // A skill is worth its base value plus all experience put into it: with a base of 50 and
        // 120 gained, it gives 170. The sum is a double so that it can't overflow before it's
        // clamped.
        int exp = clampToInt(worth + skill->current_data().exp());
        m_skills.push_back({ { index, skill->id(), index }, exp, kSkillAsMaterial, info->grade() });
        engine::log("material_skill[index = %d, id = %d, name = %s, exp = %d]", index, skill->id(), info->name(), exp);
    }
}

void SkillUpgrade::getSkillMaterialList_Except()
{
    // The choices themselves stay in `m_chosen`. A material that's unchosen later returns to the
    // lists only when getMaterialList builds them again.
    for (auto& material : m_chosen)
        takeOut(material.kind == kItemAsMaterial ? m_items : m_skills, material);
}

bool SkillUpgrade::addSkillMaterialData(const SkillMaterialData& material)
{
    if (std::ranges::count(m_chosen, material))
        return false;
    m_chosen.push_back(material);
    return true;
}

bool SkillUpgrade::eraseSkillMaterialData(SkillMaterialData material)
{
    return takeOut(m_chosen, material);
}

void SkillUpgrade::setSkillUpgradeDataAuto()
{
    auto* skill = getCurSkillUpData();
    m_chosen.clear();
    for (auto* offer : { &m_items, &m_skills }) {
        // The lists have the best first, so walking backwards starts with the lowest quality.
        for (auto material = offer->rbegin(); material != offer->rend(); ++material) {
            m_chosen.push_back(*material);
            // The check comes after adding, so the material that reaches the limit is still
            // included.
            if (m_chosen.size() == kMostMaterials || checkUpgradeOver(getSelectMatExp(), skill, rowOfSkill(skill)))
                return;
        }
    }
}

int SkillUpgrade::getSelectMatExp() const
{
    double exp = 0;
    for (auto& material : m_chosen)
        exp += material.exp;
    return clampToInt(exp);
}

bool SkillUpgrade::checkSelectMatGrade() const
{
    constexpr int kPreciousGrade = 4;
    // Items don't count here, whatever their quality.
    return std::ranges::any_of(m_chosen,
        [](auto& material) { return material.kind == kSkillAsMaterial && material.quality >= kPreciousGrade; });
}

bool SkillUpgrade::checkSkillUpgrade(const skill::skilldata* skill, const skill::skillinfo* info)
{
    if (!skill || !info)
        return false;
    if (info->canlevelup() != 1)
        return refuseUpgrade(kTextSkillNotUpgradable);
    // The checks run from permanent obstacles to the one that the player can remove by levelling
    // up, and only the first that fails shows a tip. A grade without rows has top level 0, so its
    // skills are refused here.
    if (skill->level() >= SkillManager::Instance()->skillUpgradeTopLevel(info->grade()))
        return refuseUpgrade(kTextSkillAtTopLevel);
    if (int needed = skill->upgrade_data().limit_level(); Character::Instance()->getLevel() < needed)
        return refuseUpgrade(StringManager::Format(kTextSkillNeedsLevel, needed));
    return true;
}

bool SkillUpgrade::checkCurSkillUpgrade() const
{
    auto* skill = getCurSkillUpData();
    // The pet case must come first: getCurSkillUpData returns null for a pet's skill, which
    // checkSkillUpgrade would refuse.
    return m_which.kind == kSkillOfPet || checkSkillUpgrade(skill, rowOfSkill(skill));
}

bool SkillUpgrade::checkUpgradeOver(int exp, const skill::skilldata* skill, const skill::skillinfo* info)
{
    if (!skill || !info)
        return false;
    int player = Character::Instance()->getLevel();
    // Below the required player level no experience is of use, so this is true even when `exp` is
    // 0.
    if (player < skill->upgrade_data().limit_level())
        return true;
    auto* table = SkillManager::Instance();
    // The lower limit wins: if the player's level allows 12 but the table ends at 10, the highest
    // level is 10.
    int highest =
        std::min(table->getLvupByUsrLv(int(info->growid()), player), table->skillUpgradeTopLevel(info->grade()));
    int64_t total = int64_t(exp) + skill->current_data().exp();
    // With nothing chosen the answer is false, even if the skill has already reached the limit.
    return exp > 0 && passesLevel(highest, skill->level(), total, info->grade(), kForGeneralSkills);
}

bool SkillUpgrade::checkUpgradeOver_pet(int exp, const pet::petSkillInfo* info, const CProto::stSkillData* skill)
{
    if (!skill || !info || exp <= 0)
        return false;
    // Pets have their own table of level limits, but the experience per level comes from the
    // shared skill table, in its column for pets.
    int highest = PetManager::Instance()->getLvupByUsrLv(int(info->id()), Character::Instance()->getLevel());
    return passesLevel(highest, skill->level, int64_t(exp) + skill->exp, int(info->grade()), kForPetSkills);
}

bool SkillUpgrade::checkCurSklUpOver(eSkillUpItemType whose) const
{
    if (whose == kForGeneralSkills) {
        auto* skill = getCurSkillUpData();
        return checkUpgradeOver(getSelectMatExp(), skill, rowOfSkill(skill));
    }
    auto* pets = PetManager::Instance();
    auto* pet = m_which.kind == kSkillOfPet ? pets->getPetGridByPetID(m_which.ownerId) : nullptr;
    auto* skill = pet ? &pet->default_skill : nullptr;
    return skill && checkUpgradeOver_pet(getSelectMatExp(), pets->getPetSkillInfoByID(skill->id), skill);
}
