// Generals, their souls (600), summoning (602) and the formation (603, 605).

#include "standin/generals.h"

#include "Model/battlemap.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/Power.h"
#include "network/protocol/GeneralGrowthMessages.h"
#include "network/protocol/GeneralMessages.h"
#include "standin/client.h"
#include "standin/skills.h"
#include "standin/things.h"

#include <algorithm>
#include <stdexcept>

using namespace CProto;
using namespace standin;

namespace {

constexpr int kFirstGeneral = 125;
constexpr int kFirstGrowth = 100;
constexpr int kWornSlots = 4;

// The five who fight have been practised and trained; the others wait their turn, some untouched.
constexpr struct {
    int id, level, practice = 0;
} kOldHandsGenerals[] = { { 125, 30, 4 }, { 85, 29, 3 }, { 95, 28, 2 }, { 11, 27, 2 }, { 15, 26, 1 }, { 13, 22, 1 },
    { 22, 20, 1 }, { 12, 28, 2 }, { 14, 12 }, { 20, 18, 1 }, { 21, 9 }, { 23, 1 }, { 10, 15, 1 }, { 30, 6 }, { 31, 1 },
    { 33, 4 }, { 34, 1 }, { 40, 3 }, { 41, 1 }, { 42, 1 }, { 44, 1 } };
// Enough to summon two, to practise with some, and a start on others.
constexpr std::pair<int, int> kOldHandsSouls[] = { { 16, 84 }, { 32, 20 }, { 125, 12 }, { 85, 3 }, { 11, 16 },
    { 10, 31 }, { 121, 46 }, { 103, 15 }, { 17, 38 }, { 24, 27 }, { 43, 4 } };
constexpr int kOldHandsLost = 43;

const general::generallist& generalTable(Player& player)
{
    return player.world.table<general::generallist>();
}

const general::generalinfo& generalRow(Player& player, int id)
{
    auto* row = firstWith(generalTable(player).generals(), &general::generalinfo::id, id);
    if (!row)
        throw std::runtime_error("There's no general " + std::to_string(id));
    return *row;
}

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

// Fates are in force for those who fight: beside their partners, or with their piece or their skill on.
bool isInForce(Player& player, const general::fixfateinfo& fate, int id)
{
    auto& columns = player.state<Formation>().columns;
    auto* place = firstWith(columns, &Formation::Column::general, id);
    if (!place)
        return false;
    int column = int(place - columns.data());
    auto isThere = [&](int partner) {
        return firstWhere(columns, [=](auto& it) { return it.general == partner || it.assist == partner; }) != nullptr;
    };
    auto isWorn = [&bag = player.state<Bag>(), column](int equipment) {
        for (int slot = 0; slot < kWornSlots; ++slot)
            if (int grid = bag.wornGrid(column, false, slot); grid >= 0)
                if (int(bag.equipment.grids().at(grid).itemid) == equipment)
                    return true;
        return false;
    };
    auto isCarried = [&skills = player.state<Skills>(), column](int skill) {
        return skills.wornIn(column) >= 0 && skills.byIndex.at(skills.wornIn(column)).id == skill;
    };
    return std::ranges::all_of(fate.fate_general(), isThere) && std::ranges::all_of(fate.fate_equip(), isWorn)
        && std::ranges::all_of(fate.fate_skill(), isCarried);
}

// From the table, the level and the steps of practice so far.
void describeGrowth(Player& player, const general::generalinfo& row, const General& own, stGeneralData& data)
{
    auto& steps = firstWith(generalTable(player).practices(), &general::practiceinfo::id, row.practice_data_id())
                      ->practice_level();
    int growth = own.practice > 0 ? steps[own.practice - 1].target_growth_val() : kFirstGrowth;
    data.practice_growth_value = uint32_t(growth);
    for (int i = 0; i < kBaseAttributes; ++i) {
        int value = row.attr_basic(i) + int(int64_t(growth) * row.basic_rate(i) * (own.level - 1) / 10000);
        for (int step = 0; step < own.practice; ++step)
            value += steps[step].add_attr_type() == i ? steps[step].add_attr_val() : 0;
        data.base_attributes.push_back(uint32_t(value));
    }
}

void changeGenerals(Player& player, int id, int by)
{
    auto& row = generalRow(player, id);
    auto& generals = player.edit<Generals>();
    if (by < 0 && generals.own.erase(id))
        generals.lost.insert(id);
    for (int i = 0; i < by; ++i) {
        generals.lost.erase(id);
        if (!generals.own.try_emplace(id).second)
            generals.souls[id] += int(row.summon_num() / 2); // nobody is owned twice
    }
}

void summonGeneral(Client& client, const ZQCMD_CSC_SUMMON_GENERALCS& request)
{
    auto& player = client.player();
    const int id = request.general_id;
    auto& row = generalRow(player, id);
    if (player.owned(Kind::General, id))
        return client.refuse(row.name() + " is with you already.");
    if (!player.pay({ { Kind::Soul, int(row.summon_num()), id } }))
        return client.refuse("More souls are needed.");
    player.give({ { Kind::General, 1, id } });
    client.tellChanges();
    ZQCMD_CSC_SUMMON_GENERALSC reply;
    reply.general_id = request.general_id;
    reply.message = row.name() + " has heard your call.";
    client.reply(reply);
}

// Somebody fights, all are the player's, nobody stands twice, and no locked place is opened this way.
bool isSoundFormation(Player& player, const stBattleArray& wish)
{
    auto& columns = player.state<Formation>().columns;
    if (size_t(wish.grids.size()) != columns.size())
        return false;
    std::set<int> placed;
    for (size_t column = 0; auto& grid : wish.grids) {
        if (columns[column++].assist == Formation::kLocked && grid.assist_id >= 0)
            return false;
        for (int id : { grid.general_id, grid.assist_id })
            if (id >= 0 && (!player.owned(Kind::General, id) || !placed.insert(id).second))
                return false;
    }
    return std::ranges::any_of(wish.grids, [](auto& grid) { return grid.general_id >= 0; });
}

// What is worn moves with its column, or is taken off; nothing is put on this way.
void moveWornThings(Player& player, const stBattleArray& wish)
{
    auto& equipment = player.edit<Bag>().equipment;
    for (auto& [number, piece] : equipment.grids()) {
        if (!piece.onoffdata.ison)
            continue;
        auto& worn = equipment.edit(number).onoffdata = {};
        for (int column = 0; column < wish.grids.size(); ++column)
            for (bool assist : { false, true })
                if (auto& grid = wish.grids[column];
                    std::ranges::count(assist ? grid.assist_equips : grid.equips, number, &stBattleArrayEquip::index))
                    worn = { 1, uint8_t(column), assist };
    }
    for (auto& [index, skill] : player.edit<Skills>().byIndex) {
        auto* carrier = skill.position < 0 ? nullptr : firstWith(wish.grids, &stBattleArrayGeneral::skill, index);
        skill.position = int16_t(carrier ? carrier - &wish.grids[0] : -1);
    }
}

void changeFormation(Client& client, const ZQCMD_CS_USERGENERAL_BATTLEARRAY_CHANGECS& request)
{
    auto& player = client.player();
    ZQCMD_SC_USERGENERAL_BATTLEARRAY_CHANGE_RETSC reply;
    reply.result = isSoundFormation(player, request.formation);
    if (reply.result) {
        moveWornThings(player, request.formation);
        auto& formation = player.edit<Formation>();
        formation.map = request.map;
        for (int i = 0; auto& column : formation.columns) {
            auto& grid = request.formation.grids[i++];
            column.general = grid.general_id;
            if (column.assist != Formation::kLocked)
                column.assist = std::max<int>(grid.assist_id, -1);
        }
        player.edit<Generals>(); // their fates follow who stands beside whom
    }
    client.reply(reply);
}

}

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
    data.default_skill = innateSkill(player, row.defaultskill(), 1 + own.practice);
    data.assist_skill = innateSkill(player, row.assistskill(), 1);
    describeGrowth(player, row, own, data);

    data.kungfu_points = uint16_t(own.kungfuPoints);
    data.used_kungfu_points = uint32_t(weightedPower(own.kungfu));
    for (int i = 0; int trained : own.kungfu) {
        data.kungfu_attributes.push_back({ uint32_t(trained), data.base_attributes[i] / 2 });
        data.attributes.push_back(data.base_attributes[i++] + uint32_t(trained));
    }

    data.fixed_fates.setsize(size_t(row.fixfateid_size() + 7) / 8);
    for (int n = 0; n < row.fixfateid_size(); ++n) {
        auto& fate = generalTable(player).generalfixfates(row.fixfateid(n));
        if (!isInForce(player, fate, id))
            continue;
        data.fixed_fates[n / 8] |= uint8_t(1 << n % 8);
        data.attributes[int(fate.attr_id())] += fate.attr_value();
    }
    for (auto& fate : own.addedFates)
        data.fate_additions.push_back(fate);
    data.combat_power = uint32_t(weightedPower(data.attributes));
    return data;
}

