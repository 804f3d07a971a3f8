/*
 * Keeps the player's skills in a protobuf list that the server updates record by record, and
 * derives sorted, filtered and per-grade selections from it. The sorted selection stores skill
 * indexes and looks each one up again on request, so it shows current data, while the filtered one
 * holds copies that stay as they were until the next filter. Grades and prices come from the
 * table, so skills without a row there drop out of the selections that need them. The popup with a
 * skill's details works from the shared m_detail, which has to be filled before showDetail.
 */
#include "ModelManager/skills/SkillManager.h"

#include "Base/StringManager.h"
#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "Model/battleArray.pb.h"
#include "Model/general.datalist.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/formation/BattleMapManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/skills/SkillLevels.h"
#include "ModelManager/VersionManager.h"
#include "network/protocol/SkillMessages.h"

#include <algorithm>

using skill::skilldata;

namespace {

// Filled by parseSkillData and read by dropMissing.
ResyncedKeys toldSkills;

// Other functions here call a skill free if its position is negative. A position of
// kFormationColumns or more is therefore neither in the formation nor free.
bool standsInFormation(const skilldata& skill)
{
    return skill.battlearray_index() >= 0 && skill.battlearray_index() < kFormationColumns;
}

// Whether a general in the formation has the skill. A skill in a column without a general doesn't count.
bool isWorn(const skilldata& skill)
{
    // The range check comes first, so the formation isn't asked for a column that it doesn't have.
    auto* column = standsInFormation(skill)
        ? BattleArrayManager::Instance()->getBackupBattleGeneral(skill.battlearray_index())
        : nullptr;
    return column && column->generalindex() >= 0;
}

bool isAmong(std::span<const int> numbers, int number)
{
    return std::ranges::find(numbers, number) != numbers.end();
}

void logSkillLevel(const char* which, const CProto::stSkill& skill, const CProto::stSkillLevelData& level)
{
    engine::log("skill_levelup_%s[id = %d, costvalue = %d, exp = %d, level = %d, limit_level = %d]", which, skill.id,
        level.cost_value, level.exp, int(skill.level), int(level.limit_level));
}

}

SkillManager* SkillManager::Instance()
{
    static SkillManager manager;
    return &manager;
}

SkillManager::SkillManager()
    : m_skills(std::make_unique<skill::skillDynamiclist>())
    , m_filtered(std::make_unique<skill::skillDynamiclist>())
{
}

SkillManager::~SkillManager() = default;

int SkillManager::readLocalData()
{
    // The skills come from the server, so records from before this load are removed and only the
    // table is read.
    m_skills->Clear();
    loadTable();
    return 0;
}

void SkillManager::ReleaseData()
{
    clearTable();
    m_skills->Clear();
    m_filtered->Clear();
    m_sorted.clear();
    clearSkillMaterialData(); // the chosen materials are indexes that are only valid for this player's bag
}

void SkillManager::parseSkillData(const CProto::ZQCMD_CSC_SKILL_DATASC& list)
{
    VersionManager::Instance()->setVersion_dynamic(CProto::kSkillData, uint32_t(list.version));
    VersionManager::Instance()->setVersion_dynamic(CProto::kSkillExtraData, uint32_t(list.second_version));
    m_skills->set_version(list.version);
    m_skills->set_tital_count(list.total_count);
    // The keys are for dropMissing. The list itself changes only the skills that it names.
    toldSkills.hear(list.skills, &CProto::stSkill::index);
    for (auto& skill : list.skills)
        addSkillDynamicData(skill);
}

void SkillManager::dropMissing()
{
    auto& skills = *m_skills->mutable_itemdata();
    auto isGone = [](auto& skill) { return toldSkills.lacks(skill.index()); };
    // remove_if moves later records forward into the gaps, so a pointer taken earlier may now show
    // a different skill. Keep indexes instead.
    skills.erase(std::remove_if(skills.begin(), skills.end(), isGone), skills.end());
}

