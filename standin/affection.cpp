// The generals' affection, and all that raises it: gifts, chats, dates and games.

#include "standin/affection.h"

#include "Model/date.pb.h"
#include "Model/generalAdmire.pb.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/AffectionMessages.h"
#include "network/protocol/AffectionSyncMessages.h"
#include "network/protocol/TipMessages.h"
#include "standin/bag.h"
#include "standin/client.h"
#include "standin/fight_rewards.h"
#include "standin/generals.h"
#include "standin/missions.h"
#include "standin/world_map.h"

#include <algorithm>
#include <ctime>
#include <iomanip>
#include <sstream>
#include <stdexcept>

using namespace CProto;
using namespace standin;

namespace {

constexpr int kBreakPresent = 3; // the type of the gifts that unlock a general's next level of affection
constexpr int kChatPoints = 15, kDatePoints = 40, kPointsOfFeeling = 15, kPlaysADay = 3, kDateHours = 6;

void setFlag(auto& flags, int flag, bool on = true)
{
    while (flags.size() < int(flags.capacity))
        flags.push_back(0);
    auto mask = uint8_t(1 << flag % 8);
    flags[flag / 8] = on ? flags[flag / 8] | mask : flags[flag / 8] & ~mask;
}

using Together = generalAdmire::generalAdditionAddition; // a level of the generals' total affection, with its bonuses

struct Affection {
    explicit Affection(Player& player);
    void tell(Client& client) { client.push(all); }
    stAdmireInfo& general(int id);
    stPresentInfo& present(int id);
    int indexOf(int id) const;
    const generalAdmire::generalAdmireInfo& settings(int id) const { return table.generaladmireinfos(indexOf(id)); }
    const generalAdmire::emotionbasicInfo& basics() const { return table.emotionbasics(0); }
    bool is(const AffectionFlags& flags, int id) const { return bit(flags, indexOf(id)); }
    void mark(AffectionFlags& flags, std::initializer_list<int> generals, bool on = true);
    void setAdvancedAffection();
    void beginDay();

    int levelOf(int id);
    const generalAdmire::generalAdmireLevel* nextLevel(int id); // null at the highest level
    int raise(int id, int points, bool breaksThrough); // returns the points gained
    int won(int (Together::*bonus)() const) const;
    void makeJealous(int id);
    void endDate();