Generals::Generals(Player& player)
{
    own[kFirstGeneral];
    if (!player.isOldHand)
        return;
    for (auto [id, level, practice] : kOldHandsGenerals) {
        int trained = practice * practice;
        own[id] = { .level = level,
            .exp = level > 1 ? expToNextLevel(player, generalRow(player, id), level) * (1 + id % 8) / 10 : 0,
            .practice = practice,
            .kungfuPoints = 2 * level + 10 * practice,
            .kungfu = { 16 * trained, 3 * trained, 2 * trained, 2 * trained, trained } };
    }
    own[kFirstGeneral].addedFates.push_back({ "Steady Friendship", "<S>Beside Barnaby: attack +25</S>", 1 });
    souls.insert(std::begin(kOldHandsSouls), std::end(kOldHandsSouls));
    lost.insert(kOldHandsLost);
}

void Generals::tell(Client& client)
{
    ZQCMD_SC_USERGENERAL_FULLDATASC list;
    for (auto& [id, general] : own)
        list.generals.push_back(describeGeneral(client.player(), id));
    for (auto [id, count] : souls) {
        while (list.souls.size() < id)
            list.souls.push_back(0);
        list.souls.push_back(count);
    }
    for (int id : lost)
        list.lost.push_back({ int16_t(id), int16_t(id) });
    client.push(list);
}

