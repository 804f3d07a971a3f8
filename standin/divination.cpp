// The fortune sticks. Test commands:
//     sign "Fortune Sleeps" Wren    the next sign that the player draws, and the friend whom it names
//     sign "Great Fortune" gold     the next sign brings gold

#include "Model/activity.pb.h"
#include "ModelManager/EventIds.h"
#include "network/protocol/DivinationMessages.h"
#include "standin/activities.h"
#include "standin/client.h"
#include "standin/friends.h"
#include "standin/names.h"
#include "standin/odds.h"
#include "standin/player_profiles.h"
#include "standin/requests.h"
#include "standin/simulated_players.h"
#include "standin/titles.h"

#include <iomanip>
#include <random>
#include <sstream>

using namespace CProto;
using namespace standin;

namespace {

constexpr int kSticksADay = 3, kExtraStickPrice = 20;
// Must not exceed the price of a stick. Once a sign has brought gold, all further signs bring gold until the player
// collects it, so buying more sticks could otherwise make a profit.
constexpr int kGoldOfASign = 20;

struct Sticks {
    explicit Sticks(Player&)
    {
        sync.mask = { 3 };
        sync.divinationRet = -1;
        beginDay();
    }
    void beginDay()
    {
        sync.timesPerdayUsed = sync.timesPerdayVip = 0;
        sync.timesPerday = kSticksADay;
    }
    void tell(Client& client) { client.push(sync); }

