// What the player can do with items and equipment: use, wear, strengthen, refine and sell them.

#include "engine/base/log.h"
#include "Model/equip.pb.h"
#include "Model/global.pb.h"
#include "Model/item.pb.h"
#include "Model/skill.pb.h"
#include "Model/treasuerBox.pb.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/ItemMessages.h"
#include "network/protocol/TipMessages.h"
#include "standin/bag.h"
#include "standin/client.h"
#include "standin/formation.h"
#include "standin/generals.h"
#include "standin/missions.h"
#include "standin/rewards.h"
#include "standin/skills.h"

#include <algorithm>

using namespace CProto;
using namespace standin;

namespace {

using Operation = ZQCMD_CSC_ITEM_OPERCS;

// Thrown to refuse an action, before anything has changed.
struct Refused {
    // operateOnBag shows this text to the player.
    std::string why;
};

// The results in replies. kProgressed is only for refining: the material was used, but the grade hasn't risen yet.
constexpr uint8_t kOperated = 0, kProgressed = 1, kOperationRefused = 2;

// Grid numbers come from the client and may be out of date, so an empty grid is refused here
// instead of letting at() throw an exception that operateOnBag doesn't catch.
const Bag::Grid& gridOf(const Bag::Container& half, int grid)
{
    if (!half.grids().contains(grid))
        throw Refused { "That is no longer in your bag." };
    return half.grids().at(grid);
}

const item::iteminfo& kindOfStack(Player& player, int grid)
{
    // The row can be dereferenced without a test because Bag only takes in ids that the tables
    // have. The result belongs to the table and not to the bag, so it stays valid after the grid
    // is removed.
    return *firstWith(player.world.table<item::itemlist>().items(), &item::iteminfo::id,
        gridOf(player.state<Bag>().items, grid).itemid);
}

const equip::equipinfo& kindOfPiece(Player& player, int grid)
{
    return *firstWith(player.world.table<equip::equiplist>().equips(), &equip::equipinfo::id,
        gridOf(player.state<Bag>().equipment, grid).itemid);
}

// Returns the table's row for a step of strengthening or refining. Null: there is no such step.
auto stepOf(const auto& steps, auto numberOf, const equip::equipinfo& kind, int number)
{
    // The accessor is a parameter so that levels and grades can share this search. Both tables
    // have separate rows for each type and quality.
    return firstWhere(steps, [&](auto& step) {
        return step.type() == kind.type() && step.quality() == kind.quality() && int((step.*numberOf)()) == number;
    });
}

const equip::equipgradeinfo* gradeOf(Player& player, const equip::equipinfo& kind, int grade)
{
    return stepOf(player.world.table<equip::equiplist>().equipgrades(), &equip::equipgradeinfo::grade, kind, grade);
}

// Checks before it edits, so a refusal leaves the stack as it was. A count below 1 is refused,
// too, since a negative one would enlarge the stack. An emptied grid is removed, because a grid
// with a count of 0 would still occupy its number.
void takeFromStack(Player& player, int grid, int count)
{
    if (count < 1 || gridOf(player.state<Bag>().items, grid).overlap < count)
        throw Refused { "You don't have so many." };
    auto& items = player.edit<Bag>().items;
    if ((items.edit(grid).overlap -= count) == 0)
        items.remove(grid);
    engine::log("Taken: %d", count);
}

// Returns the piece to be changed. If it's worn, the generals are updated, too, because their attributes depend on it.
Bag::Grid& changePiece(Player& player, int grid)
{
    auto& piece = player.edit<Bag>().equipment.edit(grid);
    if (piece.onoffdata.ison)
        player.edit<Generals>();
    return piece;
}

void pushResultLines(Client& client, std::initializer_list<std::pair<std::string, int>> textsAndStyles)
{
    ZQCMD_SC_HIGHLIGHT_TIPSC tip;
    for (auto& [text, style] : textsAndStyles) {
        // The flag is false for the first line and true for each one after it, because the list is
        // still empty when the first unit is made.
        stHighlightMsgUnit unit { .line = !tip.lines.empty(), .resultstyle = uint8_t(style) };
        unit.message = text;
        tip.lines.push_back(unit);
    }
    client.push(tip);
}

std::string gainText(const equip::equipinfo& kind, uint32_t gain)
{
    // The order matters: the table's attribute number is the index, so 0 is health and 4 is speed.
    constexpr const char* kAttributes[] = { "Health", "Attack", "Defence", "Spirit", "Speed" };
    return std::string(kAttributes[kind.attrid()]) + " +" + std::to_string(gain);
}

// Finds what an item yields when it's used a number of times. Ordinary items yield energy or
// silver. If the item has a row among the boxes, the row's contents replace both.
Goods contentsOf(World& world, const item::iteminfo& item, int times)
{
    Goods all { { Kind::Energy, int(item.getjing()) }, { Kind::Silver, int(item.getprice1()) } };
    auto& boxes = world.table<treasuerBox::treasureboxlist>().box_reviews();
    if (auto* box = firstWith(boxes, &treasuerBox::box_review_info::id, item.id())) {
        all = { { Kind::Silver, box->silver() }, { Kind::Gold, box->gold() } };
        for (auto& thing : box->content())
            all.push_back({ rewardKinds().at(thing.type()), thing.num(), thing.id() });
    }
    // Drops what the item doesn't yield, so an empty result means that it can't be used. This must
    // come before the multiplication: useItem hasn't checked the number of uses yet, and 0 uses
    // shouldn't look like an unusable item.
    std::erase_if(all, [](auto& amount) { return amount.count == 0; });
    for (auto& amount : all)
        amount.count *= times;
    return all;
}

// Makes a piece of equipment from fragments. Spar can replace some of the fragments if the player lacks them.
uint8_t joinFragments(Client& client, const item::iteminfo& fragment)
{
    auto& player = client.player();
    auto& terms = player.world.table<global::globallist>().globals(19);
    const int id = int(fragment.id()), needed = int(fragment.usescriptparam4());
    // Never more than needed, so the number of spar below can't become negative.
    const int real = int(std::min<int64_t>(player.owned(Kind::Item, id), needed));
    // The spar's id depends on the quality of the fragment: one for quality 4, another for quality
    // 5.
    const int spar = fragment.quality() == 4 ? terms.intvalue(0) : fragment.quality() == 5 ? terms.intvalue(1) : 0;
    // A minimum percentage must be real fragments. If 10 are needed and the minimum is 50, then 7
    // fragments and 3 spar will do, but 4 fragments are refused however much spar there is.
    // Fragments and spar are paid in one call, which is the last thing that can refuse.
    if (100 * real < needed * terms.intvalue(4)
        || !player.pay({ { Kind::Item, real, id }, { Kind::Item, needed - real, spar } }))
        throw Refused { "You need more fragments." };
    client.award({ { Kind::Equipment, 1, int(fragment.usescriptparam2()) } });
    return kOperated;
}

uint8_t useItem(Client& client, const Operation& request)
{
    auto& player = client.player();
    auto& item = kindOfStack(player, request.gridid);
    // Fragments take their own path, which ignores the requested count and makes one piece for
    // each request.
    if (item.usescriptparam4() > 0)
        return joinFragments(client, item);
    if (isStale(player.world, item))
        throw Refused { "It has gone stale." };
    const auto goods = contentsOf(player.world, item, request.count);
    if (goods.empty())
        throw Refused { "That can't be used here." };
    // Comes after the other checks and before the goods are given, so that a refused request costs
    // nothing and yields nothing.
    takeFromStack(player, request.gridid, request.count);

    ZQCMD_CSC_ITEM_BAT_OPER_RETSC batch;
    batch.success = 1;
    // Only kinds that have a reward number can be listed in the batch reply.
    for (auto& [kind, count, id] : goods)
        if (auto* type = firstWhere(rewardKinds(), [kind = kind](auto& row) { return row.second == kind; }))
            batch.lines.push_back({ uint16_t(type->first), uint32_t(id), uint32_t(count) });
    // A single use is awarded in the usual way. For several at once, the goods are given and the
    // batch message lists them.
    if (request.count == 1 || batch.lines.empty()) {
        client.award(goods);
    } else {
        player.give(goods);
        client.push(batch);
    }
    return kOperated;
}

bool isTakenPlace(Player& player, int column, bool assist)
{
    // The column comes from the client and may not exist. A negative number in a column means that
    // nobody stands there.
    auto* place = atIndex(player.state<Formation>().columns, column);
    return place && (assist ? place->assist : place->general) >= 0;
}

// Puts on equipment. A piece that the wearer already has in the same slot goes back into the bag.
uint8_t wearPieces(Client& client, const Operation& request)
{
    auto& player = client.player();
    const bool assist = request.listtype != 0;
    if (!isTakenPlace(player, request.position, assist))
        throw Refused { "Nobody stands there." };
    // The request names either a list of pieces or, if the list is empty, a single one.
    std::vector<int> grids(request.grids.begin(), request.grids.end());
    if (grids.empty())
        grids = { request.gridid };
    // Looks up all pieces before any is changed, so that one bad grid number refuses the whole
    // request. If two pieces fit the same slot, the later one counts.
    std::map<int, int> bySlot;
    for (int grid : grids)
        bySlot[int(kindOfPiece(player, grid).type()) - 1] = grid;
    for (auto [slot, grid] : bySlot) {
        // The old piece must come off first, or two would be worn in one slot. If it's the very
        // piece to be put on, it's taken off and put on again. A piece worn elsewhere moves here,
        // because its old place is overwritten.
        if (int before = player.state<Bag>().wornGrid(request.position, assist, slot); before >= 0)
            changePiece(player, before).onoffdata = {};
        changePiece(player, grid).onoffdata = { 1, request.position, assist };
    }
    // changePiece updates the generals only for a piece that was already worn. One that comes from
    // the bag needs this line.
    player.edit<Generals>();
    player.edit<Formation>();
    return kOperated;
}

// Refuses an unknown skill, one that was sold (sellSkills sets its id to -1) and a column without
// a general.
void wearSkill(Client& client, const ZQCMD_CS_SKILL_ONCS& request)
{
    auto& player = client.player();
    auto& skills = player.edit<Skills>();
    auto chosen = skills.byIndex.find(request.skill);
    if (chosen == skills.byIndex.end() || chosen->second.id < 0 || !isTakenPlace(player, request.position, false))
        return client.refuse("That skill can't be put on.");
    // A position has room for one skill, so the one there is taken off first. This order also
    // works if it's the chosen skill itself: its position becomes -1 and is then set again.
    if (int before = skills.wornIn(request.position); before >= 0)
        skills.byIndex[before].position = -1;
    chosen->second.position = int16_t(request.position);
    player.edit<Generals>();
    player.edit<Formation>();
    client.acknowledge();
}

// Buys one level, or as many as possible if the request is automatic. The levels are paid for one
// by one in the loop, and the piece itself is changed once at the end.
uint8_t strengthenPiece(Client& client, const Operation& request)
{
    constexpr int kLevelsForEach = 3; // how many strengthening levels each level of the player allows
    constexpr int kGreen = 1, kGolden = 2;
    auto& player = client.player();
    auto& kind = kindOfPiece(player, request.gridid);
    auto stepTo = [&](int level) {
        auto& steps = player.world.table<equip::equiplist>().equipsolids();
        return stepOf(steps, &equip::equipsolidinfo::solidlevel, kind, level);
    };
    // The player's level sets the limit, and the table must have the step. At player level 10 a
    // piece can reach level 30.
    auto mayReach = [&](int level) { return level <= kLevelsForEach * player.values.level && stepTo(level); };

    const int before = player.state<Bag>().equipment.grids().at(request.gridid).equipsolidlevel;
    int level = before;
    uint32_t spent = 0;
    // Payment is the last condition, so silver is only taken for a step that is allowed. An
    // automatic request at level 28 with a limit of 30 buys 29 and 30 and then stops. Without it,
    // the loop ends after one level.
    while (mayReach(level + 1) && (request.automatic || level == before)
        && player.pay({ { Kind::Silver, int(stepTo(level + 1)->money()) } }))
        spent += stepTo(++level)->money();
    // Nothing has been paid if the level is unchanged, so refusing is still possible. The step
    // being open then means that the payment failed.
    if (level == before)
        throw Refused { mayReach(level + 1) ? "You need more silver." : "It's as strong as it can be for now." };

    countErrand(player, kStrengtheningErrand, level - before);
    auto& piece = changePiece(player, request.gridid);
    piece.equipsolidlevel = uint16_t(level);
    // Remembered because sellGrids pays this silver back.
    piece.solidsilver += spent;
    // The table's values are totals for a level, not increases. If level 4 adds 40 and level 6
    // adds 55, going from 4 to 6 gains 15.
    const uint32_t gain = stepTo(level)->addvalue() - (before > 0 ? stepTo(before)->addvalue() : 0);
    pushResultLines(client,
        { { "Strengthened!", kGolden }, { "Level +" + std::to_string(level - before), kGreen },
            { gainText(kind, gain), kGreen } });
    return kOperated;
}

// Each attempt costs material. Silver is only charged when the material completes a grade.
uint8_t refinePiece(Client& client, const Operation& request)
{
    auto& player = client.player();
    auto& kind = kindOfPiece(player, request.gridid);
    auto& before = player.state<Bag>().equipment.grids().at(request.gridid);
    auto *reached = gradeOf(player, kind, before.equipgradelevel),
         *next = gradeOf(player, kind, before.equipgradelevel + 1);
    if (!next)
        throw Refused { "It can't be refined any further." };
    auto* material = request.materials.size() == 1 ? &kindOfStack(player, request.materials[0]) : nullptr;
    // The thousands digit of a material's id is the type of equipment that it refines: 4412001
    // gives 4412, then 2, so it's for type 2.
    if (!material || material->refinevalue() == 0 || material->id() / 1000 % 10 != kind.type())
        throw Refused { "That doesn't refine it." };
    const uint32_t progress = before.equipgradespirit + material->refinevalue();
    const bool rises = progress >= next->refinevalue();
    // The silver must be paid before the material is taken. The other way round, a player without
    // enough silver would be refused but lose the material.
    if (rises && !player.pay({ { Kind::Silver, int(next->money()) } }))
        throw Refused { "You need more silver." };

    takeFromStack(player, request.materials[0], 1);
    auto& piece = changePiece(player, request.gridid);
    // What exceeds the grade's cost is kept. If the grade needs 100, 80 plus a material worth 30
    // makes 110, so the grade rises and 10 remain. One attempt raises the grade by one at most,
    // even if the rest would be enough for another.
    piece.equipgradespirit = progress - (rises ? next->refinevalue() : 0);
    if (!rises)
        return kProgressed;
    ++piece.equipgradelevel;
    // There may be no row for the grade before the first refining, and then the whole value of the
    // new grade is the gain.
    pushResultLines(
        client, { { "Refined!", 0 }, { gainText(kind, next->addvalue() - (reached ? reached->addvalue() : 0)), 0 } });
    return kOperated;
}

// Adds what a sold piece returns: a fixed number of fragments, and material for the progress made
// in refining. The sums are collected by id, so that several pieces returning the same item make
// one entry.
void addReturnsOf(Player& player, const Bag::Grid& piece, const equip::equipinfo& kind, std::map<int, int>& items)
{
    items[int(kind.returnfragid())] += int(kind.returnfragcnt());
    // Rebuilds the total progress: refinePiece subtracts the cost of each grade when it's reached,
    // so those costs are added back to what remains.
    uint32_t progress = piece.equipgradespirit;
    for (int grade = 1; grade <= piece.equipgradelevel; ++grade)
        progress += gradeOf(player, kind, grade)->refinevalue();
    auto& rules = player.world.table<equip::equiplist>().equipreturnmaterial();
    // The progress is converted into units of the material, of which a percentage is returned,
    // rounded down. With a progress of 200, a value of 100 for each unit and a rate of 80, that's
    // 1.6, so 1 is returned.
    if (auto* rule = firstWith(rules, &equip::equipsoldreturnmaterial::type, kind.type()))
        items[int(rule->materialid())] += int(progress / rule->refinevalue() * rule->returnrate() / 100);
}

uint8_t sellGrids(Client& client, const Operation& request)
{
    auto& player = client.player();
    // A set, so that a grid listed twice is only paid for once.
    const std::set<int> grids(request.grids.begin(), request.grids.end());
    int silver = 0;
    std::map<int, int> returned; // items that the player gets back, and how many
    // This first pass only checks and adds up. Nothing is removed until all grids have passed, so
    // one that can't be sold refuses the whole request. It also has to run first because prices
    // and returns are read from the grids.
    for (int grid : grids) {
        auto& sold = gridOf(request.bag ? player.state<Bag>().equipment : player.state<Bag>().items, grid);
        const auto price = request.bag ? kindOfPiece(player, grid).saleprice() : kindOfStack(player, grid).saleprice();
        if (price == 0 || sold.onoffdata.ison)
            throw Refused { "That can't be sold." };
        // The price is for a single item, while the silver spent on strengthening is added once. A
        // piece with a price of 100 and 450 spent on it brings 550.
        silver += int(price * sold.overlap + sold.solidsilver);
        if (request.bag)
            addReturnsOf(player, sold, kindOfPiece(player, grid), returned);
    }
    // Equipment goes through discard so that its id is remembered. Items are simply removed.
    for (auto& bag = player.edit<Bag>(); int grid : grids)
        request.bag ? bag.discard(grid) : bag.items.remove(grid);
    engine::log("Taken: %d", grids.size());
    Goods goods { { Kind::Silver, silver } };
    for (auto [id, count] : returned)
        if (count > 0)
            goods.push_back({ Kind::Item, count, id });
    client.award(goods);
    return kOperated;
}

// Checks all skills before it marks any as sold, like sellGrids. A skill that's unknown, has no
// price or is being worn refuses the whole request.
void sellSkills(Client& client, const ZQCMD_CSC_SKILL_SOLDCS& request)
{
    auto& owned = client.player().edit<Skills>().byIndex;
    auto& table = client.world.table<skill::skilllist>().skillinfolist();
    const std::set<int> indexes(request.skills.begin(), request.skills.end());
    ZQCMD_CSC_SKILL_SOLDSC reply;
    for (int index : indexes) {
        auto* info = owned.contains(index) ? firstWith(table, &skill::skillinfo::id, owned[index].id) : nullptr;
        if (!info || info->sold_price() == 0 || owned[index].position >= 0)
            return client.refuse("That can't be sold.");
        reply.value += uint32_t(info->sold_price());
    }
    // A sold skill keeps its entry and only loses its id, so the indexes of the others don't
    // change.
    for (int index : indexes)
        owned[index].id = -1;
    engine::log("Taken: %d", indexes.size());
    client.reply(reply);
    client.award({ { Kind::Silver, int(reply.value) } });
}

// Runs the handler for the requested operation and sends one reply, which repeats the request's
// grids and carries the result. A handler refuses by throwing Refused: the reason is then pushed
// as a tip, and the reply still follows. What handlers push or award themselves is issued before
// the reply.
void operateOnBag(Client& client, const Operation& request)
{
    static const std::map<eItemOperation, uint8_t (*)(Client&, const Operation&)> kOperations { { eItemOperation::use,
                                                                                                    useItem },
        { eItemOperation::wear, wearPieces }, { eItemOperation::strengthen, strengthenPiece },
        { eItemOperation::refine, refinePiece }, { eItemOperation::sell, sellGrids } };
    ZQCMD_CSC_ITEM_OPERSC reply;
    reply.operation = request.operation;
    reply.bag = request.bag;
    reply.gridid = request.gridid;
    reply.grids = request.grids;
    try {
        reply.result = kOperations.at(request.operation)(client, request);
    } catch (const Refused& refused) {
        reply.result = kOperationRefused;
        ZQCMD_SC_SYSTEM_TIPSC tip;
        tip.text = refused.why;
        client.push(tip);
    }
    client.reply(reply);
}

}

PieceGain standin::gainOfPiece(Player& player, int grid)
{
    auto& kind = kindOfPiece(player, grid);
    auto& piece = gridOf(player.state<Bag>().equipment, grid);
    auto* solid = stepOf(player.world.table<equip::equiplist>().equipsolids(), &equip::equipsolidinfo::solidlevel, kind,
        piece.equipsolidlevel);
    auto* grade = gradeOf(player, kind, piece.equipgradelevel);
    // Adds the base value and the totals for the current level and grade. A missing row, as there
    // may be for level or grade 0, adds nothing.
    return { int(kind.attrid()), kind.attrvalue() + (solid ? solid->addvalue() : 0) + (grade ? grade->addvalue() : 0) };
}

void standin::addBagActions(Rules& rules)
{
    // Only the handler is passed, so its parameter type decides which request it answers.
    rules.answer(operateOnBag);
    rules.answer(wearSkill);
    rules.answer(sellSkills);
}
