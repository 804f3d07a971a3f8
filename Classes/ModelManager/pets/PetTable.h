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

// The kinds of pets, and what raising them takes. A base of PetManager. Look-ups return the first row that fits, else
// null, 0 or an empty text. Rows are valid until the next login or logout.
class PetTable {
public: // nothing in the game uses getSkillIconFullPath
    const pet::petBase* getPetInfoByID(int petId) const;
    const pet::petSoul* getPetSoulInfoByPetID(int petId) const;
    const pet::JinJieinfo* getPetJinjieInfoByID(int petId) const; // its steps of evolution
    const pet::petLevelUp* getPetLevelUpInfoByLv(int petClass, int level) const;
    const pet::petRebornConsumeInfo* getRebornCost(int petClass, int stage) const;
    bool isPetOperatable(int petId) const; // else it can neither be called nor raised

    const pet::petSkillInfo* getPetSkillInfoByID(int skillId) const;
    std::string getPetSkillName(int skillId) const;
    std::string getPetDefSkillName(int petId) const;
    std::string getSkillIconFullPath(int skillId) const;
    const pet::petSkillLvlup* getPetSkillUpInfoByID(int skillId, int level) const;
    int getSkillPowerByIdAndLv(int skillId, int level) const;
    int getskillUpgradeTopLevel(int skillId) const;
    int getLvupByUsrLv(int skillId, int playerLevel) const; // the highest level that's open at that player level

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
