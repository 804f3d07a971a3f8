// Generals, their souls (command 600), and summoning generals (602).

#include "standin/generals.h"

#include "engine/base/format.h"
#include "Model/equip.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/Power.h"
#include "network/protocol/GeneralGrowthMessages.h"
#include "network/protocol/GeneralMessages.h"
#include "standin/bag.h"
#include "standin/client.h"
#include "standin/fighters.h"
#include "standin/formation.h"
#include "standin/skills.h"

#include <algorithm>
#include <stdexcept>

using namespace CProto;
using namespace standin;

namespace {

constexpr int kFirstGrowth = 100;

// The generals of an advanced account. The five in the formation have been practised and trained, while some others are
// untouched.
constexpr struct {
    int id, level, practice = 0;
} kAdvancedGenerals[] = { { 125, 30, 4 }, { 85, 29, 3 }, { 95, 28, 2 }, { 11, 27, 2 }, { 15, 26, 1 }, { 13, 22, 1 },
    { 22, 20, 1 }, { 12, 28, 2 }, { 14, 12 }, { 20, 18, 1 }, { 21, 9 }, { 23, 1 }, { 10, 15, 1 }, { 30, 6 }, { 31, 1 },
    { 33, 4 }, { 34, 1 }, { 40, 3 }, { 41, 1 }, { 42, 1 }, { 44, 1 } };
// How many souls an advanced account has of each general. They're enough to summon two more generals.
constexpr std::pair<int, int> kAdvancedSouls[] = { { 16, 84 }, { 32, 20 }, { 125, 12 }, { 85, 3 }, { 11, 16 },
    { 10, 31 }, { 121, 46 }, { 103, 15 }, { 17, 38 }, { 24, 27 }, { 43, 4 } };
constexpr int kAdvancedLost = 43;

const general::generallist& generalTable(Player& player)
{
    return player.world.table<general::generallist>();
}

// Levels start at 1, and the entry at index 0 leads from level 1 to 2. A level beyond the ladder
// uses its last entry: with 50 entries, level 51 reads index 49. That happens at the top level,
// which is one above the number of entries.
int expToNextLevel(Player& player, const general::generalinfo& row, int level)
{
    auto& ladder = generalTable(player).generallevelarrays(row.class_() - 1).levels();
    return int(ladder[std::min(level, ladder.size()) - 1].need_exp());
}

stSkillEx innateSkill(Player& player, int id, int level)
{
    auto skill = skillAt(player.world, id, level);
    return { uint32_t(id), uint8_t(level), skill.next, skill.current };
}

// A fate lists partners, equipment and skills. It's in force while the general fights, all the partners are in the
// formation, and the general wears all the equipment and skills.
bool isInForce(Player& player, const general::fixfateinfo& fate, int id)
{
    auto& columns = player.state<Formation>().columns;
    auto* place = firstWith(columns, &Formation::Column::general, id);
    // A general who stands in the formation as an assist isn't found here, so his own fates stay
    // without effect. As a partner, an assist does count.
    if (!place)
        return false;
    // The position in the array is the column number by which the bag and the skills are also
    // looked up.
    int column = int(place - columns.data());
    auto isThere = [&](int partner) {
        return firstWhere(columns, [=](auto& it) { return it.general == partner || it.assist == partner; }) != nullptr;
    };
    auto isWorn = [&bag = player.state<Bag>(), column](int equipment) {
        for (int slot = 0; slot < Formation::kWornSlots; ++slot)
            if (int grid = bag.wornGrid(column, false, slot); grid >= 0)
                if (int(bag.equipment.grids().at(grid).itemid) == equipment)
                    return true;
        return false;
    };
    // A negative result means that the column has no skill, so it must be tested before the
    // lookup.
    auto isCarried = [&skills = player.state<Skills>(), column](int skill) {
        return skills.wornIn(column) >= 0 && skills.byIndex.at(skills.wornIn(column)).id == skill;
    };
    // An empty list is fulfilled at once, so a fate that lists just partners needs no equipment or
    // skill.
    return std::ranges::all_of(fate.fate_general(), isThere) && std::ranges::all_of(fate.fate_equip(), isWorn)
        && std::ranges::all_of(fate.fate_skill(), isCarried);
}

// Converts an added fate into the form of the table's fates, which have separate lists for generals and equipment.
// Generals' ids are smaller than those of equipment.
general::fixfateinfo asTableFate(const AddedFate& added)
{
    constexpr int kFirstPiece = 1'000'000;
    general::fixfateinfo fate;
    // Partner 85, for example, goes into the list of generals, and an id from 1'000'000 upwards
    // into the list of equipment. isInForce can then check added fates like those of the table.
    added.partner < kFirstPiece ? fate.add_fate_general(added.partner) : fate.add_fate_equip(added.partner);
    fate.set_attr_id(kAttrAttack);
    fate.set_attr_value(added.attack);
    return fate;
}

// Fills in growth and base attributes. They follow from the table, the level and the steps of practice so far.
void describeGrowth(Player& player, const general::generalinfo& row, const General& own, stGeneralData& data)
{
    // The result isn't checked for null, so the general's row must name an existing practice
    // ladder.
    auto& steps = firstWith(generalTable(player).practices(), &general::practiceinfo::id, row.practice_data_id())
                      ->practice_level();
    // After n steps the growth is the target of step n, which has index n - 1. Without practice
    // there's no such step.
    int growth = own.practice > 0 ? steps[own.practice - 1].target_growth_val() : kFirstGrowth;
    growth = std::max(growth, own.rebuiltGrowth);
    data.practice_growth_value = uint32_t(growth);
    for (int i = 0; i < kBaseAttributes; ++i) {
        // Growth takes effect from level 2 on. With growth 120, rate 5000 and level 11, it adds
        // 120 * 5000 * 10 / 10000 = 600. The product is computed in 64 bits, so that it can't
        // overflow before the division.
        int value = row.attr_basic(i) + int(int64_t(growth) * row.basic_rate(i) * (own.level - 1) / 10000);
        for (int step = 0; step < own.practice; ++step)
            value += steps[step].add_attr_type() == i ? steps[step].add_attr_val() : 0;
        data.base_attributes.push_back(uint32_t(value));
    }
}

// Changes the number of a general for pay and give. A negative `by` removes the general, whatever
// its size, along with all his development. With `by` = 3, a summon_num of 20 and no such general
// yet, the player gets him once and then 2 * 10 souls.
void changeGenerals(Player& player, int id, int by)
{
    // An unknown id throws here, before anything has changed.
    auto& row = generalRow(player, id);
    auto& generals = player.edit<Generals>();
    if (by < 0 && generals.own.erase(id))
        generals.lost.insert(id);
    for (int i = 0; i < by; ++i) {
        generals.lost.erase(id);
        if (!generals.own.try_emplace(id).second)
            generals.souls[id] += int(row.summon_num() / 2); // a general whom the player already has becomes souls
    }
}

void summonGeneral(Client& client, const ZQCMD_CSC_SUMMON_GENERALCS& request)
{
    auto& player = client.player();
    const int id = request.general_id;
    auto& row = generalRow(player, id);
    // Without this check, the player would pay the full number of souls and get half of them back,
    // because changeGenerals turns a second copy into souls.
    if (player.owned(Kind::General, id))
        return client.refuse(row.name() + " is with you already.");
    if (!player.pay({ { Kind::Soul, int(row.summon_num()), id } }))
        return client.refuse("More souls are needed.");
    player.give({ { Kind::General, 1, id } });
    ZQCMD_CSC_SUMMON_GENERALSC reply;
    reply.general_id = request.general_id;
    reply.message = row.name() + " has heard your call.";
    client.reply(reply);
}

}

