// The formation (commands 603, 605) and its slots for assists (611).

#include "standin/formation.h"

#include "Model/battlemap.pb.h"
#include "Model/generalFunction.pb.h"
#include "Model/title.pb.h"
#include "Model/user.pb.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/Power.h"
#include "network/protocol/GeneralMessages.h"
#include "standin/affection.h"
#include "standin/bag.h"
#include "standin/client.h"
#include "standin/generals.h"
#include "standin/league.h"
#include "standin/pets.h"
#include "standin/skills.h"
#include "standin/titles.h"

#include <algorithm>

using namespace CProto;
using namespace standin;

namespace {

bool isOwnMap(Player& player, const battlemap::battlemapinfo& map)
{
    // A map is a formation's layout. Layouts that need no level are for enemies only.
    return map.needlevel() > 0 && int(map.needlevel()) <= player.values.level;
}

// Returns whether the player may use the requested formation. The player must own the layout and the generals. At
// least one general must fight, and no general may have two places. The number of locked assist slots must stay the
// same, because players have to pay for unlocking them.
bool isSoundFormation(Player& player, const stBattleArray& wish, int mapId)
{
    auto& columns = player.state<Formation>().columns;
    auto* map =
        firstWith(player.world.table<battlemap::battlemaplist>().battlemaps(), &battlemap::battlemapinfo::id, mapId);
    // changeFormation() reads one grid for each column, so a request with fewer or more grids must
    // fail here.
    if (!map || !isOwnMap(player, *map) || size_t(wish.grids.size()) != columns.size())
        return false;
    // Fighters and assists share this set: a general who fights in column 1 can't assist in column
    // 3. Negative ids mean an empty or locked place and may occur repeatedly.
    std::set<int> placed;
    for (auto& grid : wish.grids)
        for (int id : { grid.general_id, grid.assist_id })
            if (id >= 0 && (!player.owned(Kind::General, id) || !placed.insert(id).second))
                return false;
    // Only the number of locks is compared, so a lock may move to another column.
    return std::ranges::any_of(wish.grids, [](auto& grid) { return grid.general_id >= 0; })
        && std::ranges::count(wish.grids, Formation::kLocked, &stBattleArrayGeneral::assist_id)
        == std::ranges::count(columns, Formation::kLocked, &Formation::Column::assist);
}

// Moves worn equipment and skills to the columns where the requested formation has them. Takes off everything else, and
// never puts on anything new.
void moveWornThings(Player& player, const stBattleArray& wish)
{
    auto& equipment = player.edit<Bag>().equipment;
    for (auto& [number, piece] : equipment.grids()) {
        // Skipping pieces that aren't worn is what keeps a request from putting on something new.
        if (!piece.onoffdata.ison)
            continue;
        // Resets the piece first, so it ends up taken off if the request doesn't mention it. If
        // the request lists it several times, the last place wins, and the piece is still worn
        // only once.
        auto& worn = equipment.edit(number).onoffdata = {};
        for (int column = 0; column < wish.grids.size(); ++column)
            for (bool assist : { false, true })
                if (auto& grid = wish.grids[column];
                    std::ranges::count(assist ? grid.assist_equips : grid.equips, number, &stBattleArrayEquip::index))
                    worn = { 1, uint8_t(column), assist };
    }
    // A negative position means that nobody wears the skill, and such a skill stays off. For a
    // worn one, the first grid that names its index becomes the carrier, and the carrier's
    // distance from the first grid is the column number. Without a carrier the skill is taken off.
    for (auto& [index, skill] : player.edit<Skills>().byIndex) {
        auto* carrier = skill.position < 0 ? nullptr : firstWith(wish.grids, &stBattleArrayGeneral::skill, index);
        skill.position = int16_t(carrier ? carrier - &wish.grids[0] : -1);
    }
}

// Checks the whole request before changing anything, so a bad one leaves formation, equipment and
// skills as they were. The client gets a reply in both cases, and `result` tells them apart.
void changeFormation(Client& client, const ZQCMD_CS_USERGENERAL_BATTLEARRAY_CHANGECS& request)
{
    auto& player = client.player();
    ZQCMD_SC_USERGENERAL_BATTLEARRAY_CHANGE_RETSC reply;
    reply.result = isSoundFormation(player, request.formation, request.map);
    if (reply.result) {
        moveWornThings(player, request.formation);
        auto& formation = player.edit<Formation>();
        formation.map = request.map;
        for (int i = 0; auto& column : formation.columns) {
            auto& grid = request.formation.grids[i++];
            // Takes over the ids as they are, including -1 for an empty place and `kLocked` for a
            // locked one. isSoundFormation() has made sure that no lock disappears this way.
            column = { grid.general_id, grid.assist_id };
        }
        player.edit<Generals>(); // updates the generals, whose fates depend on the other generals in the formation
    }
    client.reply(reply);
}

void openAssistPlace(Client& client, const ZQCMD_CS_BATTLEARR_ASSITPOS_OPENCS& request)
{
    auto& player = client.player();
    auto* column = atIndex(player.state<Formation>().columns, request.grid);
    auto* price = firstWith(client.world.table<battlemap::battlemaplist>().assistconfig(),
        &battlemap::assistinfo::assist_index, request.grid);
    // `request.grid` comes from the client and may be out of range, or the table may have no price
    // for it. Both are refused here, before the player pays.
    if (!column || !price || column->assist != Formation::kLocked)
        return client.refuse("This place is open already.");
    if (!player.pay({ { Kind::Item, int(price->item_num()), int(price->item_id()) } }))
        return client.refuse("You haven't enough to open this place.");
    // -1 means open but empty, so a later changeFormation() may put a general here.
    player.edit<Formation>().columns[size_t(request.grid)].assist = -1;
    client.acknowledge();
}

}