Formation::Formation(Player& player)
{
    columns[2].general = kFirstGeneral;
    if (!player.isOldHand)
        return;
    columns = { { { 11 }, { kFirstGeneral, 13 }, { 85, 22 }, { 95, -1 }, { 15 } } };
    map = 3;
}

void Formation::tell(Client& client)
{
    auto& player = client.player();
    ZQCMD_SC_USERGENERAL_BATTLEARRAYSC message;
    for (int column = 0; auto [general, assist] : columns) {
        stBattleArrayGeneral grid { int16_t(general), int16_t(assist), int16_t(player.state<Skills>().wornIn(column)),
            {}, {} };
        for (int slot = 0; slot < kWornSlots; ++slot) {
            grid.equips.push_back({ int16_t(player.state<Bag>().wornGrid(column, false, slot)) });
            grid.assist_equips.push_back({ int16_t(player.state<Bag>().wornGrid(column, true, slot)) });
        }
        message.formation.grids.push_back(grid);
        ++column;
    }
    message.map = int8_t(map);
    for (auto& row : client.world.table<battlemap::battlemaplist>().battlemaps())
        if (row.needlevel() > 0 && int(row.needlevel()) <= player.values.level) // those without a level are enemies'
            message.maps.push_back(uint8_t(row.id()));
    client.push(message);
}

void standin::addGenerals(Rules& rules)
{
    rules.keep(
        Kind::General, [](Player& player, int id) { return int64_t(player.state<Generals>().own.count(id)); },
        changeGenerals);
    rules.keep(
        Kind::Soul,
        [](Player& player, int id) {
            auto& souls = player.state<Generals>().souls;
            return souls.contains(id) ? souls.at(id) : 0;
        },
        [](Player& player, int id, int by) { player.edit<Generals>().souls[int(generalRow(player, id).id())] += by; });
    rules.answer(summonGeneral);
    rules.answer(changeFormation);
    // The formation first: the generals' arrival is when the client looks who in it can practise.
    rules.onEnter([](Client& client) {
        client.player().state<Formation>().tell(client);
        client.player().state<Generals>().tell(client);
    });
}