const general::generalinfo& standin::generalRow(Player& player, int id)
{
    auto* row = firstWith(generalTable(player).generals(), &general::generalinfo::id, id);
    if (!row)
        throw std::runtime_error("There's no general " + std::to_string(id));
    return *row;
}

std::string standin::describeFate(World& world, const AddedFate& fate)
{
    // The partner is searched for in both tables. If it's no general, it must be a known piece of
    // equipment, because `piece` isn't checked.
    auto* general = firstWith(world.table<general::generallist>().generals(), &general::generalinfo::id, fate.partner);
    auto* piece = firstWith(world.table<equip::equiplist>().equips(), &equip::equipinfo::id, fate.partner);
    return engine::format("<S>%s %s: attack +%d</S>", general ? "Beside" : "With",
        general ? general->name() : piece->name(), fate.attack);
}

// Adds up the chances from all steps of practice so far. Each step is divided by ten and rounded
// down separately, so two steps of 15 give 1 + 1 = 2, not 3. A negative kind means that the step
// adds no chance. The player must have the general, or at() throws.
std::array<int, 5> standin::luckOfPractice(Player& player, int id)
{
    constexpr int kTenths = 10;
    std::array<int, 5> luck {};
    auto* ladder = firstWith(
        generalTable(player).practices(), &general::practiceinfo::id, generalRow(player, id).practice_data_id());
    for (int step = 0; step < player.state<Generals>().own.at(id).practice; ++step)
        if (int kind = ladder->practice_level(step).add_fight_attr_type(); kind >= 0)
            luck.at(size_t(kind)) += ladder->practice_level(step).add_fight_attr_val() / kTenths;
    return luck;
}

