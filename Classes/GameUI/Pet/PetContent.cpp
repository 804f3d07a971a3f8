// Registers how icons and links show pets, pets' souls, skills and fragments of skills, and what a tap on them opens.

#include "Model/pet.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/adventures/LueduoManager.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/ContentKinds.h"

namespace {

// Reduces a table row to its name and picture. A null row, which stands for an unknown id, gives
// an empty optional.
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

// A fragment's id holds the skill's id above its lowest three bits, so the ids 40 to 47 all belong
// to skill 5. The skill's name and picture are reused, and only the mark as a fragment is added.
auto findSkillFragment(int id)
{
    auto skill = findSkill(id >> 3);
    if (skill)
        skill->isFragment = true;
    return skill;
}

// Gives 1 or 0, because it only tests whether the player has a pet with this id.
int64_t countPets(int id)
{
    return PetManager::Instance()->getPetGridByPetID(id) ? 1 : 0;
}

int64_t countPetSouls(int id)
{
    auto* souls = PetManager::Instance()->getPetSoulByID(id);
    return souls ? souls->count : 0;
}

// Builds the tap handler for a pet or for its souls. The parameters are set before the view opens,
// because PetInfoDlg copies them while it loads.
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
    addContentKind({ kIconPet }, { .find = findPet, .open = showPetAs(kDetailOfPet), .owned = countPets });
    addContentKind({ kIconPetSoul }, { .find = findPet, .open = showPetAs(kDetailOfSouls), .owned = countPetSouls });
    addContentKind(
        { kIconPetSkill }, { findPetSkill, [](int id) { SkillManager::Instance()->showPetSkillOriginDataView(id); } });
    addContentKind({ kIconSkill },
        { .find = findSkill,
            .open = [](int id) { SkillManager::Instance()->showSkillOriginDataView(id); },
            .owned = [](int id) { return SkillManager::Instance()->getSkillCountById(id); } });
    // Hands over the whole fragment id, including the three low bits that findSkillFragment drops.
    addContentKind({ kIconSkillFragment },
        { findSkillFragment,
            [](int id) { LueduoManager::Instance()->showSkillFragOriginDataViewByFullID(uint16_t(id), 1); } });
}
