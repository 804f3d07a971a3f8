// The bag. Test commands:
//     give "Wooden Chest" 3     gives items or equipment to all players in the game; a negative count takes them away
//     give soul Pearl -20       the same for other kinds: general, soul, skill, pet, petsoul and present
//     give experience 400
// Things can also be named by their ids. That's necessary if several have the same name.

#include "standin/bag.h"

#include "Model/equip.pb.h"
#include "Model/general.pb.h"
#include "Model/generalAdmire.pb.h"
#include "Model/item.pb.h"
#include "Model/pet.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/Lookup.h"
#include "standin/client.h"
#include "standin/names.h"

#include <iomanip>
#include <sstream>
#include <stdexcept>

using namespace CProto;
using namespace standin;

namespace {

// The client shows this number as the limit for items, and also for equipment. Nothing enforces the limit.
constexpr int kBagGrids = 1000;

// Each pair is an id and a count. The constructor passes them to changeItems, so a count above the
// item's stack limit spreads over several grids.
const std::pair<int, int> kAdvancedItems[] = {
    // Items that the player can open or eat
    { 4430010, 1 }, { 4430011, 14 }, { 4430012, 2 }, { 4430013, 1 }, { 4431001, 25 }, { 4431002, 6 }, { 4431003, 1 },
    { 4431004, 12 }, { 4431005, 2 }, { 4431009, 2 },
    // Tokens and tickets
    { 4440002, 4 }, { 4440003, 5 }, { 4443001, 3 }, { 4443002, 2 }, { 4445005, 3 }, { 4446003, 40 },
    // For generals, skills and pets
    { 4442001, 120 }, { 4444001, 8 }, { 4445001, 30 }, { 4445002, 12 }, { 4445003, 4 }, { 4446001, 60 }, { 4446002, 6 },
    { 4447001, 10 }, { 4447002, 6 }, { 4447003, 3 }, { 4449001, 4 }, { 4449002, 2 }, { 4441001, 8 }, { 4441002, 3 },
    { 4441003, 1 }, { 4441011, 8 }, { 4441012, 3 }, { 4441013, 1 }, { 4448001, 30 },
    // For equipment: materials for refining, spar and fragments. The fragments with the id 4420141 are enough to make a
    // piece of equipment. Those with the id 4420240 are too few, but spar can replace the missing ones.
    { 4411001, 35 }, { 4412001, 18 }, { 4413001, 22 }, { 4414001, 9 }, { 4415001, 5 }, { 4415002, 2 }, { 4420141, 12 },
    { 4420240, 7 }, { 4420041, 3 }, { 4420341, 2 }, { 4420350, 6 }, { 4420150, 3 }
};

// The defaults let a line of the table below give just an id, which makes an unworn piece with
// level and grade 0.
struct OwnedPiece {
    int id;
    int level = 0, grade = 0;
    int column = -1; // the column of the formation in which the piece is worn; -1: none
    bool assist = false;
};

const OwnedPiece kAdvancedEquipment[] = {
    // Worn by the fighting generals: a line for each column of the formation
    { 1000031, 18, 0, 0 }, { 1000120, 12, 0, 0 }, { 1000231, 15, 0, 0 }, { 1000340, 20, 1, 0 }, //
    { 1000050, 45, 3, 1 }, { 1000140, 30, 1, 1 }, { 1000241, 30, 1, 1 }, { 1000331, 24, 0, 1 }, //
    { 1000040, 28, 2, 2 }, { 1000130, 15, 0, 2 }, { 1000230, 16, 0, 2 }, { 1000330, 10, 0, 2 }, //
    { 1000030, 14, 0, 3 }, { 1000131, 9, 0, 3 }, { 1000220, 8, 0, 3 }, //
    { 1000020, 6, 0, 4 }, { 1000210, 3, 0, 4 },
    // Worn by an assist
    { 1000021, 5, 0, 1, true },
    // Spare pieces to put on, refine or sell
    { 1000250 }, { 1000041, 10, 1 }, { 1000030 }, { 1000321, 2 }, { 1000121 }, { 1000010 }, { 1000010 }, { 1000011 },
    { 1000110 }, { 1000310 }
};

const uint32_t kAdvancedDiscarded[] = { 1000111, 1000211, 1000240 };

// Throws if the id is unknown. changeItems and changeEquipment call it before they change
// anything, which keeps ids without a table row out of the bag.
template <class Row>
const Row& rowOf(const google::protobuf::RepeatedPtrField<Row>& table, int id)
{
    auto* row = firstWith(table, &Row::id, id);
    if (!row)
        throw std::runtime_error("The tables have nothing with the id " + std::to_string(id));
    return *row;
}

// Adds up the price of each strengthening step up to the piece's level, for its type and quality:
// level 3 costs the rows for levels 1, 2 and 3. Selling a piece refunds this silver, so a piece
// that starts out strengthened needs the same sum that strengthenPiece would have recorded.
uint32_t silverSpentOn(const equip::equiplist& table, const OwnedPiece& piece)
{
    auto& kind = rowOf(table.equips(), piece.id);
    uint32_t silver = 0;
    for (auto& step : table.equipsolids())
        if (step.type() == kind.type() && step.quality() == kind.quality() && int(step.solidlevel()) <= piece.level)
            silver += step.money();
    return silver;
}

// Counts only equipment that isn't worn.
int64_t countFree(const Bag::Container& half, int id)
{
    int64_t count = 0;
    // Adds up stack sizes and not grids, so two stacks of 99 and 5 count as 104.
    for (auto& [number, grid] : half.grids())
        if (int(grid.itemid) == id && !grid.onoffdata.ison)
            count += grid.overlap;
    return count;
}

// Reads an optional kind, a name and a count. In "soul Pearl -20" the first word selects the kind
// and the rest is parsed after it. In "\"Wooden Chest\" 3" the first word, with its quotation
// mark, matches no kind, so the whole text is parsed as an item's name and count.
void giveThings(World& world, const std::string& rest)
{
    static const std::map<std::string, Kind> kNamed { { "general", Kind::General }, { "soul", Kind::Soul },
        { "skill", Kind::Skill }, { "pet", Kind::Pet }, { "petsoul", Kind::PetSoul }, { "present", Kind::Present },
        { "experience", Kind::Experience } };
    auto named = kNamed.find(rest.substr(0, rest.find(' ')));
    auto kind = named == kNamed.end() ? Kind::Item : named->second;
    std::istringstream words(rest.substr(named == kNamed.end() ? 0 : named->first.size()));
    std::string name = "0", more; // stays "0" for experience, which has no name
    int count = 0;
    if (kind != Kind::Experience)
        words >> std::quoted(name);
    // The second test refuses leftover words, so an unquoted name of two words gives the usage
    // message.
    if (!(words >> count) || words >> more)
        throw std::runtime_error(
            "usage: give [general|soul|skill|pet|petsoul|present] NAME COUNT, or give experience COUNT");
    const int id = thingOf(world, kind, name);
    // Items and equipment are looked up together, and only the id tells them apart: 1000010 is
    // equipment, 4446001 is an item.
    if (kind == Kind::Item && id < 4'000'000)
        kind = Kind::Equipment;
    for (auto* client : world.playing()) {
        if (count >= 0)
            client->player().give({ { kind, count, id } });
        else if (!client->player().pay({ { kind, -count, id } }))
            throw std::runtime_error("The player has fewer than that");
    }
}

}

