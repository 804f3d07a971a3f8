// The appraiser's event. A search costs lenses or gold, and brings a random find. Each find also scores points, which
// the player can exchange for goods.

#include "Model/global.pb.h"
#include "ModelManager/EventIds.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/ActivityMessages.h"
#include "network/protocol/AppraisalMessages.h"
#include "standin/activities.h"
#include "standin/client.h"
#include "standin/odds.h"
#include "standin/requests.h"
#include "standin/simulated_players.h"

using namespace CProto;
using namespace standin;

namespace {

// Points for a single find: ten searches at once score 100.
constexpr int kScoreOfAFind = 10;

// The messages have two sets of numbers for the kinds of rewards. The log and the exchange use `inLog`. The results of
// several searches at once use `inBatch`.
struct AppraisedKind {
    Kind kind;
    uint16_t inLog, inBatch;
};
constexpr AppraisedKind kAppraisedKinds[] = { { Kind::Item, 2, 3 }, { Kind::Equipment, 2, 4 }, { Kind::Soul, 3, 2 },
    { Kind::Skill, 8, 5 }, { Kind::Present, 10, 7 } };

const AppraisedKind& numbersOf(Kind kind)
{
    // Dereferences the match without a check, so each kind that occurs in kFinds or kScoreGoods
    // needs a row in kAppraisedKinds.
    return *firstWith(kAppraisedKinds, &AppraisedKind::kind, kind);
}

// A row's position is also its exchangeId, and spendScore uses that number as an index both here
// and in the player's offers. The offers must therefore keep the order of these rows.
constexpr struct {
    Amount goods;
    uint32_t price;
    uint8_t aDay, inAll; // how many the player can buy in a day, and altogether; 0: no limit
} kScoreGoods[] = {
    { { Kind::Item, 1, 4431002 }, 10, 3, 0 },
    { { Kind::Item, 5, 4442001 }, 20, 0, 0 },
    { { Kind::Item, 1, 4445005 }, 60, 2, 0 },
    { { Kind::Soul, 5, 103 }, 150, 0, 6 },
    { { Kind::Item, 1, 4430013 }, 300, 0, 2 },
    { { Kind::Skill, 1, 254 }, 800, 0, 1 },
};

struct Appraisals {
    explicit Appraisals(Player&)
    {
        // Fills the log with eight finds before the player's first search. They belong to the
        // simulated players 0, 3, 6 and so on up to 21, so there must be at least 22 of those. The
        // finds cycle through the rare ones.
        for (int i = 0; i < 8; ++i)
            record(
                simulatedPlayers()[size_t(i) * 3].guid, simulatedPlayers()[size_t(i) * 3].name, kFinds[i % kRareFinds]);
        // The size is read before the new entry is added, so the ids run from 0 to 5.
        for (auto& [goods, price, aDay, inAll] : kScoreGoods)
            offers.entries.push_back({ { .exchangeId = uint8_t(offers.entries.size()),
                .rewardKind = numbersOf(goods.kind).inLog,
                .rewardId = goods.id,
                .rewardCount = uint32_t(goods.count),
                .text = {},
                .prestigeCost = price,
                .limitTimes2 = aDay,
                .limitTimes = inAll } });
    }
    void record(uint64_t guid, const std::string& name, const Amount& find)
    {
        constexpr size_t kLines = 50;
        // Drops the oldest line, at the front, before adding the new one at the back. The log so
        // never exceeds 50 lines.
        if (log.size() == kLines)
            log.erase(log.begin());
        log.push_back({ guid, name.c_str(), uint64_t(find.id), numbersOf(find.kind).inLog, uint32_t(find.count) });
    }
    ZQCMD_JTJB_NEW_INFO_QUERYSC describe() const
    {
        ZQCMD_JTJB_NEW_INFO_QUERYSC state;
        state.score = score;
        state.score_left = score - spent;
        // Falls by 1 for every 10 points and stops at 1: a score of 10 gives 89, 500 gives 40, and
        // 890 or more gives 1. A player without any score gets 0.
        state.rank_rate = score > 0 ? std::max(1, 90 - int(score) / 10) : 0;
        for (auto& line : log)
            state.log.push_back(line);
        return state;
    }