    const generalAdmire::generalAdmirelist& table;
    // The message that `tell` sends. Used-up presents stay in it with a count of 0. Otherwise the client wouldn't learn
    // that they're gone.
    ZQCMD_SC_EMOTION_SYNCSC all;
    int dateStory = 0; // the story of the current date; 0: no date
    int playing = -1; // the general with whom the player is playing a game; -1: no game, or its score has been counted
    uint32_t ticket = 0x5eed;
    int attack = 0, energy = 0; // the bonuses that the player now gets for the total affection of all generals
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

int Affection::indexOf(int id) const
{
    return positionIn(table.generaladmireinfos(), &generalAdmire::generalAdmireInfo::generaladmireid, id);
}

void Affection::mark(AffectionFlags& flags, std::initializer_list<int> generals, bool on)
{
    for (int id : generals)
        setFlag(flags, indexOf(id), on);
}

// Starts with all generals, who feel no affection yet, and with one present that the player can give away, a cake.
Affection::Affection(Player& player)
    : table(player.world.table<generalAdmire::generalAdmirelist>())
{
    all.present = { 0xff, 0x03 }; // one bit for each part of the message: all parts are sent
    all.date_general = all.date_scenario = -1;
    for (auto& row : table.generaladmireinfos())
        all.admires.generals.push_back({ int16_t(row.generaladmireid()) });
    beginDay();
    present(1).count = 1;
    if (player.isAdvanced)
        setAdvancedAffection();
    else
        for (auto& row : table.generaladmireinfos())
            mark(all.fresh, { row.generaladmireid() });
    attack = won(&Together::attack);
    energy = won(&Together::energy);
}

// Sets the affection of an advanced account. General 85 needs a gift to reach his next level, and the player has it.
// Generals 95 and 125 have awards to collect.
void Affection::setAdvancedAffection()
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
    mark(all.active, { 95, 125 });
    mark(all.jealous, { 12 });
    mark(all.chatted, { 10, 84 });
    mark(all.dated, { 10, kSweetheart });
    all.chats = all.date_requests = all.gift_purchases = 2;
    all.date_general = kSweetheart;
    all.date_scenario = kFirstDatePlace;
}

void Affection::beginDay()
{
    all.chatted = all.dated = all.jealous = {};
    all.chats = all.date_requests = all.gift_purchases = 0;
    all.games = {};
    for (auto& game : table.general_games())
        all.games.push_back({ int16_t(game.generalid()), kPlaysADay });
}

int Affection::levelOf(int id)
{
    auto reached = [score = general(id).admire](auto& level) { return level.admirevalue() <= score; };
    return int(std::ranges::count_if(table.generaladmirelevels(), reached)) - 1;
}

const generalAdmire::generalAdmireLevel* Affection::nextLevel(int id)
{
    return atIndex(table.generaladmirelevels(), levelOf(id) + 1);
}

// Affection stops one point below a new level until the player gives the gift that unlocks it.
int Affection::raise(int id, int points, bool breaksThrough)
{
    auto* next = nextLevel(id);
    if (!next)
        return 0;
    if (settings(id).emotiontype() != 0 && !breaksThrough)
        points = std::min(points, next->admirevalue() - 1 - general(id).admire);
    points = std::min(points, int(basics().admiremaxcur()) - general(id).admire);
    int level = levelOf(id);
    general(id).admire += points;
    for (; level < levelOf(id); ++level) {
        setFlag(general(id).awards, level);
        mark(all.active, { id });
    }
    return points;
}

int Affection::won(int (Together::*bonus)() const) const
{
    int total = 0, sum = 0;
    for (auto& general : all.admires.generals)
        total += general.admire;
    for (auto& row : table.generaladditionadditions())
        if (row.admiresum() < total)
            sum += (row.*bonus)();
    return sum;
}

// Updates the bonuses for the generals' total affection. Must be called after every change of affection.
void updateTotalBonuses(Player& player)
{
    auto& affection = player.edit<Affection>();
    const int energy = affection.won(&Together::energy), attack = affection.won(&Together::attack);
    player.values.resdata.energymax += energy - std::exchange(affection.energy, energy);
    if (std::exchange(affection.attack, attack) != attack)
        player.edit<Generals>();
}

int raise(Player& player, int id, int points, bool breaksThrough = false)
{
    const int gained = player.edit<Affection>().raise(id, points, breaksThrough);
    updateTotalBonuses(player);
    return gained;
}

// Tells the client how many points of affection the player has gained. The client shows them at once, or later in the
// current story.
void showPoints(Client& client, int points, bool atOnce)
{
    ZQCMD_SC_AWARD_TIPSC tip;
    tip.awards = { { .type = eAwardType::affection, .count = points, .admireshow = atOnce } };
    if (points > 0)
        client.push(tip);
}

template <class Reply>
void sayYes(Client& client, Reply reply = {})
{
    reply.result = 1;
    client.reply(reply);
}

// Daily limits. Each value is the id of the VIP privilege that raises the limit.
enum class Daily { Dates = 16, Chats = 19, Purchases = 20 };

int dailyLimit(Player& player, Daily what)
{
    auto& affection = player.state<Affection>();
    auto& basics = affection.basics();
    int limit = what == Daily::Dates ? basics.askdatecountlimit()
        : what == Daily::Chats       ? basics.chatbasecountlimit()
                                     : basics.shopbasecountlimit();
    limit += player.privilege(int(what));

    if (what != Daily::Purchases)
        limit += affection.won(what == Daily::Dates ? &Together::askdatecountadd : &Together::chatcountadd);
    return limit;
}

void lookAtGeneral(Client& client, const ZQCMD_CSC_GENERAL_ADMIRE_REVIEWCS& request)
{
    auto& affection = client.player().edit<Affection>();
    for (auto* flags : { &affection.all.fresh, &affection.all.active })
        affection.mark(*flags, { request.general_id }, false);
}

// Collects the lowest award that is due. If none is due, the reply names the next level's chest.
void collectLevelAward(Client& client, const ZQCMD_CSC_GENERAL_ADMIRE_LEVEL_UP_AWARDCS& request)
{
    auto& affection = client.player().edit<Affection>();
    auto& awards = affection.general(request.general_id).awards;
    ZQCMD_CSC_GENERAL_ADMIRE_LEVEL_UP_AWARDSC reply;
    const int reached = affection.levelOf(request.general_id);
    for (int level = 1; level <= reached; ++level)
        if (bit(awards, level - 1)) {
            setFlag(awards, level - 1, false);
            affection.mark(affection.all.active, { int(request.general_id) }, false);
            sayYes(client, reply);
            return client.award({ { Kind::Gold, 10 * level }, { Kind::Silver, 2000 * level } });
        }
    reply.box = uint32_t(reached + 1);
    client.reply(reply);
}

// Returns the gift that the general wishes for today, and the extra points for it.
std::pair<int, int> wishOfTheDay(const generalAdmire::generalAdmireInfo& general, time_t now)
{
    const std::pair<int, int> week[] = { { general.suntoolid(), general.sunadmire() },
        { general.montoolid(), general.monadmire() }, { general.tuetoolid(), general.tueadmire() },
        { general.wedtoolid(), general.wedadmire() }, { general.thutoolid(), general.thuadmire() },
        { general.fritoolid(), general.friadmire() }, { general.sattoolid(), general.satadmire() } };
    tm local {};
    return week[localtime_r(&now, &local)->tm_wday];
}

// Any gift ends a general's jealousy.
void givePresent(Client& client, const ZQCMD_CSC_GENERAL_PRESENTCS& request)
{
    auto& player = client.player();
    auto& affection = player.edit<Affection>();
    const int id = int(request.general_id), gift = int(request.present);
    auto* opinion = firstWhere(
        affection.table.general_gifts(), [=](auto& row) { return row.general_id() == id && row.gift_id() == gift; });
    auto* next = affection.nextLevel(id);
    if (!opinion || !next)
        return client.refuse();
    auto& settings = affection.settings(id);
    const bool breaks = affection.present(gift).type == kBreakPresent;
    const bool stuck = settings.emotiontype() != 0 && affection.general(id).admire + 1 == next->admirevalue();
    if (breaks != stuck || !player.pay({ { Kind::Present, 1, gift } }))
        return client.refuse();

    auto [wish, bonus] = wishOfTheDay(settings, player.world.now());
    affection.mark(affection.all.jealous, { id }, false);
    ZQCMD_CSC_GENERAL_PRESENTSC reply;
    reply.favourite = gift == wish;
    reply.present = request.present;
    reply.left = affection.present(gift).count;
    sayYes(client, reply);
    if (breaks)
        raise(player, id, 1, true);
    raise(player, id, int(opinion->admire()) - breaks + (gift == wish ? bonus : 0));
}

void buyPresent(Client& client, const ZQCMD_CSC_PRESENT_SHOPCS& request)
{
    auto& player = client.player();
    auto& affection = player.edit<Affection>();
    auto* gift = firstWith(affection.table.gifts(), &generalAdmire::giftinfo::id, int(request.present));
    if (!gift)
        return client.refuse();
    const bool counts = gift->type() != kBreakPresent;
    if (counts && affection.all.gift_purchases >= dailyLimit(player, Daily::Purchases))
        return client.refuse("You've bought all of today's gifts.");
    auto price =
        gift->price2() ? Amount { Kind::Gold, int(gift->price2()) } : Amount { Kind::Silver, int(gift->price1()) };
    if (!player.pay({ price }))
        return client.refuse("You can't afford that.");
    affection.all.gift_purchases += counts;
    sayYes<ZQCMD_CSC_PRESENT_SHOPSC>(client);
    client.award({ { Kind::Present, 1, gift->id() } });
}

bool mayChat(Player& player, int id)
{
    auto& affection = player.state<Affection>();
    return !affection.is(affection.all.chatted, id) && !affection.is(affection.all.jealous, id)
        && affection.all.chats < dailyLimit(player, Daily::Chats);
}

void askForChat(Client& client, const ZQCMD_CSC_CHAT_STORY_CHECKCS& request)
{
    if (!mayChat(client.player(), request.general_id))
        return client.refuse();
    sayYes<ZQCMD_CSC_CHAT_STORY_CHECKSC>(client);
}

void chooseInChat(Client& client, int id)
{
    auto& affection = client.player().edit<Affection>();
    if (!firstWith(affection.all.admires.generals, &stAdmireInfo::general_id, id) || !mayChat(client.player(), id))
        return client.refuse();
    affection.mark(affection.all.chatted, { id });
    ++affection.all.chats;
    countErrand(client.player(), kChatErrand);
    showPoints(client, raise(client.player(), id, kChatPoints), false);
    sayYes<ZQCMD_CSC_CHAT_STORYSC>(client);
}

const date::dateAskInfo* invitationTo(World& world, int place, int id)
{
    return firstWhere(world.table<date::datelist>().dateaskinfos(),
        [=](auto& row) { return row.senarioid() == place && row.generaladmireid() == id; });
}

void askForDate(Client& client, const ZQCMD_CSC_ASK_DATECS& request)
{
    auto& player = client.player();
    auto& affection = player.edit<Affection>();
    auto& all = affection.all;
    const int id = int(request.general_id), place = int(request.scenario);
    auto* invitation = invitationTo(player.world, place, id);
    if (!invitation || invitation->admirelevel() > affection.levelOf(id) || !player.state<Places>().find(place)
        || all.date_general != -1 || affection.is(all.dated, id) || affection.is(all.jealous, id)
        || all.date_requests >= dailyLimit(player, Daily::Dates))
        return client.refuse();
    ++all.date_requests;
    affection.mark(all.dated, { id });
    all.date_general = int16_t(id);
    all.date_scenario = int16_t(place);
    player.edit<Places>().addDate(place, id, kDateHours);
    ZQCMD_CSC_ASK_DATESC reply;
    reply.scenario = all.date_scenario;
    sayYes(client, reply);
}

// A date that was interrupted can begin again without another payment.
void beginDate(Client& client, const ZQCMD_CSC_DATE_ENTERCS& request)
{
    auto& affection = client.player().state<Affection>();
    if (affection.all.date_scenario != int(request.scenario))
        return client.refuse("Nobody is waiting here.");
    if (!affection.dateStory && !client.player().pay({ { Kind::Energy, affection.basics().dateenergycost() } }))
        return client.refuse(); // the client tells the player why
    affection.dateStory = int(request.story);
    sayYes<ZQCMD_CSC_DATE_ENTERSC>(client);
}

// Jealousy ends with a gift or the next day. Generals at the highest level take no gifts, so they don't become jealous.
void Affection::makeJealous(int id)
{
    if (nextLevel(id))
        mark(all.jealous, { id });
}

void Affection::endDate()
{
    dateStory = 0;
    all.date_general = all.date_scenario = -1;
}

// A date makes another general jealous: the one with the highest affection, if it's high enough.
void stirJealousy(Affection& affection, int companion)
{
    constexpr int kMindsFromLevel = 4;
    const stAdmireInfo* closest = nullptr;
    for (auto& other : affection.all.admires.generals)
        if (other.general_id != companion && affection.settings(other.general_id).emotiontype() != 0
            && (!closest || other.admire > closest->admire))
            closest = &other;
    if (closest && affection.settings(companion).emotiontype() != 0
        && affection.levelOf(closest->general_id) >= kMindsFromLevel)
        affection.makeJealous(closest->general_id);
}

// Every choice that the player makes on a date is right. The points depend on how much the general likes the place.
void chooseOnDate(Client& client)
{
    auto& player = client.player();
    auto& affection = player.edit<Affection>();
    const int id = affection.all.date_general, place = affection.all.date_scenario;
    const int feeling = invitationTo(player.world, place, id)->datefeeling();
    dateReward reward;
    reward.type = eBattleType::date;
    reward.result = int8_t(2 + feeling);
    reward.affection = uint32_t(raise(player, id, kDatePoints + feeling * kPointsOfFeeling));
    const DropItem keepsake { eRewardGift, uint32_t(place + 1), 1 };
    payOut(player, { .exp = 20, .generalExp = 20, .silver = 1000, .drops = { keepsake } }, reward);
    setFlag(affection.general(id).scenarios, place);
    countErrand(player, kChatErrand);
    stirJealousy(affection, id);
    affection.endDate();
    player.edit<Places>().endDates();
    ZQCMD_CSC_CHAT_STORYSC reply;
    reply.reward = { reward };
    sayYes(client, reply);
}

void chooseInStory(Client& client, const ZQCMD_CSC_CHAT_STORYCS& request)
{
    if (client.player().state<Affection>().dateStory == int(request.story))
        chooseOnDate(client);
    else
        chooseInChat(client, request.general_id);
}

// Missing a date makes the general jealous. A date that began in time may last until its story has ended.
void missDate(Client& client)
{
    constexpr int kStorySeconds = 600;
    auto& player = client.player();
    auto* place = player.state<Places>().find(player.state<Affection>().all.date_scenario);
    const int64_t patience = player.state<Affection>().dateStory ? kStorySeconds : 0;
    auto isOver = [&](auto& event) { return event.closing_time + patience < player.world.now(); };
    if (!place || std::ranges::none_of(place->hidden_stages, isOver))
        return;
    auto& affection = player.edit<Affection>();
    affection.makeJealous(affection.all.date_general);
    affection.endDate();
    player.edit<Places>().endDates();
}

// The test command "undate" cancels the date without making the general jealous.
void callOffDate(World& world)
{
    for (auto* client : world.playing()) {
        client->player().edit<Affection>().endDate();
        client->player().edit<Places>().endDates();
    }
}

void beginGame(Client& client, const ZQCMD_CSC_GENERAL_GAME_BEGINCS& request)
{
    auto& affection = client.player().state<Affection>();
    auto* game = firstWith(affection.all.games, &stGameInfo::general_id, request.general_id);
    if (!game || game->plays_left < 1)
        return client.refuse();
    affection.playing = request.general_id;
    ZQCMD_CSC_GENERAL_GAME_BEGINSC reply;
    reply.general_id = request.general_id;
    reply.token = ++affection.ticket;
    sayYes(client, reply);
}

// Gives one point for taking part, and up to twenty more for the score.
void endGame(Client& client, const ZQCMD_CSC_GENERAL_GAME_ENDCS& request)
{
    auto& affection = client.player().edit<Affection>();
    if (request.token != affection.ticket || std::exchange(affection.playing, -1) != request.general_id)
        return client.refuse();
    auto* rules =
        firstWith(affection.table.general_games(), &generalAdmire::generalGame::generalid, request.general_id);
    const auto perfect = uint32_t(std::max(int(rules->maxgamescore()), 1));
    ZQCMD_CSC_GENERAL_GAME_ENDSC reply;
    reply.general_id = request.general_id;
    reply.plays_left = --firstWith(affection.all.games, &stGameInfo::general_id, request.general_id)->plays_left;
    reply.score = request.masked_score ^ request.token;
    sayYes(client, reply);
    showPoints(client,
        raise(client.player(), request.general_id, int(1 + 20 * std::min(reply.score, perfect) / perfect)), true);
}

// The test command "affection Wren 120" sets the affection for the general Wren.
void orderAffection(World& world, const std::string& rest)
{
    std::string name;
    int score = 0;
    if (!(std::istringstream(rest) >> std::quoted(name) >> score))
        throw std::runtime_error("usage: affection GENERAL POINTS");
    const int id = thingOf(world, Kind::General, name);
    for (auto* client : world.playing()) {
        client->player().edit<Affection>().general(id).admire = score;
        updateTotalBonuses(client->player());
    }
}

}

int standin::attackFromAffection(Player& player)
{
    return player.state<Affection>().attack;
}

void standin::addAffection(Rules& rules)
{
    rules.keep(
        Kind::Present, [](Player& player, int id) { return player.state<Affection>().present(id).count; },
        [](Player& player, int id, int by) { player.edit<Affection>().present(id).count += by; });
    rules.onEnter([](Client& client) {
        missDate(client);
        client.player().state<Affection>().tell(client);
    });
    rules.onNewDay([](Client& client) { client.player().edit<Affection>().beginDay(); });
    rules.onPass([](Client& client, int64_t) { missDate(client); });
    rules.answer(lookAtGeneral);
    rules.answer(collectLevelAward);
    rules.answer(givePresent);
    rules.answer(buyPresent);
    rules.answer(askForChat);
    rules.answer(askForDate);
    rules.answer(beginDate);
    rules.answer(chooseInStory);
    rules.answer(beginGame);
    rules.answer(endGame);
    rules.order("affection", orderAffection);
    rules.order("undate", [](World& world, const std::string&) { callOffDate(world); });
}
