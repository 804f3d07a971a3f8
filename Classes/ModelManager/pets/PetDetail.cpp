/*
 * Builds the data that a pet's card shows, in layers: the table's values come first, and those of
 * an actual pet or a stack of souls then replace or complete them. Battle power is worked out
 * last, because it depends on the final attributes. For another player's pet, the finished data is
 * stored before the popup opens. For the player's own pet or one from the table, opening the popup
 * only sets the view type, and the data is built by a separate call.
 */
#include "ModelManager/pets/PetDetail.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/pet.pb.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/Power.h"

#include <span>

namespace {

// Returns a pet's five attributes. For those that the server has left out, returns the values of `attributes`.
PetAttributes attributesOf(const CProto::PetGrid& pet, PetAttributes attributes = {})
{
    // Copies only as many values as were sent. If three came, speed and spirit keep the values
    // passed in.
    std::ranges::copy(pet.attributes, attributes.begin());
    return attributes;
}

// Drops empty slots and closes the gaps: ids 7, -1, 9 become 7, 9. A skill's position in the
// result therefore doesn't tell which slot it's in.
std::vector<CProto::stSkillData> learnedSkills(std::span<const CProto::stSkillData> slots)
{
    constexpr size_t kSlots = decltype(CProto::PetGrid::skills)::capacity;
    std::vector<CProto::stSkillData> skills;
    for (auto& skill : slots.first(std::min(slots.size(), kSlots)))
        if (skill.id >= 0)
            skills.push_back(skill);
    return skills;
}

// The pet's id is deliberately not filled in here, since an id of 0 marks data that comes from the
// table alone. Callers set it once they have a real pet or stack. If a table row is missing, its
// fields keep their defaults.
TPetDetailShowData detailOfTable(int petId, PETDETAILVIEWTYPE viewType)
{
    auto* table = PetManager::Instance();
    TPetDetailShowData detail;
    detail.viewType = viewType;
    if (auto* base = table->getPetInfoByID(petId)) {
        detail.name = base->name();
        detail.description = base->desc();
        detail.model = base->model();
        detail.icon = base->icon();
        detail.petClass = base->class_();
        detail.element = base->element();
        detail.growth = base->growthinit();
        detail.attributes = { base->healthinit(), base->attackinit(), base->defenceinit(), base->spiritinit(),
            base->speedinit() };
        detail.defaultSkill.id = base->defaultskill();
        detail.callLevel = base->level();
    }
    if (auto* soul = table->getPetSoulInfoByPetID(petId)) {
        detail.exp = soul->exp();
        detail.soulsToCall = soul->count();
    }
    return detail;
}

void describePet(TPetDetailShowData& detail, const CProto::PetGrid& pet)
{
    detail.petId = pet.pet_id;
    detail.gridId = int(pet.grid_id);
    detail.state = pet.state;
    detail.level = pet.level;
    detail.stage = int(pet.stage);
    detail.growth = int(pet.growth);
    detail.exp = int(pet.exp);
    // The table's attributes are passed in as the fallback, so this must run after `detailOfTable`
    // has filled them in.
    detail.attributes = attributesOf(pet, detail.attributes);
    detail.defaultSkill = pet.default_skill;
    detail.skills = learnedSkills(pet.skills);
}

}

void PetDetail::updateDetailDataByID(int petId, PETDETAILVIEWTYPE viewType, petDetailType type)
{
    auto* pets = PetManager::Instance();
    m_data = detailOfTable(petId, viewType);
    if (viewType == kOthersPet)
        return;
    if (viewType == kMyPet && type == kDetailOfSouls) {
        // If the player has no such souls, the id and the number owned stay 0. Battle power also
        // stays 0 for souls.
        if (auto* stack = pets->getPetSoulByID(petId)) {
            m_data.petId = petId;
            m_data.ownedSouls = stack->count;
        }
        return;
    }
    // If the player doesn't own this pet, the table's values remain, and the battle power below is
    // that of the pet's initial attributes.
    if (auto* pet = pets->getPetGridByPetID(petId); pet && viewType == kMyPet)
        describePet(m_data, *pet);
    m_data.battlePower = calcBattlePower(m_data.attributes);
}

void PetDetail::showOthersPetDetailView(const TPetDetailShowData& other)
{
    // The data is built in a local variable, so `other` may even refer to the data that is stored
    // now.
    auto detail = detailOfTable(other.petId, kOthersPet);
    detail.petId = other.petId;
    detail.level = other.level;
    detail.stage = other.stage;
    detail.growth = other.growth;
    detail.attributes = other.attributes;
    detail.defaultSkill = other.defaultSkill;
    detail.skills = learnedSkills(other.skills);
    showOthers(std::move(detail));
}

void PetDetail::showOthersPet(const CProto::PetGrid& pet)
{
    auto detail = detailOfTable(pet.pet_id, kOthersPet);
    describePet(detail, pet);
    showOthers(std::move(detail));
}

void PetDetail::showOthers(TPetDetailShowData detail)
{
    m_data = std::move(detail);
    m_data.battlePower = calcBattlePower(m_data.attributes);
    // This also resets the type to `kDetailOfPet`, so an earlier selection of souls doesn't carry
    // over. The view type is set in `showDetail`.
    m_param = { m_data.petId };
    showDetail(kOthersPet);
}

void PetDetail::showDetail(PETDETAILVIEWTYPE viewType)
{
    // Closing the popup first makes it open afresh if it's already showing another pet.
    CGame::Instance()->ClosePopup(kPetDetailView);
    m_param.viewType = viewType;
    CGame::Instance()->ShowPopup(kPetDetailView);
}

int PetDetail::calcBattlePower(const PetAttributes& attributes)
{
    return weightedPower(attributes);
}

int PetDetail::calcBattlePower(const CProto::PetGrid& pet)
{
    // Attributes that the server has left out count as 0 here, not as the table's values.
    return calcBattlePower(attributesOf(pet));
}
