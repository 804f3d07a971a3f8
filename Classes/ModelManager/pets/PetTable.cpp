/*
 * Holds the table of pets in one protobuf message and answers look-ups on it. Base rows and soul
 * rows are found through two indexes of positions, which must match the message, so loading and
 * clearing both end by rebuilding them. The remaining look-ups scan their rows. Returned pointers
 * lead into the message and end with its next load or clear.
 */
#include "ModelManager/pets/PetTable.h"

#include "Model/pet.pb.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/Pictures.h"

#include <algorithm>

// The message exists from the start, so table() has something to refer to even before loadTable.
PetTable::PetTable()
    : m_table(std::make_unique<pet::petlist>())
{
}

// Defined here because the header only declares pet::petlist, and unique_ptr needs the complete
// type to delete it.
PetTable::~PetTable() = default;

void PetTable::loadTable()
{
    ModelParseUtil::loadTable(*m_table);
    index();
}

void PetTable::clearTable()
{
    m_table->Clear();
    index();
}

void PetTable::index()
{
    m_petsById.rebuild(table().petbaseinfo(), &pet::petBase::id);
    m_soulsByPet.rebuild(table().petsoulinfo(), &pet::petSoul::petid);
}

const pet::petBase* PetTable::getPetInfoByID(int petId) const
{
    return m_petsById.find(table().petbaseinfo(), petId);
}

const pet::petSoul* PetTable::getPetSoulInfoByPetID(int petId) const
{
    return m_soulsByPet.find(table().petsoulinfo(), petId);
}

const pet::JinJieinfo* PetTable::getPetJinjieInfoByID(int petId) const
{
    return firstWith(table().jinjiedata(), &pet::JinJieinfo::id, petId);
}

// The column `id` holds the class here and isn't unique: a class has one row for each level, so
// both values must match.
const pet::petLevelUp* PetTable::getPetLevelUpInfoByLv(int petClass, int level) const
{
    return firstWhere(table().lvup(), [=](auto& row) { return row.id() == petClass && row.level() == level; });
}

const pet::petRebornConsumeInfo* PetTable::getRebornCost(int petClass, int stage) const
{
    return firstWhere(table().reborncons(),
        [=](auto& row) { return int(row.pet_grade()) == petClass && int(row.jieshu()) == stage; });
}

// Depends on the table alone, not on how many souls the player owns. PetManager::onPetCall relies
// on true meaning that the soul row exists.
bool PetTable::isPetOperatable(int petId) const
{
    auto* soul = getPetSoulInfoByPetID(petId);
    return soul && soul->count() > 0;
}

const pet::petSkillInfo* PetTable::getPetSkillInfoByID(int skillId) const
{
    return firstWith(table().petskillinfo(), &pet::petSkillInfo::id, skillId);
}

std::string PetTable::getPetSkillName(int skillId) const
{
    auto* skill = getPetSkillInfoByID(skillId);
    return skill ? skill->name() : "";
}

std::string PetTable::getPetDefSkillName(int petId) const
{
    auto* info = getPetInfoByID(petId);
    return info ? getPetSkillName(info->defaultskill()) : "";
}

std::string PetTable::getSkillIconFullPath(int skillId) const
{
    auto* skill = getPetSkillInfoByID(skillId);
    return skill ? Pictures::skillIcon(skill->icon()) : "";
}

const pet::petSkillLvlup* PetTable::getPetSkillUpInfoByID(int skillId, int level) const
{
    return firstWhere(
        table().skilllvlup(), [=](auto& row) { return int(row.skillid()) == skillId && int(row.level()) == level; });
}

int PetTable::getSkillPowerByIdAndLv(int skillId, int level) const
{
    auto* row = getPetSkillUpInfoByID(skillId, level);
    return row ? int(row->skillnum()) : 0;
}

int PetTable::getskillUpgradeTopLevel(int skillId) const
{
    // The parameter has 64 bits, so UINT32_MAX arrives as a huge level. As an int it would become
    // -1 and rule out the rows.
    return highestSkillLevel(skillId, UINT32_MAX);
}

int PetTable::getLvupByUsrLv(int skillId, int playerLevel) const
{
    return highestSkillLevel(skillId, playerLevel);
}

// Returns the highest level of the skill that the player's level allows. The skill's rows are expected to be next to
// each other in the table, so the search stops at the first row of another skill.
int PetTable::highestSkillLevel(int skillId, int64_t playerLevel) const
{
    auto& rows = table().skilllvlup();
    auto ofSkill = [skillId](auto& row) { return int(row.skillid()) == skillId; };
    int highest = 0;
    // If levels 1, 2 and 3 have the limits 1, 10 and 20, a player of level 15 gets 2. Taking the
    // maximum means that the rows of a skill needn't be in order of level. The result is 0 if no
    // row fits.
    for (auto row = std::find_if(rows.begin(), rows.end(), ofSkill); row != rows.end() && ofSkill(*row); ++row)
        if (row->levellimit() <= playerLevel)
            highest = std::max(highest, int(row->level()));
    return highest;
}
