// The generals' affection, and the places where they live.

#include "Model/date.pb.h"
#include "Model/generalAdmire.pb.h"
#include "network/protocol/AffectionMessages.h"
#include "network/protocol/AffectionSyncMessages.h"
#include "network/protocol/ScenarioMessages.h"
#include "standin/cast.h"
#include "standin/client.h"

#include <algorithm>
#include <stdexcept>

using namespace CProto;
using namespace standin;

namespace {

enum Place : uint8_t { kKettle, kGuildHall, kBridgeEnd, kKiteHill, kOldWood };

// The old hand has agreed on a date, and has yet to go there.
constexpr int16_t kSweetheart = 95;
constexpr Place kDatePlace = kKiteHill;

void setFlag(auto& flags, int flag)
{
    flags.setsize(flags.capacity);
    flags[flag / 8] |= uint8_t(1 << flag % 8);
}

struct Places {
    explicit Places(Player& player);
    void tell(Client& client);

    List<stScenarioData> open;
};

// A new character knows the inn, where the guide of affection leads. The old hand knows all but the last place, and
// finds something at each.
Places::Places(Player& player)
{
    open = { { .id = kKettle, .state = { 1 }, .drops = { 0 } } };
    if (!player.isOldHand)
        return;
    constexpr int kHour = 3600;
    auto event = [&](eScenarioType kind, Place place, int16_t general, int hours) {
        auto stage = player.world.table<date::datelist>().datestageinfos(place).datestageid();
        return stHideStage { int16_t(stage), kind, uint32_t(player.world.now() + hours * kHour), general };
    };
    open = {
        { kKettle, { 1 }, { 0, 3, 6 }, {}, 3, { { cast()[1].guid, 2 }, { cast()[4].guid, 5 } } },
        { kGuildHall, { 1 }, { 1 }, { event(eScenarioType::story, kGuildHall, 125, 9) } },
        { kBridgeEnd, { 1 }, { 2, 5 }, {}, 1, { { cast()[2].guid, 1 } } },
        { kKiteHill, { 1 }, {}, { event(eScenarioType::date, kDatePlace, kSweetheart, 5) } },
        { kOldWood, { 1 }, { 4, 7 }, { event(eScenarioType::boss, kOldWood, 84, 2) } },
    };
}

void Places::tell(Client& client)
{
    ZQCMD_SC_SCENARIO_SYNSC sync;
    sync.scenarios = open;
    for (auto& place : open)
        for (auto& event : place.hidden_stages) {
            sync.boss_events += event.kind == eScenarioType::boss;
            sync.story_events += event.kind == eScenarioType::story;
            sync.date_events += event.kind == eScenarioType::date;
        }
    client.push(sync);
}

// Presents that are used up stay in the list, so that the client hears of it.
struct Affection {
    explicit Affection(Player& player);
    void tell(Client& client) { client.push(all); }
    stAdmireInfo& general(int id);
    stPresentInfo& present(int id);
    void mark(AffectionFlags& flags, std::initializer_list<int> generals);
    void courtForWeeks();

    const generalAdmire::generalAdmirelist& table;
    ZQCMD_SC_EMOTION_SYNCSC all;
};

int positionIn(const auto& rows, auto key, int id)
{
    auto row = std::ranges::find(rows, id, key);
    if (row == rows.end())
        throw std::runtime_error("The table of affection has no row " + std::to_string(id));
    return int(row - rows.begin());
}

stAdmireInfo& Affection::general(int id)
{
    return all.admires.generals[positionIn(all.admires.generals, &stAdmireInfo::general_id, id)];
}

stPresentInfo& Affection::present(int id)
{
    auto known = std::ranges::find(all.presents, uint32_t(id), &stPresentInfo::present);
    if (known != all.presents.end())
        return *known;
    int index = positionIn(table.gifts(), &generalAdmire::giftinfo::id, id);
    all.presents.push_back({ int16_t(index), uint32_t(id), 0, uint16_t(table.gifts(index).type()) });
    return all.presents[all.presents.size() - 1];
}

void Affection::mark(AffectionFlags& flags, std::initializer_list<int> generals)
{
    for (int id : generals)
        setFlag(flags, positionIn(table.generaladmireinfos(), &generalAdmire::generalAdmireInfo::generaladmireid, id));
}

// Everybody is known from the start, as a stranger, and a new character has a cake for one of them.
Affection::Affection(Player& player)
    : table(player.world.table<generalAdmire::generalAdmirelist>())
{
    all.present = { 0xff, 0x03 }; // every part
    all.date_general = all.date_scenario = -1;
    for (auto& row : table.generaladmireinfos())
        all.admires.generals.push_back({ int16_t(row.generaladmireid()) });
    for (auto& game : table.general_games())
        all.games.push_back({ int16_t(game.generalid()), 3 });
    present(1).count = 1;
    if (player.isOldHand)
        courtForWeeks();
    else
        mark(all.fresh, { 85, 10 });
}

// 85 waits for the gift that opens his next level, which the player has. Awards wait with 95 and 125.
void Affection::courtForWeeks()
{
    auto from = [&](int level) { return table.generaladmirelevels(level).admirevalue(); };
    for (auto [id, score] :
        { std::pair { 95, from(6) + 120 }, { 85, from(5) - 1 }, { 125, from(4) + 35 }, { 121, from(3) + 60 },
            { 10, from(3) + 12 }, { 12, from(2) + 9 }, { 84, from(2) + 40 }, { 11, from(1) + 8 }, { 14, 25 } })
        general(id).admire = score;
    for (auto [id, level] : { std::pair { 95, 4 }, { 95, 5 }, { 125, 3 } })
        setFlag(general(id).awards, level);
    for (auto [id, place] : { std::pair { 95, kOldWood }, { 85, kKettle }, { 85, kGuildHall }, { 121, kBridgeEnd } })
        setFlag(general(id).scenarios, place);
    for (auto [id, count] : { std::pair { 1, 6 }, { 2, 4 }, { 3, 2 }, { 5, 1 }, { 9, 3 }, { 13, 1 }, { 14, 1 } })
        present(id).count = count;

    mark(all.fresh, { 16, 17 });
    mark(all.active, { 125, 121 });
    mark(all.jealous, { 12 });
    mark(all.chatted, { 10, 84 });
    mark(all.dated, { 10, kSweetheart });
    all.chats = all.date_requests = all.gift_purchases = 2;
    all.date_general = kSweetheart;
    all.date_scenario = kDatePlace;
}

// Every answer in a chat or on a date is a good one.
void chooseInStory(Client& client, const ZQCMD_CSC_CHAT_STORYCS&)
{
    ZQCMD_CSC_CHAT_STORYSC reply;
    reply.result = 1;
    client.reply(reply);
}

}

void standin::addAffection(Rules& rules)
{
    rules.keep(
        Kind::Present, [](Player& player, int id) { return player.state<Affection>().present(id).count; },
        [](Player& player, int id, int by) { player.edit<Affection>().present(id).count += by; });
    // The places first: news of a general count only where the player may go.
    rules.onEnter([](Client& client) {
        client.player().state<Places>().tell(client);
        client.player().state<Affection>().tell(client);
    });
    rules.answer(chooseInStory);
    rules.answer(ZQCMD_CSC_SCENARIO_ENTERCS::GetCommandID(),
        [](Client& client) { client.player().state<Places>().tell(client); });
}
