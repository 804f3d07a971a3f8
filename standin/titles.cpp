// Titles: earning and wearing them. The test command "push title id=Duellist" grants one. With "show=0" the box that
// announces it closes by itself.

#include "standin/titles.h"
#include "Model/title.pb.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/TipMessages.h"
#include "network/protocol/TitleMessages.h"
#include "standin/campaign.h"
#include "standin/client.h"
#include "standin/generals.h"
#include "standin/names.h"
#include "standin/rankings.h"
#include "standin/rewards.h"

#include <algorithm>
#include <functional>
#include <stdexcept>

using namespace CProto;
using namespace standin;

namespace {

// These values are stored in `usestate` and reach the client with the list.
enum TitleState : int8_t { kUnearned, kEarned, kWorn, kExpired };

const title::titleinfo& rowOfTitle(World& world, int id)
{
    auto* row = firstWith(world.table<title::titlelist>().titles(), &title::titleinfo::id, id);
    if (!row)
        throw std::runtime_error("There's no title " + std::to_string(id));
    return *row;
}

// All titles, each with its state: unearned, earned or worn. Some titles expire.
struct Titles {
    explicit Titles(Player& player)
    {
        // The index equals the position in the list, which wearTitle() relies on when it looks up
        // the requested title. The entries must therefore never be reordered or removed.
        for (auto& row : player.world.table<title::titlelist>().titles())
            list.titles.push_back({ int16_t(list.titles.size()), int16_t(row.id()) });
        if (player.isAdvanced)
            earn(player.world, 2).usestate = kWorn;
    }

    // Also revives an expired title and starts its time anew. A worn title stays worn.
    stTitleListData& earn(World& world, int id)
    {
        constexpr unsigned kForMinutes = 2;
        auto& row = rowOfTitle(world, id);
        // Can't be null: the list has an entry for each row of the table, and rowOfTitle() has
        // already thrown for an unknown id.
        auto& title = *firstWith(list.titles, &stTitleListData::id, id);
        if (title.usestate != kWorn)
            title.usestate = kEarned;
        // A value of "30" lets the title expire 1800 seconds from now. For other types `time`
        // stays as it is, and 0 means that the title doesn't expire.
        if (row.timeouttype() == kForMinutes)
            title.time = uint32_t(world.now() + 60 * std::stoi(row.timeoutvalue()));
        return title;
    }

    void tell(Client& client) { client.push(list); }

