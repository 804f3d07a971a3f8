// The skills of generals.

#include "standin/skills.h"

#include "Model/skill.pb.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/PetMessages.h"
#include "network/protocol/TipMessages.h"
#include "standin/bag.h"
#include "standin/client.h"
#include "standin/fight.h"
#include "standin/generals.h"

#include <algorithm>
#include <optional>
#include <set>
#include <stdexcept>

using namespace CProto;
using namespace standin;

namespace {

// Marks an entry of Skills::byIndex as removed. Skills::add() may reuse its index, and
// Skills::tell() still sends the entry but doesn't count it.
constexpr int kGoneSkill = -1;

// Throws for an unknown id, so callers get a valid row without checking. Those that read ids from
// the player's skills test for kGoneSkill first.
const skill::skillinfo& skillRow(World& world, int id)
{
    if (auto* info = firstWith(world.table<skill::skilllist>().skillinfolist(), &skill::skillinfo::id, id))
        return *info;
    throw std::runtime_error("There is no skill " + std::to_string(id));
}

// Returns the total experience that a skill needs for a level, or 0 for a level above the highest. Level 1 needs none,
// so the table has another number there: the experience that the skill gives when it's fed to another skill.
int skillThreshold(World& world, int grade, int level, bool ofPet = false)
{
    for (auto& row : world.table<skill::skilllist>().skillexplist())
        if (int(row.quality()) == grade && int(row.level()) == level)
            return int(ofPet ? row.petexp() : row.exp());
    return 0;
}

// Climbs from level 1 until the next level needs more experience or doesn't exist. If level 2
// needs 100 and level 3 needs 300, then 250 gives level 2 and 300 gives level 3.
int skillLevelWith(World& world, int grade, int exp, bool ofPet = false)
{
    for (int level = 1;; ++level)
        if (int next = skillThreshold(world, grade, level + 1, ofPet); next == 0 || exp < next)
            return level;
}

// Each level adds a twentieth of the skill's initial strength. The skill's text shows the strength, and for how many
// turns the skill's effect lasts.
stSkillLevelData levelOfSkill(World& world, const skill::skillinfo& info, int level)
{
    // A skill with power 100 has strength 100 at level 1, 105 at level 2 and 120 at level 5.
    stSkillLevelData data { .cost_value = 1, .desc_values = { info.power() * (19 + level) / 20, kTurnsOfEffects } };
    // A level above the highest also gets 0, so the `next` values of a fully grown skill carry no
    // threshold.
    data.exp = level > 1 ? skillThreshold(world, info.grade(), level) : 0;
    for (auto& row : world.table<skill::skilllist>().skillleveluplist())
        if (row.id() == info.growid() && int(row.level()) == level)
            data.limit_level = int8_t(row.levellimit());
    return data;
}

bool isSpare(const stSkill& skill, int id)
{
    return skill.id == id && skill.position < 0;
}

// Uses the same test as the removal in changeSkills(), so the count is exactly what can be taken.
// Worn skills and those in `waiting` don't count.
int64_t countSkills(Player& player, int id)
{
    return std::ranges::count_if(player.state<Skills>().byIndex, [id](auto& kept) { return isSpare(kept.second, id); });
}

// A positive `by` adds that many skills of level 1, and a negative one removes spare skills. After
// adding, `by` is 0, so the loop at the end removes nothing.
void changeSkills(Player& player, int id, int by)
{
    auto& skills = player.edit<Skills>();
    for (; by > 0; --by)
        skills.add(skillAt(player.world, id, 1));

    // Sorted by experience, then by index. The index also keeps skills with equal experience
    // apart, which a set of bare numbers would merge.
    std::set<std::pair<int, int>> leastTrainedFirst;
    for (auto& [index, skill] : skills.byIndex)
        if (isSpare(skill, id))
            leastTrainedFirst.emplace(skill.current.exp, index);
    // With `by` at -2 and spare skills of 0, 50 and 0 experience, the two with 0 go and the third
    // stays. If there are too few, all of them go and the rest of the number is ignored.
    for (auto [exp, index] : leastTrainedFirst)
        if (by++ < 0)
            skills.byIndex[index].id = kGoneSkill;
}

// Returns the experience that the item gives as material. 0: the item isn't material.
int worthOfItem(Player& player, int id, bool ofPet)
{
    auto* row = firstWith(player.world.table<skill::skilllist>().skillitemlist(), &skill::skillitem::item, id);
    // Material of type 2 feeds only pets' skills, and type 1 only those of generals. The wrong
    // kind is worth 0, like an item that isn't in the list.
    return row && row->type() == (ofPet ? 2 : 1) ? int(row->exp()) : 0;
}

// Returns 0 for an index that is unknown, removed or worn by a general, which makes learnFrom()
// refuse it.
int worthOfSkill(Player& player, int index)
{
    auto& skills = player.state<Skills>().byIndex;
    auto kept = skills.find(index);
    if (kept == skills.end() || kept->second.id == kGoneSkill || kept->second.position >= 0)
        return 0;
    // The row of level 1 holds the basic worth, and all experience gathered since is added: 50 and
    // 120 make 170.
    return skillThreshold(player.world, skillRow(player.world, kept->second.id).grade(), 1) + kept->second.current.exp;
}

Lesson lessonFor(Player& player, int id, int exp)
{
    auto& info = skillRow(player.world, id);
    // The highest level starts at 0 and stays there if the skill can't be raised or no row suits
    // the player, and learnFrom() then refuses. With limits of 1, 10 and 20 for levels 1 to 3, a
    // player of level 15 can reach level 2.
    Lesson lesson { info.name(), info.grade(), false, exp, 0 };
    for (auto& row : player.world.table<skill::skilllist>().skillleveluplist())
        if (info.canlevelup() && row.id() == info.growid() && int(row.levellimit()) <= player.values.level)
            lesson.highestLevel = std::max(lesson.highestLevel, int(row.level()));
    return lesson;
}

void upgradeSkill(Client& client, const ZQCMD_CS_ASK_SKILL_LEVELUPCS& request)
{
    auto& player = client.player();
    const int general = request.general_id;
    std::optional<Lesson> lesson;
    // A negative general means that `request.skill` is an index into the player's own skills.
    // Otherwise it is the id of the skill that the given general was born with, and it must match.
    if (general < 0 && player.state<Skills>().byIndex.contains(request.skill)) {
        if (auto& skill = player.state<Skills>().byIndex[request.skill]; skill.id != kGoneSkill) {
            lesson = lessonFor(player, skill.id, skill.current.exp);
            lesson->ownIndex = request.skill;
        }
    } else if (player.state<Generals>().own.contains(general)) {
        if (auto skill = describeGeneral(player, general).default_skill; int(skill.id) == request.skill)
            lesson = lessonFor(player, request.skill, skill.current.exp);
    }
    if (!lesson)
        return client.refuse("You have no such skill.");
    // learn() has already refused the request if it returns false, so no second refusal is sent.
    if (!lesson->learn(client, request.materials))
        return;

    auto& skills = player.edit<Skills>();
    if (general < 0) {
        auto& skill = skills.byIndex[request.skill];
        auto grown = skillAt(player.world, skill.id, lesson->level);
        // skillAt() returns a record with index 0 and position -1, so both are kept from the old
        // one. Its experience is the bare threshold of the level, which the next line replaces
        // with the real total.
        skill = { skill.index, skill.id, grown.level, skill.position, grown.next, grown.current };
        skill.current.exp = lesson->exp;
    } else {
        // Only the fed experience is stored for a born skill. bornSkill() works out the level from
        // it each time.
        skills.fedToBornSkills[general] += lesson->gainedExp;
        player.edit<Generals>();
    }
    lesson->announce(client);
}

}