Formation::Formation(Player& player)
{
    columns[1].general = kFirstGeneral; // the next two columns are for the generals who join during the guide
    if (!player.isAdvanced)
        return;
    // A column with a single number has a fighter and keeps the default `kLocked` for its assist,
    // as the first and last do. { 95, -1 } has an open place without an assist.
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
        // Each slot adds an entry to both lists, even when nothing is worn there. wornGrid() then
        // returns a negative number, which goes into the message as it is.
        for (int slot = 0; slot < kWornSlots; ++slot) {
            grid.equips.push_back({ int16_t(player.state<Bag>().wornGrid(column, false, slot)) });
            grid.assist_equips.push_back({ int16_t(player.state<Bag>().wornGrid(column, true, slot)) });
        }
        message.formation.grids.push_back(grid);
        ++column;
    }
    message.map = int8_t(map);
    for (auto& row : client.world.table<battlemap::battlemaplist>().battlemaps())
        if (isOwnMap(player, row))
            message.maps.push_back(uint8_t(row.id()));
    client.push(message);
}

std::array<uint32_t, 5> standin::gainsInFormation(Player& player, int general)
{
    std::array<uint32_t, 5> gains {};
    auto& columns = player.state<Formation>().columns;
    // Looks for the general in both roles. Someone outside the formation gains nothing.
    auto* place = firstWhere(columns, [=](auto& it) { return it.general == general || it.assist == general; });
    if (!place)
        return gains;
    const bool assists = place->assist == general;
    for (int slot = 0; slot < Formation::kWornSlots; ++slot)
        if (int grid = player.state<Bag>().wornGrid(int(place - columns.data()), assists, slot); grid >= 0) {
            auto [attribute, value] = gainOfPiece(player, grid);
            gains.at(size_t(attribute)) += value;
        }
    // Only a fighter profits from an assist, never the assist from the fighter. An empty or locked
    // place has a negative number, which is no owned general, so this check covers those cases
    // too.
    if (assists || !player.state<Generals>().own.contains(place->assist))
        return gains;
    const auto assist = describeGeneral(player, place->assist);
    auto& shares = player.world.table<generalFunction::general_function_list>().assist_addition();
    // The assist's practice level selects the row of the share, and the assist must also have
    // reached the level in the first row. If there is no row for the practice level, nothing is
    // added.
    if (auto* share = atIndex(shares, assist.practice_level); share && assist.level >= shares[0].level())
        for (int i = 0; auto& gain : gains)
            gain += assist.attributes[i++] * uint32_t(share->rate()) / 100;
    return gains;
}

// Adds to the attributes in place. The span needs at least five entries, in the order health,
// attack, defence, spirit, speed, because the loops below count through it in that order.
void standin::strengthenFighter(Player& player, std::span<uint32_t> attributes)
{
    auto& map = *firstWith(player.world.table<battlemap::battlemaplist>().battlemaps(), &battlemap::battlemapinfo::id,
        player.state<Formation>().map);
    for (int i = 0; int gain : { map.health(), map.attack(), map.defence(), map.spirit(), map.speed() })
        attributes[i++] += uint32_t(gain);
    auto& wards = player.world.table<user_zqcard::userinfo>();
    // Only the row for a ward's current level applies, so its value must be the whole bonus and
    // not the step from the level before. A ward's id is also its index in the player's levels and
    // in the list of enchantments.
    for (auto& step : wards.enchantmentlevels())
        if (step.level() == player.values.enchantlevels[step.id()])
            attributes[wards.enchantments(int(step.id())).attr_id()] += uint32_t(step.val());
    // A title has up to two bonuses, and a negative attribute marks one that isn't used.
    if (auto* title = wornTitle(player))
        for (auto [attribute, value] : { std::pair { title->rewardtype1(), title->rewardvalue1() },
                 { title->rewardtype2(), title->rewardvalue2() } })
            if (attribute >= 0)
                attributes[size_t(attribute)] += uint32_t(value);
    for (int i = 0; int temporaryEffects : gainsFromPet(player))
        attributes[i++] += uint32_t(temporaryEffects);
    attributes[kAttrAttack] += uint32_t(attackFromAffection(player));
    addGainsOfBeasts(player, attributes);
}

void standin::addFormation(Rules& rules)
{
    rules.answer(changeFormation);
    rules.answer(openAssistPlace);
    // Entering players get their formation without asking for it.
    rules.onEnter([](Client& client) { client.player().state<Formation>().tell(client); });
    // Sends the formation again together with the list of available layouts, which may grow with the player's level.
    rules.onLevelUp([](Player& player) { player.edit<Formation>(); });
}
