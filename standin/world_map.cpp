// The world map with its places, and the things that the player can pick up there.

#include "standin/world_map.h"

#include "Model/date.pb.h"
#include "Model/explore.pb.h"
#include "Model/scenario.pb.h"
#include "ModelManager/Lookup.h"
#include "standin/campaign.h"
#include "standin/client.h"
#include "standin/friends.h"
#include "standin/simulated_players.h"

#include <algorithm>

using namespace CProto;
using namespace standin;

namespace {

bool takeFromPlace(auto& list, auto matches)
{
    auto found = std::ranges::find_if(list, matches);
    if (found == list.end())
        return false;
    std::move(found + 1, list.end(), found);
    list.setsize(list.size() - 1);
    return true;
}

// Drops with even ids are coins. The others are parcels with cheap presents.
void pickUpDrop(Client& client, const ZQCMD_CSC_GET_DROPCS& request)
{
    auto* place = client.player().edit<Places>().find(request.scenario);
    if (!place || !takeFromPlace(place->drops, [&](int drop) { return drop == request.drop; }))
        return client.refuse("It's gone.");
    ZQCMD_CSC_GET_DROPSC reply;
    reply.result = 1;
    reply.drop = request.drop;
    client.reply(reply);
    client.award({ request.drop % 2 ? Amount { Kind::Present, 1, request.drop } : Amount { Kind::Silver, 500 } });
}

void pickUpFriendsDrop(Client& client, const ZQCMD_CSC_GET_FRIEND_DROPCS& request)
{
    auto* place = client.player().edit<Places>().find(request.scenario);
    auto isAsked = [&](auto& left) { return left.drop == request.drop && left.friend_guid == request.friend_guid; };
    if (!place || !takeFromPlace(place->friend_drops, isAsked))
        return client.refuse("It's gone.");
    client.player().give({ { Kind::Silver, 1000 } });
    ZQCMD_CSC_GET_FRIEND_DROPSC reply;
    reply.result = 1;
    reply.drop = request.drop;
    reply.friend_guid = request.friend_guid;
    reply.message = "<S><C>0x8F2218</C>%s</S><S> came by, and left 1000 silver under the mat for you.</S>";
    client.reply(reply);
}

// A place opens when the player has won the last fight of the place's campaign map.
bool isPlaceOpen(Player& player, const scenario::scenarioInfo& place)
{
    auto& table = player.world.table<explore::explorelist>();
    for (int chapter = 0; chapter < table.sections_size(); ++chapter)
        for (int slot = 0; slot < table.sections(chapter).map_id_size(); ++slot)
            if (auto* map = atIndex(table.maps(), table.sections(chapter).map_id(slot));
                map && int(map->id()) == place.mapid())
                // The last stage is a chest, so the last fight is on the stage before it.
                return hasFinished(player, chapter, slot, map->stage_num() - 2);
    return false;
}

void showWorldMap(Client& client)
{
    auto& player = client.player();
    auto& places = player.state<Places>();
    for (auto& place : player.world.table<scenario::scenariolist>().scenarioinfos())
        if (!places.find(place.id()) && isPlaceOpen(player, place))
            places.open.push_back({ .id = uint8_t(place.id()), .state = { 1 }, .drops = { 0, 1 } });
    places.tell(client);
}

void scatterDrops(Client& client)
{
    auto& open = client.player().edit<Places>().open;
    for (auto& place : open)
        if (place.drops.empty())
            place.drops = { int16_t(place.id % 7), int16_t(place.id % 7 + 1) };
    for (auto& who : simulatedPlayers()) { // friends leave things at the places that they have visited
        auto& place = open[int(who.guid % size_t(open.size()))];
        if (!place.friend_drops.empty() || !isFriend(client.player(), who.guid))
            continue;
        ++place.friend_visits;
        place.friend_drops.push_back({ who.guid, int16_t(who.guid % 7) });
    }
}

}

// A new player's map shows only the inn, because the tutorial about affection takes place there. An advanced player's
// map shows all places except the last. Each of them has drops to pick up, or a date.
Places::Places(Player& owner)
    : player(owner)
{
    open = { { .id = kKettle, .state = { 1 }, .drops = { 0 } } };
    if (!player.isAdvanced)
        return;
    open = {
        { kKettle, { 1 }, { 0, 3, 6 }, {}, 3, { { 503, 2 }, { 507, 5 } } },
        { kGuildHall, { 1 }, { 1 } },
        { kBridgeEnd, { 1 }, { 2, 5 }, {}, 1, { { 510, 1 } } },
        { kKiteHill, { 1 } },
        { kOldWood, { 1 }, { 4, 7 } },
    };
    addDate(kFirstDatePlace, kSweetheart, 5);
}

void Places::tell(Client& client)
{
    ZQCMD_SC_SCENARIO_SYNSC sync;
    sync.scenarios = open;
    for (auto& place : open)
        sync.date_events += uint8_t(place.hidden_stages.size());
    client.push(sync);
}

stScenarioData* Places::find(int place)
{
    return firstWhere(open, [=](auto& known) { return known.id == place; });
}

void Places::addDate(int place, int general, int hours)
{
    constexpr int kHour = 3600;
    auto& row = player.world.table<date::datelist>().datestageinfos(place);
    find(place)->hidden_stages.push_back({ int16_t(row.datestageid()), eScenarioType::date,
        uint32_t(player.world.now() + hours * kHour), int16_t(general) });
}

void Places::endDates()
{
    for (auto& place : open)
        place.hidden_stages.clear();
}

void standin::addWorldMap(Rules& rules)
{
    rules.onEnter(showWorldMap);
    rules.answer(ZQCMD_CSC_SCENARIO_ENTERCS::GetCommandID(), showWorldMap);
    rules.answer(pickUpDrop);
    rules.answer(pickUpFriendsDrop);
    rules.onNewDay(scatterDrops);
}
