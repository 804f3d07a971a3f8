#pragma once

#include "network/protocol/PetMessages.h"

#include <array>
#include <string>
#include <vector>

enum petDetailType { kDetailOfPet, kDetailOfSouls };
enum PETDETAILVIEWTYPE { kMyPet, kPetOfTable, kOthersPet };

using PetAttributes = std::array<int, 5>; // health, attack, defence, spirit, speed

// The pet that the popup about pets, or a screen that raises one, should show.
struct TPetDetailShowParam {
    int petId = 0;
    petDetailType type = kDetailOfPet;
    PETDETAILVIEWTYPE viewType = kMyPet;
};

// All that a card shows about a pet: the table's values, replaced where possible by those of one pet or stack of souls.
struct TPetDetailShowData {
    PETDETAILVIEWTYPE viewType = kPetOfTable;
    int petId = 0, gridId = 0; // 0 for the table's pet
    int state = CProto::petIdle;

    std::string name, description, model, icon;
    int petClass = 0, element = 0;
    int level = 0, stage = 0, growth = 0;
    int exp = 0; // the pet's experience; for a stack of souls, what one soul is worth as food
    PetAttributes attributes {};
    int battlePower = 0;
    CProto::stSkillData defaultSkill; // for a pet of the table, only the id is known
    std::vector<CProto::stSkillData> skills; // at most eight, no empty slots

    int callLevel = 0; // the player level from which the pet can be called
    int soulsToCall = 0, ownedSouls = 0;
};

// The pet that the player looks at. A base of PetManager; GameUI/Pet/PetCard.h draws it.
class PetDetail {
public: // nothing in the game uses showMyPetDetailView
    const TPetDetailShowParam& getPetDetailParam() const { return m_param; }
    void setPetDetailParam(const TPetDetailShowParam& param) { m_param = param; }
    const TPetDetailShowData& getPetDetailViewData() const { return m_data; }
    void updateDetailDataByID(int petId, PETDETAILVIEWTYPE viewType, petDetailType type);

    // These reopen the popup about a pet. The first two show the pet that setPetDetailParam has chosen.
    void showMyPetDetailView() { showDetail(kMyPet); }
    void showPetOriginDetailView() { showDetail(kPetOfTable); }
    // Uses only the id, level, stage, growth, attributes and skills.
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