void SkillManager::addSkillDynamicData(const CProto::stSkill& told)
{
    constexpr int kGone = -1;
    constexpr size_t kEnoughToCompose = 5;
    auto& skills = *m_skills->mutable_itemdata();
    auto old = std::find_if(skills.begin(), skills.end(), [&](auto& skill) { return skill.index() == told.index; });
    bool isNew = old == skills.end();
    // This id marks a removal. If the skill isn't in the list, there's nothing to do.
    if (told.id == kGone) {
        if (!isNew)
            skills.erase(old);
        return;
    }

    auto& skill = isNew ? *skills.Add() : *old;
    skill.set_index(told.index);
    skill.set_id(told.id);
    skill.set_level(told.level);
    skill.set_battlearray_index(told.position);
    setSkillLevels(skill, told.next, told.current);
    logSkillLevel("next", told, told.next);
    logSkillLevel("current", told, told.current);

    // Only a new skill can raise the notice, not a change to one that the player already had. The
    // skill is already in the list with its id, so it counts itself: with four others of its
    // grade, equipped or not, it's the fifth.
    auto* info = isNew ? getSkillInfoById(told.id) : nullptr;
    if (info && getSkillDataByGrade(info->grade(), true).size() >= kEnoughToCompose)
        NoticeManager::Instance()->setNoticeByType(kSpareSkills, true);
}

int SkillManager::getDynamicDataSize() const
{
    return m_skills->itemdata_size();
}

const skilldata* SkillManager::getSkillDataByIndex(int position) const
{
    return atIndex(m_skills->itemdata(), position);
}

// The index is the number that the server gave to this one skill, not its place in the list, so it
// stays the same when other skills are removed.
const skilldata* SkillManager::getSkillDataByDynamicIndex(int skillIndex) const
{
    return firstWith(m_skills->itemdata(), &skilldata::index, skillIndex);
}

// The pointers lead into the list and are only good until it changes.
std::vector<const skilldata*> SkillManager::getSkillDataByGrade(int grade, bool withEquipped) const
{
    std::vector<const skilldata*> skills;
    for (auto& skill : m_skills->itemdata()) {
        auto* info = getSkillInfoById(skill.id());
        if (info && info->grade() == grade && (withEquipped || skill.battlearray_index() < 0))
            skills.push_back(&skill);
    }
    return skills;
}

// Uses the position alone, so a skill in a column without a general isn't counted, although isWorn
// is false for it.
int SkillManager::getSkillCountById(int skillId) const
{
    auto& skills = m_skills->itemdata();
    return int(std::count_if(
        skills.begin(), skills.end(), [=](auto& skill) { return skill.id() == skillId && !standsInFormation(skill); }));
}

bool SkillManager::isSkillEquipOn(int skillIndex) const
{
    auto* skill = getSkillDataByDynamicIndex(skillIndex);
    return skill && isWorn(*skill);
}

template <class Fits>
std::vector<int> SkillManager::sortedIndexes(Fits fits) const
{
    // The key sorts in ascending order: skills not worn by a general first, then low grades, then
    // high ids, then low levels. The id is negated to reverse it, so of the ids 30 and 40, 40
    // comes first. It has 64 bits so that the negation can't overflow.
    struct Row {
        std::tuple<bool, int, int64_t, int> key;
        int index;
    };
    // The keys are computed once for each skill, so the comparisons don't ask the table and the
    // formation again.
    std::vector<Row> rows;
    for (auto& skill : m_skills->itemdata())
        if (auto* info = getSkillInfoById(skill.id()); info && fits(skill, *info))
            rows.push_back({ { isWorn(skill), info->grade(), -int64_t(skill.id()), skill.level() }, skill.index() });
    std::ranges::stable_sort(rows, {}, &Row::key);
    std::vector<int> indexes;
    for (auto& row : rows)
        indexes.push_back(row.index);
    return indexes;
}

// Leaves out single skills by index, whereas filtSkillDynamicData leaves out every copy with a
// given id.
void SkillManager::sortSkillItems(std::span<const int> exceptIndexes)
{
    m_sorted = sortedIndexes([=](auto& skill, auto&) { return !isAmong(exceptIndexes, skill.index()); });
}

void SkillManager::sortDynamicSkillAtQuality(int grade, bool onlyFree)
{
    m_sorted = sortedIndexes([=](auto& skill, auto& info) {
        // Here a skill in a column without a general isn't free, although the sort places it among
        // those that aren't worn.
        return (grade == kAnyGrade || info.grade() == grade) && !(onlyFree && standsInFormation(skill));
    });
}

// Returns its own list and leaves m_sorted alone, so a screen that uses the sorted skills isn't
// disturbed.
std::vector<int> SkillManager::sortSoldSkillItems() const
{
    return sortedIndexes(
        [](auto& skill, auto& info) { return info.sold_price() > 0 && skill.battlearray_index() < 0; });
}