// The way to change a grid that exists, because grids() is read-only. It marks the grid's number
// as untold, so that the next Bag::tell sends it. The lookup comes first: if it throws, nothing
// has been marked.
Bag::Grid& Bag::Container::edit(int grid)
{
    auto& changed = m_grids.at(grid);
    m_untold.insert(grid);
    return changed;
}

Bag::Grid& Bag::Container::add(int id)
{
    int grid = 0;
    // Takes the lowest free number, so gaps left by removed grids are filled again. With grids 0,
    // 1 and 3 in use, the new one is 2.
    while (m_grids.contains(grid))
        ++grid;
    m_grids[grid] = { .present = { 0xff, 0x7b }, .gridid = uint16_t(grid), .changeflag = 1, .itemid = uint32_t(id) };
    return edit(grid);
}

// The number stays in m_untold after the grid is gone, and that's how the client learns of the
// removal. If add uses the number again before the next tell, the client just gets the new
// content.
void Bag::Container::remove(int grid)
{
    m_grids.erase(grid);
    m_untold.insert(grid);
}

void Bag::Container::takeUntold(List<Grid>& list)
{
    // A list holds at most 255 grids. Numbers that don't fit stay in m_untold for the next
    // message.
    while (!m_untold.empty() && list.size() < UINT8_MAX) {
        int grid = m_untold.extract(m_untold.begin()).value();
        // For a removed grid, an entry with little more than its number is sent.
        list.push_back(m_grids.contains(grid) ? m_grids[grid] : Grid { .present = { 3 }, .gridid = uint16_t(grid) });
    }
}