// The index 0 is a placeholder until Skills::add() assigns a real one.
stSkill standin::skillAt(World& world, int id, int level)
{
    auto& info = skillRow(world, id);
    return { 0, id, uint8_t(level), -1, levelOfSkill(world, info, level + 1), levelOfSkill(world, info, level) };
}

stSkillEx standin::bornSkill(Player& player, int general, int id, int level)
{
    const int fed = valueAt(player.state<Skills>().fedToBornSkills, general);
    while (level > 1 && skillThreshold(player.world, skillRow(player.world, id).grade(), level) == 0)
        --level; // practice has more steps than a skill has levels
    // Fed experience counts on top of what the practised level stands for. If level 2 needs 100
    // and level 3 needs 300, then practice to level 2 and 250 fed points make 350, and so level 3.
    const int exp = skillAt(player.world, id, level).current.exp + fed;
    level = std::max(level, skillLevelWith(player.world, skillRow(player.world, id).grade(), exp));
    auto skill = skillAt(player.world, id, level);
    skill.current.exp = exp;
    return { uint32_t(id), uint8_t(level), skill.next, skill.current };
}

// Experience beyond the skill's highest level is lost.
bool Lesson::learnFrom(Client& client, const std::vector<Material>& materials)
{
    auto refuse = [&](const char* why) {
        client.refuse(why);
        return false;
    };
    auto& player = client.player();
    const int beyond = skillThreshold(client.world, grade, highestLevel + 1, ofPet);
    // The skill may fill up to one point below the first forbidden level. If level 4 needs 600 and
    // only 3 is allowed, the limit is 599. If there is no level 4, it's the threshold of level 3.
    const int most = beyond > 0 ? beyond - 1 : skillThreshold(client.world, grade, highestLevel, ofPet);
    if (highestLevel < 1 || exp >= most)
        return refuse("This skill can't grow any further for now.");

    Goods cost;
    std::set<int> eatenSkills;
    int worth = 0;
    for (auto [isItem, index] : materials) {
        // Stays 0 for a skill that is fed to itself, listed twice or fed to a pet's skill, and the
        // whole lesson is then refused. Nothing has been taken at that point, as this loop only
        // adds up the price.
        int gives = 0;
        if (isItem) {
            cost.push_back({ Kind::Item, 1, int(valueAt(player.state<Bag>().items.grids(), index).itemid) });
            gives = worthOfItem(player, cost.back().id, ofPet);
        } else if (!ofPet && index != ownIndex && eatenSkills.insert(index).second) {
            gives = worthOfSkill(player, index);
        }
        if (gives <= 0)
            return refuse("One of the materials is gone.");
        worth += gives;
    }
    // The price follows the full worth of the materials. With a worth of 500 and room for 200
    // points, the player pays 500 silver and gains 200.
    cost.push_back({ Kind::Silver, worth });
    if (worth == 0 || !player.pay(cost))
        return refuse("You are short of silver or of materials.");
    // Must follow the payment, or a refused lesson would still use up the skills.
    for (int index : eatenSkills)
        player.edit<Skills>().byIndex[index].id = kGoneSkill;

    // Needs the old experience, so it comes before the sum is updated.
    const int before = skillLevelWith(client.world, grade, exp, ofPet);
    gainedExp = std::min(worth, most - exp);
    exp += gainedExp;
    level = skillLevelWith(client.world, grade, exp, ofPet);
    gainedLevels = level - before;
    return true;
}

