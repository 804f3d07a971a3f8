/*
 * Gives the upgrade screen one view of a skill, wherever the skill is kept. find() reads a
 * general's or a spare skill through the SkillManager and the GeneralManager, and a pet's through
 * the PetManager. The result is a snapshot, so callers need a new one after the data changes. The
 * calculations of progress, level and price then work alike for both, with `whose` selecting the
 * experience table.
 */
#include "GameUI/Skill/GrowingSkill.h"

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "GameUI/common/ExpBar.h"
#include "Model/general.datalist.pb.h"
#include "Model/pet.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/Power.h"
#include "ModelManager/skills/SkillManager.h"

#include <algorithm>

namespace {

constexpr int kNoSkillAttribute = -1;

std::string getAttrString(int type, int id)
{
    // The type picks the table and the id picks the text: type 1 with id 2 is kTextThunderPower.
    // The leading 0 means that id 0 has no text, which gives an empty title.
    constexpr int kOfElements[] { 0, kTextPlainPower, kTextThunderPower, kTextWindPower, kTextEarthPower,
        kTextWaterPower, kTextFirePower };
    constexpr int kOfChances[] { kTextCritical, kTextParry, kTextRiposte, kTextDodge, kTextAccuracy, kTextPierce };
    const int text = type == 0 ? numberAt(kAttributeNames, id)
        : type == 1            ? numberAt(kOfElements, id)
        : type == 2            ? numberAt(kOfChances, id)
                               : 0;
    return text > 0 ? StringManager::GetString(text) : "";
}

std::optional<GrowingSkill::Gain> gainOf(const skill::skilldata& skill, const skill::skillinfo& info, int row)
{
    auto& now = skill.current_data().descvalue();
    auto& next = skill.upgrade_data().descvalue();
    // Checks the row against both lists before reading them. With two values now but one at the
    // next level, row 1 gives nothing.
    auto titled = [&](bool shown, const std::string& title) {
        return shown && row < std::min(now.size(), next.size())
            ? std::optional(GrowingSkill::Gain { title, now[row], next[row] })
            : std::nullopt;
    };
    // The order of the cases matters. A skill with addson() has a single row, whatever its
    // attributes. A skill without attributes shows its nonzero next values under a common title.
    // Otherwise, row 0 belongs to the first attribute and row 1 to the second.
    if (info.addson() > 0)
        return titled(row == 0, StringManager::GetString(kTextSkillBonus));
    if (info.attrtype() == kNoSkillAttribute && info.attrtype2() == kNoSkillAttribute)
        return titled(numberAt(next, row) != 0, StringManager::GetString(kTextSkillEffect));
    const int type = row == 0 ? info.attrtype() : info.attrtype2();
    return titled(type != kNoSkillAttribute, getAttrString(type, row == 0 ? info.attrid() : info.attrid2()));
}

std::optional<GrowingSkill> skillOfGeneral(const SkillUpgradeData& which)
{
    auto* skills = SkillManager::Instance();
    const skill::skilldata* skill = nullptr;
    if (which.kind == kSkillOfBag)
        skill = skills->getSkillDataByDynamicIndex(which.skillIndex);
    else if (auto* general = GeneralManager::Instance()->getGeneralDataByID(which.ownerId))
        skill = which.kind == kBornSkill ? &general->default_skill() : &general->assist_skill();
    // For a spare skill, `skillIndex` is the dynamic index, so the table's id comes from the skill
    // itself. For a general's own skill, `skillIndex` is already that id.
    auto* info = skill ? skills->getSkillInfoById(which.kind == kSkillOfBag ? skill->id() : which.skillIndex) : nullptr;
    if (!info)
        return {};
    return GrowingSkill { .whose = kForGeneralSkills,
        .name = info->name(),
        .icon = Pictures::skillIcon(info->icon()),
        .grade = info->grade(),
        .level = skill->level(),
        .exp = skill->current_data().exp(),
        .topLevel = skills->skillUpgradeTopLevel(info->grade()),
        .openLevel = skills->getLvupByUsrLv(int(info->growid()), Character::Instance()->getLevel()),
        .expPerSilver = skill->upgrade_data().costvalue(),
        .gains = { gainOf(*skill, *info, 0), gainOf(*skill, *info, 1) } };
}

std::optional<GrowingSkill> skillOfPet(int petId, int id)
{
    auto* pets = PetManager::Instance();
    auto* pet = pets->getPetGridByPetID(petId);
    auto* info = pets->getPetSkillInfoByID(id);
    if (!pet || !info)
        return {};
    auto& skill = pet->default_skill;
    std::optional<GrowingSkill::Gain> gain;
    // A power of 0 at the next level means that there's no gain to show.
    if (int next = pets->getSkillPowerByIdAndLv(id, skill.level + 1))
        gain = { StringManager::GetString(kTextSkillEffect), pets->getSkillPowerByIdAndLv(id, skill.level), next };
    return GrowingSkill { .whose = kForPetSkills,
        .name = info->name(),
        .icon = Pictures::skillIcon(info->icon()),
        .grade = int(info->grade()),
        .level = skill.level,
        .exp = clampToInt(skill.exp),
        .topLevel = pets->getskillUpgradeTopLevel(id),
        .openLevel = pets->getLvupByUsrLv(id, Character::Instance()->getLevel()),
        .expPerSilver = skill.next.cost_value,
        .gains = { gain, std::nullopt } };
}

}

std::optional<GrowingSkill> GrowingSkill::find(const SkillUpgradeData& which)
{
    auto skill = which.kind == kSkillOfPet ? skillOfPet(which.ownerId, which.skillIndex) : skillOfGeneral(which);
    // There's no next level to compare with, even if the source filled in values.
    if (skill && skill->isAtTop())
        skill->gains = {};
    return skill;
}

// Returns the total experience at which a level starts. Level 1 starts at 0. The table's row for level 1 isn't used
// here, because it contains the experience that a skill gives as material.
int GrowingSkill::startOf(int someLevel) const
{
    return someLevel < 2 ? 0 : SkillManager::Instance()->getSkillExpByGradeAndLevel(grade, someLevel, whose);
}

int GrowingSkill::percent(int more) const
{
    // Uses 64 bits, so that adding `more` can't overflow. If level 3 starts at 300 and level 4 at
    // 500, a skill with 350 experience that gains 50 has 100 of the 200 it needs, which is 50
    // percent.
    const int64_t start = startOf(level);
    return isAtTop() ? 0 : ExpBar::percent(int64_t(exp) + more - start, startOf(level + 1) - start);
}

int GrowingSkill::levelWith(int more) const
{
    if (isAtTop())
        return topLevel;
    // Stops at the lower limit, so startOf() isn't asked for a level beyond it. With an open level
    // of 5, experience for level 7 still gives 5. A skill that's at level 6 already also gives 5,
    // and the caller can tell from this that the skill can't grow now.
    const int last = std::min(openLevel, topLevel);
    int reached = std::min(level, last);
    while (reached < last && int64_t(exp) + more >= startOf(reached + 1))
        ++reached;
    return reached;
}

int GrowingSkill::priceOf(int more) const
{
    // Rounds down: at 100 experience per silver, 250 costs 2 and 99 costs nothing. The lower bound
    // of 1 prevents a division by zero.
    return more / std::max(expPerSilver, 1);
}
