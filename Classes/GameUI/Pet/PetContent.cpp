// Pets, their souls and all skills, as icons and the links of texts find and open them.

#include "GameUI/common/ContentKinds.h"
#include "Model/pet.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/skills/SkillManager.h"

namespace {

std::optional<Content> contentOf(const auto* row, std::string (*picture)(const std::string&))
{
    if (!row)
        return {};
    return Content { row->name(), picture(row->icon()) };
}

auto findPet(int id)
{
    return contentOf(PetManager::Instance()->getPetInfoByID(id), Pictures::card);
}

auto findPetSkill(int id)
{
    return contentOf(PetManager::Instance()->getPetSkillInfoByID(id), Pictures::skillIcon);
}

auto findSkill(int id)
{
    return contentOf(SkillManager::Instance()->getSkillInfoById(id), Pictures::skillIcon);
}

auto showPetAs(petDetailType type)
{
    return [type](int id) {
        PetManager::Instance()->setPetDetailParam({ id, type });
        PetManager::Instance()->showPetOriginDetailView();
    };
}

}

void addPetContent()
{
    addContentKind({ kIconPet }, { findPet, showPetAs(kDetailOfPet) });
    addContentKind({ kIconPetSoul }, { findPet, showPetAs(kDetailOfSouls) });
    addContentKind(
        { kIconPetSkill }, { findPetSkill, [](int id) { SkillManager::Instance()->showPetSkillOriginDataView(id); } });
    addContentKind(
        { kIconSkill }, { findSkill, [](int id) { SkillManager::Instance()->showSkillOriginDataView(id); } });
}