    ZQCMD_CSC_HDX_SYNCSC sync;
    ZQCMD_CSC_HDX_DIVINATIONSC drawn; // the last sign drawn; needed until the player accepts or declines it
    std::optional<ZQCMD_CSC_HDX_DIVINATIONSC> ordered;
    std::mt19937 dice { 2 };
};

// If the player has friends, the sign names one of them, who can lend luck.
ZQCMD_CSC_HDX_DIVINATIONSC rollSign(Player& player, std::mt19937& dice)
{
    ZQCMD_CSC_HDX_DIVINATIONSC sign;
    sign.divinationRet = int8_t(dice() % kSigns);
    sign.goldFlag = dice() % 5 == 0;
    const auto people = simulatedPlayers();
    for (size_t first = dice() % people.size(), next = 0; next < people.size() && !sign.fightFriendGuid; ++next)
        if (auto guid = people[(first + next) % people.size()].guid; isFriend(player, guid))
            sign.fightFriendGuid = guid;
    return sign;
}

// Shows the same sign again until the player has accepted or declined it.
void shakeSticks(Client& client)
{
    auto& player = client.player();
    auto& sticks = player.state<Sticks>();
    if (!isRunning(player, kDivinationEvent))
        return client.refuse("The seer has packed up.");
    if (sticks.sync.divinationRet < 0) {
        if (sticks.sync.timesPerdayUsed >= sticks.sync.timesPerday)
            return client.refuse("The sticks have said enough for today.");
        sticks.drawn = std::exchange(sticks.ordered, std::nullopt).value_or(rollSign(player, sticks.dice));
        // While gold from earlier signs is uncollected, the client shows gold as the reward of each sign. The player
        // must then get gold for this sign, too.
        sticks.drawn.goldFlag |= sticks.sync.rwdGold > 0;
        ++sticks.sync.timesPerdayUsed;
        sticks.sync.divinationRet = sticks.drawn.divinationRet;
        sticks.sync.fightFriendGuid = sticks.drawn.fightFriendGuid;
        player.edit<Sticks>();
    }
    client.reply(sticks.drawn);
}

void answerSign(Client& client, const ZQCMD_CSC_HDX_DIVINATION_USECS& request)
{
    constexpr Amount kOfSigns[] = { { Kind::Item, 1, 4430012 }, { Kind::Item, 1, 4430011 }, { Kind::Silver, 5000 } };
    auto& sticks = client.player().edit<Sticks>();
    if (sticks.sync.divinationRet != int(request.hdxType))
        return client.refuse("That isn't your sign.");
    ZQCMD_CSC_HDX_DIVINATION_USESC reply;
    client.reply(reply);
    if (request.hdxType == E_HDX_TYPE::friendSign) {
        const int title = titleEarnedBy(client.world, EarnedBy::kLuckBorrowed);
        const bool borrows = request.accept && sticks.sync.fightFriendGuid;
        // The client only shows a waiting title while the one who lent luck is still the player's friend.
        const bool titleWaits = sticks.sync.rwdTitleID > 0 && isFriend(client.player(), sticks.sync.titleFriendGuid);
        if (borrows && (hasTitle(client.player(), title) || titleWaits)) {
            client.award({ kOfSigns[int(E_HDX_TYPE::thirdReward)] });
        } else if (borrows) {
            sticks.sync.rwdTitleID = title;
            sticks.sync.titleFriendGuid = sticks.sync.fightFriendGuid;
        }
    } else if (sticks.drawn.goldFlag) {
        sticks.sync.rwdGold += kGoldOfASign;
    } else {
        client.award({ kOfSigns[int(request.hdxType)] });
    }
    sticks.sync.divinationRet = -1;
    sticks.sync.fightFriendGuid = 0;
}

void collectFromSticks(Client& client, const ZQCMD_CSC_HDX_GET_REWARDCS& request)
{
    auto& waiting = client.player().edit<Sticks>().sync;
    const bool isGold = request.rewardType == E_HDX_REWARD_TYPE::gold;
    if (isGold ? waiting.rwdGold <= 0 : waiting.rwdTitleID <= 0 || waiting.titleFriendGuid != request.friendGuid)
        return client.refuse("Nothing waits for you.");
    ZQCMD_CSC_HDX_GET_REWARDSC reply;
    client.reply(reply);
    if (isGold)
        client.award({ { Kind::Gold, std::exchange(waiting.rwdGold, 0) } });
    else
        grantTitle(client, std::exchange(waiting.rwdTitleID, 0));
}

void buyStick(Client& client)
{
    constexpr int kExtraDivinations = 18;
    auto& player = client.player();
    auto& today = player.state<Sticks>().sync;
    if (!isRunning(player, kDivinationEvent) || today.timesPerdayVip >= player.privilege(kExtraDivinations))
        return client.refuse("No more can be bought today.");
    if (!player.pay({ { Kind::Gold, kExtraStickPrice } }))
        return client.refuse("More gold is needed.");
    player.edit<Sticks>();
    ++today.timesPerdayVip;
    ++today.timesPerday;
    ZQCMD_CSC_HDX_GOLD_BUYSC reply;
    client.reply(reply);
}

void orderSign(World& world, const std::string& rest)
{
    Names signs;
    for (auto& row : world.table<activity::activitylist>().hdxinfos())
        signs.emplace_back(row.name(), row.hdx_id());
    std::istringstream words(rest);
    std::string name, with;
    words >> std::quoted(name) >> with;
    ZQCMD_CSC_HDX_DIVINATIONSC sign;
    sign.divinationRet = int8_t(idOf(name, signs));
    sign.goldFlag = with == "gold";
    if (!with.empty() && !sign.goldFlag)
        sign.fightFriendGuid = takePerson(with).guid;
    for (auto* client : world.playing())
        client->player().state<Sticks>().ordered = sign;
}

}

void standin::addDivination(Rules& rules)
{
    rules.onEnter([](Client& client) { client.player().state<Sticks>().tell(client); });
    rules.onNewDay([](Client& client) { client.player().edit<Sticks>().beginDay(); });
    rules.answer(ZQCMD_CSC_HDX_DIVINATION, shakeSticks);
    rules.answer(answerSign);
    rules.answer(collectFromSticks);
    rules.answer(ZQCMD_CSC_HDX_GOLD_BUY, buyStick);
    rules.order("sign", orderSign);
}
