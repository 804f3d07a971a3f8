// Titles: wearing one (306), and earning one ("push 304 id=5 show=1"; with show=0 its box closes by itself).

#include "standin/titles.h"
#include "Model/title.pb.h"
#include "ModelManager/campaign/PveTree.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/TipMessages.h"
#include "network/protocol/TitleMessages.h"
#include "standin/campaign.h"
#include "standin/client.h"
#include "standin/generals.h"
#include "standin/rankings.h"
#include "standin/rewards.h"

#include <algorithm>
#include <functional>
#include <stdexcept>

using namespace CProto;
using namespace standin;

namespace {

enum TitleState : int8_t { kUnearned, kEarned, kWorn, kExpired };

const title::titleinfo& rowOfTitle(World& world, int id)
{
    auto* row = firstWith(world.table<title::titlelist>().titles(), &title::titleinfo::id, id);
    if (!row)
        throw std::runtime_error("There's no title " + std::to_string(id));
    return *row;
}

// The old hand has some, and wears the second; the festival's lasts for a week.
struct Titles {
    explicit Titles(Player& player)
    {
        for (auto& row : player.world.table<title::titlelist>().titles())
            list.titles.push_back({ int16_t(list.titles.size()), int16_t(row.id()) });
        earn(player.world, 1);
        if (!player.isOldHand)
            return;
        for (int id : { 3, 6, 7, 9, 12 })
            earn(player.world, id);
        earn(player.world, 2).usestate = kWorn;
    }

    stTitleListData& earn(World& world, int id)
    {
        constexpr unsigned kForMinutes = 2;
        auto& row = rowOfTitle(world, id);
        auto& title = *firstWith(list.titles, &stTitleListData::id, id);
        if (title.usestate != kWorn)
            title.usestate = kEarned;
        if (row.timeouttype() == kForMinutes)
            title.time = uint32_t(world.now() + 60 * std::stoi(row.timeoutvalue()));
        return title;
    }

    void tell(Client& client) { client.push(list); }

    ZQCMD_SC_TITLE_STATE_LIST_SYNSC list;
};

void wearTitle(Client& client, const ZQCMD_CSC_TITLE_USECS& request)
{
    auto& titles = client.player().edit<Titles>().list.titles;
    auto* chosen = atIndex(titles, request.index);
    if (!chosen || chosen->usestate != (request.op ? kEarned : kWorn))
        return client.refuse("This title isn't yours to wear.");
    if (auto* worn = firstWith(titles, &stTitleListData::usestate, kWorn))
        worn->usestate = kEarned;
    if (request.op)
        chosen->usestate = kWorn;
    client.player().edit<Generals>();
    client.acknowledge();
    if (!request.op)
        return;
    ZQCMD_SC_HIGHLIGHT_TIPSC headline;
    stHighlightMsgUnit line;
    line.message = rowOfTitle(client.world, chosen->id).name();
    headline.lines.push_back(line);
    client.push(headline);
}

void grantTitle(Client& client, const Rules::Values& values)
{
    if (!client.isPlaying())
        return; // nobody earns one before there's a character
    ZQCMD_CSC_TITLE_ADDSC news;
    news.titleid = int16_t(std::stoi(values.at("id")));
    news.showtype = int8_t(values.contains("show") ? std::stoi(values.at("show")) : 1);
    client.player().edit<Titles>().earn(client.world, news.titleid);
    client.tellChanges();
    client.push(news);
}

// What earns a title. Everybody begins with the first, and a fortune stick brings the eighth.
bool isEarned(Player& player, int title)
{
    enum {
        Lamplighter = 2,
        DaleWalker,
        DryFeet,
        VoiceOfTheValley,
        Collector,
        GooseFriend,
        Duellist = 9,
        Champion,
        Patron,
        FestivalGuest
    };
    switch (title) {
    case Lamplighter: return hasWonMap(player, 0, 0);
    case DaleWalker:
    case DryFeet:
    case VoiceOfTheValley: return hasWonMap(player, title - DaleWalker, kMainMaps - 1);
    case Collector: return player.state<Generals>().own.size() >= 20;
    case GooseFriend: return hasWonMap(player, 0, 2);
    case Duellist: return placeInArena(player) > 0 && placeInArena(player) <= 100;
    case Champion: return placeInArena(player) == 1;
    case Patron: return player.values.viplevel >= 5;
    case FestivalGuest:
        return std::ranges::any_of(
            player.state<Rewards>().sync.menus[size_t(USER_REWARD_TYPE::limitedLogin)].claimed, std::identity());
    default: return false;
    }
}

void grantEarnedTitles(Client& client)
{
    constexpr int kTitles = 18; // the feature
    if (!client.isPlaying() || !client.player().mayUse(kTitles))
        return;
    for (auto& title : client.player().state<Titles>().list.titles)
        if (title.usestate == kUnearned && isEarned(client.player(), title.id))
            return grantTitle(client, { { "id", std::to_string(title.id) } }); // one at a time
}

void letTitlesExpire(Client& client, int64_t)
{
    for (auto& title : client.player().state<Titles>().list.titles) {
        if (title.time == 0 || title.time > client.world.now() || title.usestate == kExpired)
            continue;
        client.player().edit<Titles>();
        title.usestate = kExpired;
        client.player().edit<Generals>();
    }
}

}

const title::titleinfo* standin::wornTitle(Player& player)
{
    auto* worn = firstWith(player.state<Titles>().list.titles, &stTitleListData::usestate, kWorn);
    return worn ? &rowOfTitle(player.world, worn->id) : nullptr;
}

void standin::addTitles(Rules& rules)
{
    rules.onEnter([](Client& client) { client.player().state<Titles>().tell(client); });
    rules.onPass(letTitlesExpire);
    rules.onGranted([](Client& client, int, const PackBody*) { grantEarnedTitles(client); });
    rules.answer(wearTitle);
    rules.push(ZQCMD_CSC_TITLE_ADDSC::GetCommandID(), grantTitle);
}