    ZQCMD_SC_TITLE_STATE_LIST_SYNSC list;
    bool known = false; // whether the player has been given the titles due at the first login
};

void wearTitle(Client& client, const ZQCMD_CSC_TITLE_USECS& request)
{
    auto& titles = client.player().edit<Titles>().list.titles;
    auto* chosen = atIndex(titles, request.index);
    // Putting on needs an earned title and taking off a worn one. This refuses unearned and
    // expired titles, and putting on the one that is already worn.
    if (!chosen || chosen->usestate != (request.op ? kEarned : kWorn))
        return client.refuse("This title isn't yours to wear.");
    // Must run before the new title is marked, so that at most one is worn. When a title is taken
    // off, the one found here is the chosen one itself, and nothing more is needed.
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

// The row's `mutexid` selects the condition, and its `level` is the number to reach. Unknown
// conditions count as not earned.
bool isEarned(Player& player, const title::titleinfo& row)
{
    const int number = int(row.level());
    switch (EarnedBy(row.mutexid())) {
    case EarnedBy::kStartOfJourney: return true;
    // The last digit is the second argument: 53 asks hasWonMap() for 5 and 3.
    case EarnedBy::kMapWon: return hasWonMap(player, number / 10, number % 10);
    case EarnedBy::kGeneralsOwned: return int(player.state<Generals>().own.size()) >= number;
    // A place of 0 or less doesn't count, although it would pass the comparison with the number.
    case EarnedBy::kPlaceInRing: return placeInArena(player) > 0 && placeInArena(player) <= number;
    case EarnedBy::kVipLevel: return player.values.viplevel >= number;
    case EarnedBy::kFestivalGift:
        return std::ranges::any_of(
            player.state<Rewards>().sync.menus[size_t(USER_REWARD_TYPE::limitedLogin)].claimed, std::identity());
    case EarnedBy::kLuckBorrowed: break; // divination.cpp grants this title
    }
    return false;
}

// Only collects ids and changes nothing. Expired titles are left out, so meeting the condition
// still doesn't bring them back.
std::vector<int> titlesToGrant(Player& player)
{
    std::vector<int> earned;
    for (auto& title : player.state<Titles>().list.titles)
        if (title.usestate == kUnearned && isEarned(player, rowOfTitle(player.world, title.id)))
            earned.push_back(title.id);
    return earned;
}

// At the first login, grants the titles that the player already deserves. These titles aren't announced.
void welcomeWithTitles(Client& client)
{
    auto& titles = client.player().state<Titles>();
    // The exchange sets the flag at once, so later logins skip the grants and only send the list.
    if (!std::exchange(titles.known, true))
        for (int id : titlesToGrant(client.player()))
            titles.earn(client.world, id);
    titles.tell(client);
}

// Grants only one title at a time. If the player has earned more, the next one follows after the next request.
void grantEarnedTitles(Client& client, int)
{
    if (!client.isPlaying() || !client.player().mayUse(kTitlesFeature))
        return;
    // The grant ends the title's unearned state, so the next call finds the next one in the
    // table's order. Three titles that are due take three calls.
    if (auto earned = titlesToGrant(client.player()); !earned.empty())
        grantTitle(client, earned[0]);
}

// The box closes by itself only with "show=0". Without "show", or with another value, it's shown
// normally.
void orderTitle(Client& client, const Rules::Values& values)
{
    const int id = idOf(values.at("id"), namesIn(client.world.table<title::titlelist>().titles()));
    if (client.isPlaying()) // otherwise the client has no character yet
        grantTitle(client, id, !values.contains("show") || values.at("show") != "0");
}

void letTitlesExpire(Client& client, int64_t)
{
    for (auto& title : client.player().state<Titles>().list.titles) {
        // A title expires as soon as its time equals the present. Expired ones are skipped, or
        // each pass would edit the player's state again.
        if (title.time == 0 || title.time > client.world.now() || title.usestate == kExpired)
            continue;
        client.player().edit<Titles>();
        // This also takes off a worn title, because wornTitle() looks for kWorn.
        title.usestate = kExpired;
        client.player().edit<Generals>();
    }
}

}

int standin::titleEarnedBy(World& world, EarnedBy action)
{
    // The table must have a row for the action, as the result isn't checked for null. If several
    // rows share the action, the first one counts.
    return int(firstWith(world.table<title::titlelist>().titles(), &title::titleinfo::mutexid, unsigned(action))->id());
}

bool standin::hasTitle(Player& player, int id)
{
    // An expired title still counts as had. The id must be in the table.
    return firstWith(player.state<Titles>().list.titles, &stTitleListData::id, id)->usestate != kUnearned;
}

void standin::grantTitle(Client& client, int id, bool isShown)
{
    ZQCMD_CSC_TITLE_ADDSC news;
    news.titleid = int16_t(id);
    news.showtype = isShown;
    // Throws for an unknown id, and so comes before the push: the client hears only of titles that
    // were really granted.
    client.player().edit<Titles>().earn(client.world, id);
    client.push(news);
}

// Null means that no title is worn.
const title::titleinfo* standin::wornTitle(Player& player)
{
    auto* worn = firstWith(player.state<Titles>().list.titles, &stTitleListData::usestate, kWorn);
    return worn ? &rowOfTitle(player.world, worn->id) : nullptr;
}

void standin::addTitles(Rules& rules)
{
    rules.onEnter(welcomeWithTitles);
    rules.onPass(letTitlesExpire);
    rules.onGranted(grantEarnedTitles);
    rules.answer(wearTitle);
    rules.push<ZQCMD_CSC_TITLE_ADDSC>("title", orderTitle);
}
