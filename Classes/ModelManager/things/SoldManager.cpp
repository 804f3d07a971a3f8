/*
 * Holds what the sell screen lists and works out prices. Equipment and items share m_rows, while
 * skills have a list of their own. m_kind decides how a key is read, so the type must be set and
 * the matching list sorted before offers is called.
 */
#include "ModelManager/things/SoldManager.h"

#include "Model/equip.pb.h"
#include "Model/inventory.pb.h"
#include "Model/item.pb.h"
#include "Model/skill.dynamic.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/EquipManager.h"

#include <algorithm>

SoldManager* SoldManager::Instance()
{
    static SoldManager manager;
    return &manager;
}

void SoldManager::sortSoldSkills()
{
    m_skills = SkillManager::Instance()->sortSoldSkillItems();
}

const skill::skilldata* SoldManager::getSoldSkill(int row) const
{
    auto* index = atIndex(m_skills, row);
    return index ? SkillManager::Instance()->getSkillDataByDynamicIndex(*index) : nullptr;
}

bool SoldManager::offers(int key) const
{
    // Grid ids of items and equipment can be equal, so a list left over from the other type could
    // match a wrong key.
    return std::ranges::count(m_kind == kBagSkills ? m_skills : m_rows.grids, key) > 0;
}

int64_t SoldManager::getSalePrice(int key) const
{
    auto* bag = InventoryManager::Instance();
    switch (m_kind) {
    case kBagEquipment: {
        auto* piece = bag->getEquipDynamicDataByGridId(key);
        auto* info = piece ? EquipManager::Instance()->getEquipInfo(piece->itemid()) : nullptr;
        // Equipment with a sale price of 500 and a solidsilver of 200 brings 700.
        return info ? int64_t(info->saleprice()) + piece->solidsilver() : 0;
    }
    case kBagItems: {
        auto* info = bag->getItemStaticInfoByGridId(key);
        // The price is for the whole stack: 3 pieces at 100 give 300. It's widened before the
        // multiplication, so a large stack can't overflow an int.
        return info ? int64_t(info->saleprice()) * bag->getItemDynamicDataByGridId(key)->overlap() : 0;
    }
    case kBagSkills: {
        auto* skill = SkillManager::Instance()->getSkillDataByDynamicIndex(key);
        auto* info = skill ? SkillManager::Instance()->getSkillInfoById(skill->id()) : nullptr;
        return info ? info->sold_price() : 0;
    }
    }
    return 0;
}