int standin::topLevelOfGenerals(Player& player)
{
    // A player of level 20 can raise generals to level 60, unless the ladder ends earlier. Its
    // last entry still leads to one more level, hence the + 1.
    return std::min(3 * player.values.level, generalTable(player).generallevelarrays(0).levels_size() + 1);
}

// Adds the cost of all completed levels to the experience in the current one. Experience that
// addExperience cut off at the top level isn't included.
int standin::totalExperience(Player& player, int id, const General& general)
{
    int total = general.exp;
    for (int level = 1; level < general.level; ++level)
        total += expToNextLevel(player, generalRow(player, id), level);
    return total;
}

int standin::addExperience(Player& player, int id, General& general, int exp)
{
    const int before = general.level;
    // This is a function because the level changes in the loop, and with it the experience needed.
    auto needed = [&] { return expToNextLevel(player, generalRow(player, id), general.level); };
    // The old level's cost is subtracted before the level rises. If levels 3 and 4 cost 100 and
    // 120, a general of level 3 with 50 who gains 200 reaches level 5 with 250 - 100 - 120 = 30
    // left, and the result is 2.
    for (general.exp += exp; general.exp >= needed() && general.level < topLevelOfGenerals(player); ++general.level)
        general.exp -= needed();
    // Has an effect when the top level stops the loop: the surplus is lost and the bar stays full.
    general.exp = std::min(general.exp, needed());
    return general.level - before;
}

// Builds the client's record in a fixed order: base attributes, training, fates, formation, and
// finally the combat power. Each step adds to `attributes`, so the power must be computed last.
stGeneralData standin::describeGeneral(Player& player, int id)
{
    auto& row = generalRow(player, id);
    auto& own = player.state<Generals>().own.at(id);
    stGeneralData data;
    data.container_index = data.general_id = int16_t(id);
    data.level = int16_t(own.level);
    data.exp = uint32_t(own.exp);
    data.exp_max = uint32_t(expToNextLevel(player, row, own.level));
    data.practice_level = int8_t(own.practice);
    data.default_skill = bornSkill(player, id, row.defaultskill(), 1 + own.practice);
    data.assist_skill = innateSkill(player, row.assistskill(), 1);
    describeGrowth(player, row, own, data);

    data.kungfu_points = uint16_t(own.kungfuPoints);
    data.used_kungfu_points = uint32_t(weightedPower(own.kungfu));
    // With a base attribute of 200 and 16 from training, the record holds the pair 16 and 100, and
    // the attribute becomes 216. The index advances after both uses of the base attribute.
    for (int i = 0; int trained : own.kungfu) {
        data.kungfu_attributes.push_back({ uint32_t(trained), data.base_attributes[i] / 2 });
        data.attributes.push_back(data.base_attributes[i++] + uint32_t(trained));
    }

    // Adds the fate's gain as a side effect of testing it, so call it once per fate, and after
    // `attributes` has been filled.
    auto takeGain = [&](const general::fixfateinfo& fate) {
        const bool inForce = isInForce(player, fate, id);
        if (inForce)
            data.attributes[int(fate.attr_id())] += fate.attr_value();
        return inForce;
    };
    // One bit per fate, rounded up to whole bytes. Nine fates need (9 + 7) / 8 = 2 bytes, and the
    // ninth is bit 0 of the second byte.
    data.fixed_fates.setsize(size_t(row.fixfateid_size() + 7) / 8);
    for (int n = 0; n < row.fixfateid_size(); ++n)
        if (takeGain(generalTable(player).generalfixfates(row.fixfateid(n))))
            data.fixed_fates[n / 8] |= uint8_t(1 << n % 8);
    if (auto& added = own.addedFate)
        data.fate_additions.push_back(
            { added->name, describeFate(player.world, *added), takeGain(asTableFate(*added)) });
    for (int i = 0; uint32_t gain : gainsInFormation(player, id))
        data.attributes[i++] += gain;
    // Applies to generals who fight in a column themselves, not to assists.
    if (firstWith(player.state<Formation>().columns, &Formation::Column::general, id))
        strengthenFighter(player, data.attributes);
    data.combat_power = uint32_t(weightedPower(data.attributes));
    return data;
}