Bag::Bag(Player& player)
    : m_world(player.world)
{
    // A player who isn't advanced gets only the starting items and one piece of equipment.
    if (!player.isAdvanced) {
        changeItems(4446001, 20); // the guide needs these items to explain practice
        changeEquipment(1000010, 1);
        return;
    }
    for (auto [id, count] : kAdvancedItems)
        changeItems(id, count);
    for (auto& piece : kAdvancedEquipment) {
        auto& grid = equipment.add(piece.id);
        grid.overlap = 1;
        grid.equipsolidlevel = uint16_t(piece.level);
        grid.equipgradelevel = uint16_t(piece.grade);
        grid.equipgradespirit = piece.grade > 0 ? 120 : 0;
        // Also checks the id, because silverSpentOn throws if the table lacks it.
        grid.solidsilver = silverSpentOn(m_world.table<equip::equiplist>(), piece);
        if (piece.column >= 0)
            grid.onoffdata = { 1, uint8_t(piece.column), piece.assist };
    }
    m_discarded.insert(std::begin(kAdvancedDiscarded), std::end(kAdvancedDiscarded));
}

// Sends the changed grids in as many messages as they need. With 300 changed item grids and 10 of
// equipment, the first message has 255 and 10, the second 45 and none. The loop tests at its end,
// so one message goes out even if nothing has changed. The version rises with each message and
// returns to 0 after 255.
void Bag::tell(Client& client)
{
    do {
        auto sync = std::make_unique<ZQCMD_SC_USERBAG_SYNSC>();
        sync->version = ++m_version;
        sync->itemgridcnt = sync->equipgridcnt = kBagGrids;
        items.takeUntold(sync->items);
        equipment.takeUntold(sync->equips);
        client.push(*sync);
    } while (!items.m_untold.empty() || !equipment.m_untold.empty());

    // The list of discarded ids is sent whole, but only if it has grown since the last time or if
    // tellAll asked for it.
    if (std::exchange(m_discardedTold, true))
        return;
    ZQCMD_SC_EQUIPS_DISCARD_SYNSC lost;
    for (auto id : m_discarded)
        lost.equip_ids.push_back(id);
    client.push(lost);
}

// Marks all existing grids as untold, so that tell sends the full bag to a client that has just
// entered.
void Bag::tellAll(Client& client)
{
    for (auto* half : { &items, &equipment })
        for (auto& [number, grid] : half->m_grids)
            half->m_untold.insert(number);
    m_discardedTold = false;
    tell(client);
}

int Bag::wornGrid(int column, bool assist, int slot) const
{
    for (auto& [number, grid] : equipment.grids()) {
        auto& wearer = grid.onoffdata;
        // A column can have both a general and an assist, so the column alone doesn't identify the
        // wearer. Slots count from 0 but the table's types from 1: slot 0 holds type 1.
        if (wearer.ison && wearer.battleindex == column && bool(wearer.assistflag) == assist
            && int(rowOf(m_world.table<equip::equiplist>().equips(), int(grid.itemid)).type()) == slot + 1)
            return number;
    }
    return -1;
}

void Bag::discard(int grid)
{
    // The id must be read before the grid is removed. If it was already in the set, the client
    // knows it and the list needn't be sent again.
    if (m_discarded.insert(equipment.grids().at(grid).itemid).second)
        m_discardedTold = false;
    equipment.remove(grid);
}

