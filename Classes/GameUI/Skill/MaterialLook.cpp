/*
 * Collects what the material list and the upgrade slots show for a material. An item is found by
 * its grid in the bag and a spare skill by its dynamic index, and both then need their row in the
 * static table. If either step fails, the result is empty and the caller hides the material.
 */
#include "GameUI/Skill/MaterialLook.h"

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "Model/battleArray.pb.h"
#include "Model/general.pb.h"
#include "Model/inventory.pb.h"
#include "Model/item.pb.h"
#include "Model/skill.dynamic.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/InventoryManager.h"

namespace {

std::optional<MaterialLook> lookOfItem(int grid)
{
    auto* stack = InventoryManager::Instance()->getItemDynamicDataByGridId(grid);
    auto* info = stack ? InventoryManager::getItemStaticDataById(int(stack->itemid())) : nullptr;
    if (!info)
        return {};
    return MaterialLook { info->name(), "publish/font/daoju_name.fnt", Pictures::goodsIcon(info->icon()),
        info->shortdesc() };
}

std::optional<MaterialLook> lookOfSkill(int index)
{
    auto* skills = SkillManager::Instance();
    auto* skill = skills->getSkillDataByDynamicIndex(index);
    auto* info = skill ? skills->getSkillInfoById(skill->id()) : nullptr;
    if (!info)
        return {};
    // A skill in no column, or in one whose general isn't found, gets an empty `wearer`.
    auto* column = BattleArrayManager::Instance()->getBackupBattleGeneral(skill->battlearray_index());
    auto* general = column ? GeneralManager::Instance()->getGeneralInfoByID(column->generalindex()) : nullptr;
    return MaterialLook { info->name(), "publish/font/jineng_name.fnt", Pictures::skillIcon(info->icon()),
        skills->getSkillShortDesAttPlus(info->shortdesc(), kSkillOfBag, index), skill->level(),
        general ? StringManager::GetString(kTextUsedBy) + general->name() : "" };
}

}

std::optional<MaterialLook> MaterialLook::of(const SkillMaterialData& material)
{
    // `id.index` is a bag grid for items but a dynamic index for skills, so the kind decides how
    // to read it.
    return material.kind == kItemAsMaterial ? lookOfItem(material.id.index) : lookOfSkill(material.id.index);
}