    // The score only grows; purchases raise `spent` instead. What is left is the difference, which
    // can't wrap below zero because spendScore compares it with the price first.
    uint32_t score = 0, spent = 0;
    std::vector<JtjbLog> log;
    ZQCMD_JTJB_EXCHANGE_LISTSC offers;
    // The seed is fixed, so each new Appraisals goes through the same sequence of draws.
    std::mt19937 dice { 1 };
};

void appraise(Client& client, const ZQCMD_JTJB_NEW_TURNOVERCS& request)
{
    auto& player = client.player();
    if (!isRunning(player, kAppraisalEvent))
        return client.refuse("The appraiser has left.");
    // Any type other than `ten` counts as a single search.
    const int times = request.type == JtjbTurnOverTypeConst::ten ? 10 : 1;
    // The row holds the lens's item id, the number of lenses for a search, and the gold for a
    // search, in this order.
    auto& cost = player.world.table<global::globallist>().globals(20).intvalue();
    // Gold is tried only if the lenses for all the searches can't be paid. The two aren't mixed: a
    // player with 9 lenses who needs 10 is asked for the gold of all ten searches.
    if (!player.pay({ { Kind::Item, times * int(cost[1]), int(cost[0]) } })
        && !player.pay({ { Kind::Gold, times * int(cost[2]) } }))
        return client.refuse("More gold is needed.");

    auto& appraisals = player.state<Appraisals>();
    ZQCMD_CSC_ITEM_LISTSC batch;
    for (int i = 0; i < times; ++i) {
        // The draw is used as an index into kFinds, so the odds must be in the same order as the
        // finds.
        const auto which = draw(kOddsOfFinds, appraisals.dice);
        auto& find = kFinds[which];
        player.give({ find });
        batch.items.push_back({ numbersOf(find.kind).inBatch, uint32_t(find.id), uint32_t(find.count) });
        // Rare finds come first in kFinds, so an index below kRareFinds is enough to tell that a
        // find belongs in the log.
        if (which < kRareFinds)
            appraisals.record(player.guid, std::string(player.values.name), find);
        appraisals.score += kScoreOfAFind;
    }
    ZQCMD_JTJB_NEW_TURNOVERSC reply;
    client.reply(reply);
    // Described after the loop, so that the score and the log already include every find of this
    // request.
    auto state = appraisals.describe();
    client.push(state);
    client.push(batch);
}

void spendScore(Client& client, const ZQCMD_JTJB_EXCHANGECS& request)
{
    auto& player = client.player();
    auto& appraisals = player.state<Appraisals>();
    auto* offer = atIndex(appraisals.offers.entries, int(request.exchange));
    // A limit of 0 skips its comparison, which makes it unlimited. The overall limit is checked
    // against usedTimes, the daily one against usedTimes2.
    if (!isRunning(player, kAppraisalEvent) || !offer || (offer->limitTimes && offer->usedTimes >= offer->limitTimes)
        || (offer->limitTimes2 && offer->usedTimes2 >= offer->limitTimes2))
        return client.refuse("There's no more of that.");
    if (appraisals.score - appraisals.spent < offer->prestigeCost)
        return client.refuse("Your score is too low.");
    appraisals.spent += offer->prestigeCost;
    ++offer->usedTimes;
    ++offer->usedTimes2;
    ZQCMD_JTJB_EXCHANGESC reply;
    reply.score_left = appraisals.score - appraisals.spent;
    // Copied after both counters have gone up, so the client receives the new counts.
    reply.changed.push_back(*offer);
    client.reply(reply);
    // The index is valid here, because the offers were built from kScoreGoods row by row and
    // atIndex has already accepted the same number.
    client.award({ kScoreGoods[request.exchange].goods });
}

// Lights the badge of the appraiser's event. The client lights the badge whenever a message contains this event's
// daily counts, even if they're 0. So only this function sends them.
void remindOfAppraiser(Client& client)
{
    constexpr uint16_t kInTheSync = 8;
    ZQCMD_SC_ACTIVITYS_SYNSC sync;
    sync.activities.push_back({ .type = kInTheSync });
    if (isRunning(client.player(), kAppraisalEvent))
        client.push(sync);
}

}

void standin::addAppraisal(Rules& rules)
{
    rules.onLogin(remindOfAppraiser);
    rules.onNewDay([](Client& client) {
        // Only the daily count starts again. usedTimes stays, because it counts towards the
        // overall limit.
        for (auto& offer : client.player().state<Appraisals>().offers.entries)
            offer.usedTimes2 = 0;
        remindOfAppraiser(client);
    });
    rules.answer(ZQCMD_JTJB_NEW_INFO_QUERY, [](Client& client) {
        auto state = client.player().state<Appraisals>().describe();
        client.reply(state);
    });
    rules.answer(
        ZQCMD_JTJB_EXCHANGE_LIST, [](Client& client) { client.reply(client.player().state<Appraisals>().offers); });
    rules.answer(appraise);
    rules.answer(spendScore);
}
