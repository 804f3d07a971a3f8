#pragma once

#include "network/protocol/PetMessages.h"

#include <array>
#include <string>
#include <vector>

enum petDetailType { kDetailOfPet, kDetailOfSouls };
enum PETDETAILVIEWTYPE { kMyPet, kPetOfTable, kOthersPet };

using PetAttributes = std::array<int, 5>; // health, attack, defence, spirit, speed

// Selects the pet for the popup about pets, or for a screen that develops a pet.
struct TPetDetailShowParam {
    int petId = 0;
    petDetailType type = kDetailOfPet;
    PETDETAILVIEWTYPE viewType = kMyPet;
};

// Everything that a card shows about a pet. The values come from the table, or where possible from the player's pet or
// stack of souls.
struct TPetDetailShowData {
    PETDETAILVIEWTYPE viewType = kPetOfTable;
    int petId = 0, gridId = 0; // both are 0 if all values come from the table
    int state = CProto::petIdle;

    std::string name, description, model, icon;
    int petClass = 0, element = 0;
    int level = 0, stage = 0, growth = 0;
    int exp = 0; // the pet's experience; for a stack of souls, the experience that one soul gives as food
    PetAttributes attributes {};
    int battlePower = 0;
    CProto::stSkillData defaultSkill; // for a pet from the table, only the skill's id is set
    std::vector<CProto::stSkillData> skills; // at most eight, without empty slots

    int callLevel = 0; // the player level that's needed to call the pet
    int soulsToCall = 0, ownedSouls = 0;
};

// The pet that the player looks at. PetManager derives from this class, and GameUI/Pet/PetCard.h draws the pet.
class PetDetail {
public:
    const TPetDetailShowParam& getPetDetailParam() const { return m_param; }
    void setPetDetailParam(const TPetDetailShowParam& param) { m_param = param; }
    const TPetDetailShowData& getPetDetailViewData() const { return m_data; }
    void updateDetailDataByID(int petId, PETDETAILVIEWTYPE viewType, petDetailType type);

    // These open the popup about a pet, or reopen it. The first two show the pet that setPetDetailParam has selected.
    void showMyPetDetailView() { showDetail(kMyPet); }
    void showPetOriginDetailView() { showDetail(kPetOfTable); }
    // Only uses the id, level, stage, growth, attributes and skills of `other`.
    void showOthersPetDetailView(const TPetDetailShowData& other);

    static int calcBattlePower(const PetAttributes& attributes);
    static int calcBattlePower(const CProto::PetGrid& pet);

protected:
    void showOthersPet(const CProto::PetGrid& pet);

private:
    void showOthers(TPetDetailShowData detail);
    void showDetail(PETDETAILVIEWTYPE viewType);

    TPetDetailShowParam m_param;
    TPetDetailShowData m_data;
};