const skilldata* SkillManager::getSortedSkillByIndex(int position) const
{
    auto* index = atIndex(m_sorted, position);
    if (!index)
        engine::log("error idex");
    // The skill may have gone since the sort, so even a valid position can give null.
    return index ? getSkillDataByDynamicIndex(*index) : nullptr;
}

void SkillManager::filtSkillDynamicData(std::span<const int> exceptIds)
{
    m_filtered->Clear();
    for (auto& skill : m_skills->itemdata())
        if (!isAmong(exceptIds, skill.id()))
            *m_filtered->add_itemdata() = skill;
}

void SkillManager::filterSkillDataOfBornSkillID(int generalId)
{
    // The temporary array lives until the end of the call, which is long enough for the span. For
    // an unknown general nothing is excluded, and the filtered list becomes a copy of all skills.
    if (auto* general = GeneralManager::Instance()->getGeneralDataByID(generalId))
        filtSkillDynamicData(std::array { general->default_skill().id(), general->assist_skill().id() });
    else
        filtSkillDynamicData({});
}

const skilldata* SkillManager::getFilterSkillDataByIndex(int position) const
{
    return atIndex(m_filtered->itemdata(), position);
}

// `skillIndex` only matters for a skill in the bag. The other holders are found through
// m_detail.ownerId, so showMySkillDataView has to set the owner first.
std::vector<int> SkillManager::getAttPlusResultValue(SkillHolder holder, int skillIndex) const
{
    auto all = [](auto& values) { return std::vector<int>(values.begin(), values.end()); };
    if (holder == kSkillOfPet) {
        auto* pet = PetManager::Instance()->getPetGridByPetID(m_detail.ownerId);
        return pet ? all(pet->default_skill.current.desc_values) : std::vector<int>();
    }
    const skilldata* skill = nullptr;
    if (holder == kSkillOfBag)
        skill = getSkillDataByDynamicIndex(skillIndex);
    else if (auto* general = GeneralManager::Instance()->getGeneralDataByID(m_detail.ownerId))
        skill = holder == kBornSkill ? &general->default_skill() : &general->assist_skill();
    return skill ? all(skill->current_data().descvalue()) : std::vector<int>();
}

std::string SkillManager::getSkillShortDesAttPlus(const std::string& format, SkillHolder holder, int skillIndex) const
{
    auto values = getAttPlusResultValue(holder, skillIndex);
    // The number of arguments is fixed when compiling, so each size needs its own case. Without
    // values, for instance if the owner isn't found, the text gets a single 0.
    switch (values.size()) {
    case 1: return StringManager::Format(format, values[0]);
    case 2: return StringManager::Format(format, values[0], values[1]);
    case 3: return StringManager::Format(format, values[0], values[1], values[2]);
    default: return StringManager::Format(format, 0);
    }
}

// Sets only the fields for this mode. The others keep what an earlier popup left, so a reader of
// m_detail has to look at the mode first.
void SkillManager::showMySkillDataView(int skillIndex, BAGCELL_TYPE cell, int ownerId)
{
    m_detail.skillIndex = skillIndex;
    m_detail.cell = cell;
    m_detail.ownerId = ownerId;
    showDetail(kMySkill);
}

void SkillManager::showSkillOriginDataView(int skillId, BAGCELL_TYPE cell)
{
    m_detail.skillId = skillId;
    m_detail.cell = cell;
    // A skill from the table has no owner and no data from the server, so it's shown at level 1
    // without values.
    m_detail.level = 1;
    m_detail.values.clear();
    showDetail(kSkillOfTable);
}

void SkillManager::showOthersSkillDataView(int skillId, int level, std::span<const int> values)
{
    constexpr size_t kMostValues = 4;
    m_detail.skillId = skillId;
    m_detail.cell = kNoCell; // otherwise a leftover value could make the popup treat the skill as a pet's
    m_detail.level = level;
    // Of six values, the first four are kept. The minimum keeps the end within the span when there
    // are fewer.
    if (!values.empty())
        m_detail.values.assign(values.begin(), values.begin() + ptrdiff_t(std::min(values.size(), kMostValues)));
    showDetail(kOthersSkill);
}

void SkillManager::showDetail(SkillDetailMode mode)
{
    // A popup that's still open is closed first, so that it opens anew with the new details.
    CGame::Instance()->ClosePopup(kSkillDetailView);
    m_detail.mode = mode;
    CGame::Instance()->ShowPopup(kSkillDetailView);
}
