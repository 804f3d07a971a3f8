#pragma once

#include "ModelManager/Lookup.h"

#include <cstdint>
#include <memory>
#include <string>

namespace pet {
class JinJieinfo;
class petBase;
class petLevelUp;
class petlist;
class petRebornConsumeInfo;
class petSkillInfo;
class petSkillLvlup;
class petSoul;
}

// The table of pets, and what it takes to develop them. PetManager derives from this class. Look-ups return the first
// row that fits, or else null, 0 or an empty text. Rows are valid until the next login or logout.
class PetTable {
public:
    const pet::petBase* getPetInfoByID(int petId) const;
    const pet::petSoul* getPetSoulInfoByPetID(int petId) const;
    const pet::JinJieinfo* getPetJinjieInfoByID(int petId) const; // the steps of the pet's evolution
    const pet::petLevelUp* getPetLevelUpInfoByLv(int petClass, int level) const;
    const pet::petRebornConsumeInfo* getRebornCost(int petClass, int stage) const;
    bool isPetOperatable(int petId) const; // whether the player can call and develop this pet

    const pet::petSkillInfo* getPetSkillInfoByID(int skillId) const;
    std::string getPetSkillName(int skillId) const;
    std::string getPetDefSkillName(int petId) const;
    std::string getSkillIconFullPath(int skillId) const;
    const pet::petSkillLvlup* getPetSkillUpInfoByID(int skillId, int level) const;
    int getSkillPowerByIdAndLv(int skillId, int level) const;
    int getskillUpgradeTopLevel(int skillId) const;
    // The highest skill level that a player of this level can reach.
    int getLvupByUsrLv(int skillId, int playerLevel) const;

protected:
    PetTable();
    ~PetTable();
    const pet::petlist& table() const { return *m_table; }
    void loadTable();
    void clearTable();

private:
    void index();
    int highestSkillLevel(int skillId, int64_t playerLevel) const;

    std::unique_ptr<pet::petlist> m_table;
    PositionIndex<> m_petsById, m_soulsByPet;
};