void Lesson::announce(Client& client) const
{
    // Generic, because pets and generals have different reply types with the same two fields.
    auto succeed = [&](auto reply) {
        reply.value = uint32_t(level);
        reply.result = 1;
        client.reply(reply);
    };
    if (ofPet)
        succeed(ZQCMD_SC_RET_PET_SKILL_LEVELUPSC());
    else
        succeed(ZQCMD_SC_RET_SKILL_LEVELUPSC());

    ZQCMD_SC_HIGHLIGHT_TIPSC tip;
    tip.lines.push_back({ 0, {}, 0 });
    tip.lines.push_back({ 1, {}, 0 });
    tip.lines[0].message =
        gainedLevels > 0 ? skillName + " reaches level " + std::to_string(level) + "!" : "Well studied!";
    tip.lines[1].message = "Experience +" + std::to_string(gainedExp);
    client.push(tip);
}

// The skills of an advanced player. The general in the last column wears none yet. The spare skills, which no general
// wears, cover all grades. One of them can't be raised until the player has a higher level.
Skills::Skills(Player& player)
{
    constexpr struct {
        int id, level, column = -1;
    } kAdvancedSkills[] = { { 250, 4, 0 }, { 254, 5, 1 }, { 129, 3, 2 }, { 248, 4, 3 }, { 201, 1 }, { 253, 2 },
        { 212, 1 }, { 249, 6 }, { 251, 2 }, { 221, 1 }, { 247, 3 }, { 252, 1 }, { 232, 1 }, { 232, 1 }, { 241, 1 },
        { 242, 1 }, { 244, 1 }, { 244, 1 }, { 245, 2 }, { 246, 1 } };
    if (!player.isAdvanced)
        return;
    for (auto [id, level, column] : kAdvancedSkills) {
        auto skill = skillAt(player.world, id, level);
        skill.position = int16_t(column);
        // Puts a trained skill a third of the way to its next level: with thresholds of 100 and
        // 400 it gets 200. Skills of level 1 stay at 0.
        skill.current.exp += level > 1 ? (skill.next.exp - skill.current.exp) / 3 : 0;
        add(skill);
    }
}

void Skills::add(stSkill skill)
{
    // The limit is the capacity of the list that tell() sends, so byIndex always fits into the
    // message.
    for (int index = 0; index < int(decltype(ZQCMD_CSC_SKILL_DATASC::skills)::capacity); ++index) {
        if (!byIndex.contains(index) || byIndex[index].id == kGoneSkill) {
            skill.index = uint8_t(index);
            byIndex[index] = skill;
            return;
        }
    }
    waiting.push_back(skill);
}

int Skills::wornIn(int column) const
{
    for (auto& [index, skill] : byIndex)
        if (skill.id != kGoneSkill && skill.position == column)
            return index;
    return -1;
}

bool Skills::hasSpare() const
{
    return std::ranges::any_of(
        byIndex, [](auto& skill) { return skill.second.id != kGoneSkill && skill.second.position < 0; });
}

// Removed entries count as room because add() reuses them.
bool Skills::isFull() const
{
    return std::ranges::count_if(byIndex, [](auto& skill) { return skill.second.id != kGoneSkill; })
        >= int(decltype(ZQCMD_CSC_SKILL_DATASC::skills)::capacity);
}

void Skills::tell(Client& client)
{
    // Empties `waiting` before the loop, since add() puts skills that still find no room back into
    // it.
    for (auto& skill : std::exchange(waiting, {}))
        add(skill);
    // Compares with the number at the last call, so the notice appears only when more skills wait
    // than before, not each time the list is sent.
    if (waiting.size() > std::exchange(toldWaiting, waiting.size())) {
        ZQCMD_SC_SYSTEM_TIPSC tip;
        tip.text = "Your bag holds no more skills. This one waits until you sell or use up some.";
        client.push(tip);
    }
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
    rules.answer(upgradeSkill);
    rules.onEnter([](Client& client) { client.player().state<Skills>().tell(client); });
}