void Bag::changeItems(int id, int by)
{
    auto& kind = rowOf(m_world.table<item::itemlist>().items(), id);
    // At least 1, because with a limit of 0 no grid could take anything and the loop below would
    // never end.
    int full = std::max(1, int(kind.maxoverlap()));
    while (by != 0) {
        // When adding, only stacks with room qualify; when removing, any stack of this item does.
        // If none is left to take from, the rest of the removal is dropped, so callers must check
        // the count first.
        auto* stack = firstWhere(items.grids(),
            [&](auto& entry) { return int(entry.second.itemid) == id && (by < 0 || entry.second.overlap < full); });
        if (!stack && by < 0)
            return;
        auto& grid = stack ? items.edit(stack->first) : items.add(id);
        // Moves as much as this grid allows. With a limit of 99, adding 20 to a stack of 90 moves
        // 9 here, and the next round puts 11 into another grid. Removing 20 from stacks of 5 and
        // 30 empties the first and takes 15 from the second.
        int moved = std::clamp(by, -int(grid.overlap), full - grid.overlap);
        by -= moved;
        grid.timeoutvalue = kind.timeoutvalue();
        if ((grid.overlap += moved) == 0)
            items.remove(grid.gridid);
    }
}

void Bag::changeEquipment(int id, int by)
{
    rowOf(m_world.table<equip::equiplist>().equips(), id);
    // Equipment doesn't stack: each piece gets its own grid, because level, grade and wearer
    // belong to the single piece.
    for (; by > 0; --by)
        equipment.add(id).overlap = 1;

    // Sorted by grade, then level, then grid number: a piece with grade 0 and level 20 goes before
    // one with grade 1 and level 0. The numbers are collected first because discard erases from
    // the map that the loop above walks through.
    std::set<std::tuple<int, int, int>> plainestFirst;
    for (auto& [number, grid] : equipment.grids())
        if (int(grid.itemid) == id && !grid.onoffdata.ison)
            plainestFirst.emplace(grid.equipgradelevel, grid.equipsolidlevel, number);
    for (auto [grade, level, number] : plainestFirst)
        if (by++ < 0)
            discard(number);
}

bool standin::isStale(World& world, const item::iteminfo& item)
{
    // A value of 0 means that the item doesn't expire. Otherwise it's a point in time, and the
    // item is stale from that moment on.
    return item.timeoutvalue() != 0 && item.timeoutvalue() <= world.now();
}

int standin::thingOf(World& world, Kind kind, const std::string& word)
{
    // Souls are looked up among the generals and pet souls among the pets, so they share those
    // ids. Whatever has no case of its own is sought among items and equipment together.
    switch (kind) {
    case Kind::General:
    case Kind::Soul: return idOf(word, namesIn(world.table<general::generallist>().generals()));
    case Kind::Present: return idOf(word, namesIn(world.table<generalAdmire::generalAdmirelist>().gifts()));
    case Kind::Skill: return idOf(word, namesIn(world.table<skill::skilllist>().skillinfolist()));
    case Kind::Pet:
    case Kind::PetSoul: return idOf(word, namesIn(world.table<pet::petlist>().petbaseinfo()));
    default:
        return idOf(word, namesIn(world.table<item::itemlist>().items(), world.table<equip::equiplist>().equips()));
    }
}

void standin::addBag(Rules& rules)
{
    // Each kind is registered with a function that counts what can be paid and one that changes
    // the amount by a positive or negative number. The two must agree: worn equipment isn't
    // counted and isn't removed either.
    rules.keep(
        Kind::Item, [](Player& player, int id) { return countFree(player.state<Bag>().items, id); },
        [](Player& player, int id, int by) { player.edit<Bag>().changeItems(id, by); });
    rules.keep(
        Kind::Equipment, [](Player& player, int id) { return countFree(player.state<Bag>().equipment, id); },
        [](Player& player, int id, int by) { player.edit<Bag>().changeEquipment(id, by); });
    rules.onEnter([](Client& client) { client.player().state<Bag>().tellAll(client); });
    rules.order("give", giveThings);
}
