// Inviting friends who have stopped playing. The test command "returns" brings back those who were invited.

#include "ModelManager/Lookup.h"
#include "network/protocol/RecallMessages.h"
#include "standin/activities.h"
#include "standin/client.h"
#include "standin/requests.h"

using namespace CProto;
using namespace standin;

namespace {

// An advanced account has a week to invite friends who no longer play. The player can already choose one bonus, because
// a friend has returned.
struct Recall {
    explicit Recall(Player& player)
    {
        // Both flags follow isAdvanced. For other accounts the period stays closed, so
        // inviteLapsed refuses whatever friend they name.
        period.open = lapsed.result = player.isAdvanced;
        period.start_time = uint32_t(player.world.now() - 2 * kDay);
        // Two of the seven days have already passed, so five are left when the state is created.
        period.end_time = uint32_t(period.start_time + 7 * kDay);
        lapsed.friends = { { "open-601", "Quill", -2, 1, 1, 1, 3 }, { "open-602", "Sorrel", -1, 0, 1, 2, 3 },
            { "open-603", "Basil", -2, 0, 0, 0, 3 }, { "open-604", "Clover", -1, 0, 0, 0, 3 } };
        constexpr uint16_t kItem = 3, kSilver = 8, kGold = 9;
        lapsed.choice = { 1,
            { { kSilver, 1, 1, 20'000 }, { kGold, 0, 2, 100 }, { kItem, 0, 3, 4430012 }, { kItem, 0, 4, 4445005 },
                { kItem, 0, 5, 4431003 } } };
    }

    void tell(Client& client) { client.push(period); }

    ZQCMD_CSC_INVITE_LEFT_FRIEND_ENTRANCESC period;
    ZQCMD_CSC_GET_LEFT_FRIEND_LISTSC lapsed;
};

void inviteLapsed(Client& client, const ZQCMD_CSC_INVITE_LEFT_FRIENDCS& request)
{
    auto& recall = client.player().state<Recall>();
    auto* who = firstWith(recall.lapsed.friends, &stLeftFriendData::openid, std::string(request.openid));
    // `who` is null when the request names an unknown openid. A friend who has been invited or has
    // returned can't be invited again.
    if (!recall.period.open || !who || who->closed || who->invited)
        return client.refuse("That friend can't be invited now.");
    ZQCMD_CSC_INVITE_LEFT_FRIENDSC reply;
    reply.result = reply.invited = who->invited = 1;
    reply.progress = ++who->progress;
    reply.openid = who->openid;
    client.reply(reply);
}

void claimRecallBonuses(Client& client, const ZQCMD_CSC_GET_LEFT_FRIEND_BONUSCS& request)
{
    auto& kept = client.player().state<Recall>().lapsed.choice;
    // The loop works on a copy, so a refusal halfway leaves the stored choice as it was. With one
    // bonus selectable, a request for numbers 2 and 3 fails at 3, and 2 isn't used up either.
    auto choice = kept;
    Goods reward;
    for (uint32_t number : request.numbers) {
        auto* bonus = firstWith(choice.bonuses, &stFriendBonusData::number, number);
        // A number repeated in one request is refused too, because its first occurrence has
        // already set `gained` in the copy.
        if (!bonus || bonus->gained || choice.selectable == 0)
            return client.refuse("That bonus can't be chosen.");
        bonus->gained = 1;
        --choice.selectable;
        // For money, `award` is the amount: type 8 with 20'000 gives 20'000 and id 0. For other
        // types it's an id, and one piece is given.
        const bool isMoney = bonus->type == 8 || bonus->type == 9;
        reward.push_back(amountOfIcon(bonus->type, isMoney ? 0 : bonus->award, isMoney ? bonus->award : 1));
    }
    ZQCMD_CSC_GET_LEFT_FRIEND_BONUSSC reply;
    reply.result = 1;
    reply.choice = kept = choice;
    client.reply(reply);
    client.award(reward);
}

void orderReturns(World& world, const std::string&)
{
    for (auto* client : world.playing()) {
        auto& lapsed = client->player().state<Recall>().lapsed;
        const int before = lapsed.choice.selectable;
        // Setting `closed` while testing it makes each invited friend count once, so repeating the
        // command adds no further choices.
        for (auto& who : lapsed.friends)
            if (who.invited && !std::exchange(who.closed, 1))
                ++lapsed.choice.selectable;
        if (lapsed.choice.selectable > before)
            client->push(lapsed);
    }
}

}

void standin::addFriendRecall(Rules& rules)
{
    rules.onEnter([](Client& client) { client.player().state<Recall>().tell(client); });
    // Whether the period is over is checked when a new day starts, not at each request. Once
    // closed, it stays closed.
    rules.onNewDay([](Client& client) {
        auto& period = client.player().edit<Recall>().period;
        period.open = period.open && client.world.now() < period.end_time;
    });
    rules.answer(
        ZQCMD_CSC_GET_LEFT_FRIEND_LIST, [](Client& client) { client.reply(client.player().state<Recall>().lapsed); });
    rules.answer(inviteLapsed);
    rules.answer(claimRecallBonuses);
    rules.order("returns", orderReturns);
}