Generals::Generals(Player& player)
{
    // The lookup creates the entry with default values, so a new player starts with this general
    // at level 1.
    own[kFirstGeneral];
    if (!player.isAdvanced)
        return;
    for (auto [id, level, practice] : kAdvancedGenerals) {
        // Training grows with the square of practice: practice 4 gives 16, and so additions of
        // 256, 48, 32, 32 and 16. The experience lies between 10% and 80% of what the next level
        // needs, so no general is already due for a level-up.
        int trained = practice * practice;
        own[id] = { .level = level,
            .exp = level > 1 ? expToNextLevel(player, generalRow(player, id), level) * (1 + id % 8) / 10 : 0,
            .practice = practice,
            .kungfuPoints = 2 * level + 10 * practice,
            .kungfu = { 16 * trained, 3 * trained, 2 * trained, 2 * trained, trained } };
    }
    // Must follow the loop, which replaces this general's whole entry and would drop the fate.
    own[kFirstGeneral].addedFate = { "Steady Friendship", 85, 25 };
    souls.insert(std::begin(kAdvancedSouls), std::end(kAdvancedSouls));
    lost.insert(kAdvancedLost);
}

void Generals::tell(Client& client)
{
    ZQCMD_SC_USERGENERAL_FULLDATASC list;
    for (auto& [id, general] : own)
        list.generals.push_back(describeGeneral(client.player(), id));
    for (auto [id, count] : souls) {
        // The client finds a count by its position, which is the general's id, so gaps are filled
        // with zeros. Souls for 3 and 5 produce 0, 0, 0, n, 0, m. This relies on the map's
        // ascending order.
        while (list.souls.size() < id)
            list.souls.push_back(0);
        list.souls.push_back(count);
    }
    for (int id : lost)
        list.lost.push_back({ int16_t(id), int16_t(id) });
    client.push(list);
    // The player's power depends on the generals, so it's renewed whenever they're sent.
    client.player().values.combat = sideOf(client.player()).power();
}

void standin::addGenerals(Rules& rules)
{
    rules.keep(
        Kind::General, [](Player& player, int id) { return int64_t(player.state<Generals>().own.count(id)); },
        changeGenerals);
    // Counting avoids operator[], which would add an empty entry for each id asked about. A change
    // looks up the general's row first, so an unknown id throws before an entry is made.
    rules.keep(
        Kind::Soul,
        [](Player& player, int id) {
            auto& souls = player.state<Generals>().souls;
            return souls.contains(id) ? souls.at(id) : 0;
        },
        [](Player& player, int id, int by) { player.edit<Generals>().souls[int(generalRow(player, id).id())] += by; });
    rules.answer(summonGeneral);
    rules.onEnter([](Client& client) { client.player().state<Generals>().tell(client); });
}
