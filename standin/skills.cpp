// The skills that generals can wear.

#include "standin/skills.h"

#include "Model/skill.pb.h"
#include "standin/client.h"

#include <algorithm>
#include <stdexcept>

using namespace CProto;
using namespace standin;

namespace {

constexpr int kGoneSkill = -1;

// A skill gains a twentieth of its first strength with each level.
stSkillLevelData levelOfSkill(const skill::skilllist& table, const skill::skillinfo& info, int level)
{
    stSkillLevelData data { .cost_value = 1, .desc_values = { info.power() * (19 + level) / 20 } };
    for (auto& row : table.skillexplist())
        if (int(row.quality()) == info.grade() && int(row.level()) == level && level > 1)
            data.exp = int(row.exp());
    for (auto& row : table.skillleveluplist())
        if (row.id() == info.growid() && int(row.level()) == level)
            data.limit_level = int8_t(row.levellimit());
    return data;
}

bool isSpare(const stSkill& skill, int id)
{
    return skill.id == id && skill.position < 0;
}

int64_t countSkills(Player& player, int id)
{
    return std::ranges::count_if(player.state<Skills>().byIndex, [id](auto& kept) { return isSpare(kept.second, id); });
}

void changeSkills(Player& player, int id, int by)
{
    auto& skills = player.edit<Skills>();
    for (; by > 0; --by)
        skills.add(skillAt(player.world, id, 1));
    for (auto& [index, skill] : skills.byIndex) {
        if (by < 0 && isSpare(skill, id)) {
            skill.id = kGoneSkill;
            ++by;
        }
    }
}

}

stSkill standin::skillAt(World& world, int id, int level)
{
    auto& table = world.table<skill::skilllist>();
    for (auto& info : table.skillinfolist())
        if (info.id() == id)
            return { 0, id, uint8_t(level), -1, levelOfSkill(table, info, level + 1),
                levelOfSkill(table, info, level) };
    throw std::runtime_error("There is no skill " + std::to_string(id));
}

// The old hand's last column has yet to be given a skill. There are spare ones of each grade, some to sell and to feed
// to others, and one that waits for the player's next levels.
Skills::Skills(Player& player)
{
    constexpr struct {
        int id, level, column = -1;
    } kOldHands[] = { { 250, 4, 0 }, { 254, 5, 1 }, { 129, 3, 2 }, { 248, 4, 3 }, { 201, 1 }, { 253, 2 }, { 212, 1 },
        { 249, 6 }, { 251, 2 }, { 221, 1 }, { 247, 3 }, { 252, 1 }, { 232, 1 }, { 232, 1 }, { 241, 1 }, { 242, 1 },
        { 244, 1 }, { 244, 1 }, { 245, 2 }, { 246, 1 } };
    if (!player.isOldHand)
        return;
    for (auto [id, level, column] : kOldHands) {
        auto skill = skillAt(player.world, id, level);
        skill.position = int16_t(column);
        skill.current.exp += level > 1 ? (skill.next.exp - skill.current.exp) / 3 : 0;
        add(skill);
    }
}

void Skills::add(stSkill skill)
{
    for (int index = 0; index < int(decltype(ZQCMD_CSC_SKILL_DATASC::skills)::capacity); ++index) {
        if (!byIndex.contains(index) || byIndex[index].id == kGoneSkill) {
            skill.index = uint8_t(index);
            byIndex[index] = skill;
            return;
        }
    }
}

int Skills::wornIn(int column) const
{
    for (auto& [index, skill] : byIndex)
        if (skill.id != kGoneSkill && skill.position == column)
            return index;
    return -1;
}

void Skills::tell(Client& client)
{
    ZQCMD_CSC_SKILL_DATASC list;
    for (auto& [index, skill] : byIndex) {
        list.skills.push_back(skill);
        list.total_count += skill.id != kGoneSkill;
    }
    client.push(list);
}

void standin::addSkills(Rules& rules)
{
    rules.keep(Kind::Skill, countSkills, changeSkills);
    rules.onEnter([](Client& client) { client.player().state<Skills>().tell(client); });
}
