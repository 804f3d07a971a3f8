// Drawing cards: one at a time (command 617) or ten (618, 620, 1229).

#include "standin/card_draws.h"

#include "Model/general.pb.h"
#include "Model/global.pb.h"
#include "network/protocol/CardDrawMessages.h"
#include "network/protocol/GodGeneralMessages.h"
#include "standin/bag.h"
#include "standin/client.h"
#include "standin/missions.h"

#include <algorithm>
#include <iomanip>
#include <sstream>

using namespace CProto;
using namespace standin;

namespace {

// Sells card draws and hands out what they bring. A request goes through payForDraws first, which
// uses up a free draw, tickets or gold; only then does drawGeneral pick a general, give it to the
// player and move the count towards a certain legendary. The reply comes last, because it reports
// the count after the draw. Single and tenfold requests share this path and the player's Draws,
// which holds the dice, the generals ordered by tests and the moments of the next free draws.
constexpr int kDrawTicket = 4445005;

// Indexed by Lottery. Rare and epic draws share row 4: index 0 is the price of a rare draw, 1 of
// an epic draw and 2 of ten epic draws. Ten rare draws aren't on offer; their index would be 0 +
// 1, the price of one epic draw. The empty row has a null freeAt, so payForDraws must return
// before it uses that row, as it does for tickets.
constexpr struct {
    // `prices` is the index of a row in the global table. In this row, the price for one draw is at the index `price`,
    // and the price for ten draws comes next.
    int prices = 0, price = 0;
    int64_t Draws::*freeAt = nullptr;
    int freeEveryDays = 0;
} kLotteries[] = {
    {},
    { 4, 0, &Draws::rareFreeAt, 1 },
    { 4, 1, &Draws::epicFreeAt, 3 },
    { 14, 1, &Draws::godFreeAt, 1 },
};

// A moment that has passed gives 0. Without this lower bound, the conversion to unsigned would
// turn -5 into a huge countdown.
void countDownToFreeDraws(Player& player)
{
    auto& draws = player.state<Draws>();
    auto secondsTo = [now = player.world.now()](
                         int64_t moment) { return uint64_t(std::max<int64_t>(moment - now, 0)); };
    player.values.raretime = secondsTo(draws.rareFreeAt);
    player.values.epictime = secondsTo(draws.epicFreeAt);
}

bool isOver(Player& player, Lottery kind)
{
    return kind == kGodLottery && player.state<Draws>().godEndsAt <= player.world.now();
}

bool payForDraws(Client& client, Lottery kind, int count)
{
    auto& player = client.player();
    if (isOver(player, kind))
        return false;
    if (kind == kTicketLottery)
        return player.pay({ { Kind::Item, count, kDrawTicket } });
    auto& lottery = kLotteries[kind];
    // `freeAt` refers to the field in Draws, so assigning to it starts the next wait. As godFreeAt
    // begins at 0, a player's first single divine draw is free.
    if (auto& freeAt = player.state<Draws>().*lottery.freeAt; count == 1 && freeAt <= client.world.now()) {
        constexpr int kRareTimeBit = 18, kEpicTimeBit = 19;
        // Counts from now, not from when the draw became free, so unused free draws don't pile up.
        // An epic draw waits 3 * 24 * 3600 = 259200 seconds.
        freeAt = client.world.now() + lottery.freeEveryDays * 24 * 3600;
        countDownToFreeDraws(player);
        player.tellValues(
            // Sends both countdowns even if the server's numbers haven't changed, because the client has counted down
            // since it last received them.
            client, [](int bit) { return bit == kRareTimeBit || bit == kEpicTimeBit; });
        return true;
    }
    auto& prices = client.world.table<global::globallist>().globals(lottery.prices);
    return player.pay({ { Kind::Gold, int(prices.intvalue(lottery.price + (count > 1))) } });
}

// In the divine generals event, the only legendary generals that can be drawn are those that the event's screen lists.
bool mayBeDrawn(World& world, Lottery kind, const general::generalinfo& row)
{
    if (kind != kGodLottery || row.class_() != kLegendaryClass)
        return true;
    auto& guests = world.table<global::globallist>().globals(kLotteries[kind].prices).strvalue(2);
    // The added separators make only whole ids match: 12 isn't found in "|112|5|".
    return ('|' + guests + '|').find('|' + std::to_string(row.id()) + '|') != std::string::npos;
}

const general::generalinfo& pickGeneral(Player& player, Lottery kind, bool isSure)
{
    auto& draws = player.state<Draws>();
    const int quality = isSure ? kLegendaryClass : 1 + int(draw(kOddsOfClasses[kind], draws.dice));
    const int ordered = draws.next.empty() ? 0 : draws.next.front();
    if (ordered)
        draws.next.pop_front();
    std::vector<const general::generalinfo*> pool;
    // An ordered general is matched by id alone, whatever its class and whether or not the event
    // lists it.
    for (auto& row : player.world.table<general::generallist>().generals())
        if (ordered ? int(row.id()) == ordered : int(row.class_()) == quality && mayBeDrawn(player.world, kind, row))
            pool.push_back(&row);
    if (pool.empty())
        throw std::runtime_error("No general fits this draw");
    auto isNew = [&player](auto* row) { return !player.owned(Kind::General, int(row->id())); };
    // The partition moves generals the player lacks to the front. If the player owns 2 of 5, a
    // sure draw picks among the other 3; if all 5 are owned, nothing is erased, so the pool never
    // becomes empty.
    if (auto known = std::ranges::stable_partition(pool, isNew); isSure && known.begin() != pool.begin())
        pool.erase(known.begin(), known.end()); // guaranteed draws bring generals whom the player lacks, if possible
    return *pool[draws.dice() % pool.size()];
}

// If the player already has the general, the draw brings the general's souls instead.
st10DrawResult drawGeneral(Player& player, Lottery kind)
{
    auto& draws = player.state<Draws>();
    const bool counts = kind == kEpicLottery || kind == kGodLottery;
    const int before = kind == kGodLottery ? draws.godBeforeLegend : player.values.drawtimes;
    auto& row = pickGeneral(player, kind, counts && before == 0);
    // The count is how many more draws may miss. From 9, nine misses lead to 0, and the tenth draw
    // is sure. A draw at 0 resets the count even if a test ordered a lesser general, so it never
    // drops below 0.
    const int after = row.class_() == kLegendaryClass || before == 0 ? Draws::kBeforeLegend : before - 1;
    if (kind == kEpicLottery)
        player.values.drawtimes = uint8_t(after);
    if (kind == kGodLottery) {
        draws.godBeforeLegend = after;
        ++draws.godDraws;
    }

    const auto drawn = player.giveOne({ Kind::General, 1, int(row.id()) });
    return { int16_t(drawn.id), uint8_t(drawn.kind == Kind::Soul ? drawn.count : 0) };
}

void refuseDraw(Client& client, Lottery kind)
{
    // payForDraws returns false both for an ended event and for a lack of means, so the reason is
    // worked out again here.
    if (isOver(client.player(), kind))
        return client.refuse("The guests have left.");
    client.refuse(kind == kTicketLottery ? "You need more Lantern Tickets." : "You need more gold.");
}

void answerDraw(Client& client, auto& reply)
{
    // Called once per request, so ten cards advance the errand no further than one card does.
    countErrand(client.player(), kDrawErrand);
    reply.draw_counter = client.player().values.drawtimes;
    client.reply(reply);
}

void drawOneCard(Client& client, const ZQCMD_CSC_CARDLOTTERY_DRAWCS& request)
{
    const auto kind = Lottery(std::min<int>(request.kind, kGodLottery));
    if (!payForDraws(client, kind, 1))
        return refuseDraw(client, kind);
    const auto [general, souls] = drawGeneral(client.player(), kind);
    ZQCMD_CSC_CARDLOTTERY_DRAWSC reply;
    reply.general_id = uint16_t(general);
    reply.souls = souls;
    answerDraw(client, reply);
}

template <Lottery kind>
void drawTenCards(Client& client)
{
    if (!payForDraws(client, kind, 10))
        return refuseDraw(client, kind);
    ZQCMD_CSC_CARDLOTTERY_10_DRAWSC reply;
    // Each card sees the effects of those before it: a general drawn twice brings souls the second
    // time, and with the count at 4, the fifth card is sure if the first four miss.
    for (int i = 0; i < 10; ++i)
        reply.results.push_back(drawGeneral(client.player(), kind));
    answerDraw(client, reply);
}

void orderDraws(World& world, const std::string& generals)
{
    for (auto* client : world.playing()) {
        // Reading uses up the stream, so each player needs a new one. Quotes allow names with
        // spaces.
        std::istringstream words(generals);
        for (std::string name; words >> std::quoted(name);)
            client->player().state<Draws>().next.push_back(thingOf(world, Kind::General, name));
    }
}

void orderLuck(World& world, const std::string& seed)
{
    for (auto* client : world.playing())
        client->player().state<Draws>().dice.seed(std::stoul(seed));
}

}

Draws::Draws(Player& player)
    : rareFreeAt(player.world.now() + int64_t(player.values.raretime))
    , epicFreeAt(player.world.now() + int64_t(player.values.epictime))
    , godEndsAt(player.world.now() + kGodEventLasts)
{
}

void standin::addCardDraws(Rules& rules)
{
    rules.onEnter([](Client& client) { countDownToFreeDraws(client.player()); });
    rules.onPass([](Client& client, int64_t) { countDownToFreeDraws(client.player()); });
    rules.answer(drawOneCard);
    // The three tenfold requests share one handler without a request parameter, so their command
    // ids are given explicitly.
    rules.answer(ZQCMD_CSC_CARDLOTTERY_10_DRAWCS::GetCommandID(), drawTenCards<kEpicLottery>);
    rules.answer(ZQCMD_CSC_CARDLOTTERY_10_DRAW_RCS::GetCommandID(), drawTenCards<kTicketLottery>);
    rules.answer(ZQCMD_SC_GOD_CARD_10_DRAWCS::GetCommandID(), drawTenCards<kGodLottery>);
    rules.order("draws", orderDraws);
    rules.order("luck", orderLuck);
}
