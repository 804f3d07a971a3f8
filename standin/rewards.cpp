// Rewards for levels, logins and recharges (commands 1150, 1151).

#include "standin/rewards.h"

#include "Model/global.pb.h"
#include "Model/reward.pb.h"
#include "ModelManager/Lookup.h"
#include "standin/client.h"

#include <algorithm>
#include <ctime>

using namespace CProto;
using namespace standin;
using enum USER_REWARD_TYPE;

namespace {

constexpr uint8_t kAllMenus = 0b1111, kMenusWithoutFestival = kAllMenus & ~(1 << int(limitedLogin));
constexpr int kDaysOfFestival = 7; // the last day has no gift

List<uint8_t> firstBits(int count)
{
    List<uint8_t> bytes;
    for (; count > 0; count -= 8)
        bytes.push_back(uint8_t((1 << std::min(count, 8)) - 1));
    return bytes;
}

const reward::rewardlist& rewardTable(Player& player)
{
    return player.world.table<reward::rewardlist>();
}

int awardListOf(Player& player, USER_REWARD_TYPE type, int entry) // 0: there is no such reward
{
    if (type == levelUp) {
        auto* step = firstWhere(rewardTable(player).rewardleveluplist(), [=](auto& it) { return it.level() == entry; });
        return step ? step->awardlist_id() : 0;
    }
    auto* step = firstWhere(rewardTable(player).rewardloginlist(),
        [=](auto& it) { return it.activity_id() == int(type) && (type == secondCharge || it.days() == entry); });
    return step ? step->awardlist_id() : 0;
}

// Marks the reward as claimed. Returns false if it isn't earned yet, or was claimed before.
bool markClaimed(ZQCMD_REWARD_SYNCSC& sync, USER_REWARD_TYPE type, int entry)
{
    if (type == secondCharge && sync.second_charge == kOpenTestClaimable) {
        sync.second_charge = kOpenTestClaimed;
        return true;
    }
    auto* menu = atIndex(sync.menus, int(type));
    const int place = entry - 1;
    if (!menu || !bit(sync.menus_on, int(type)) || !bit(menu->earned, place) || bit(menu->claimed, place))
        return false;
    while (menu->claimed.size() <= place / 8)
        menu->claimed.push_back(0);
    menu->claimed[place / 8] |= uint8_t(1 << place % 8);
    return true;
}

void claimReward(Client& client, const ZQCMD_GET_REWARDCS& request)
{
    auto& player = client.player();
    const int list = awardListOf(player, request.type, request.entry);
    if (!list || !markClaimed(player.edit<Rewards>().sync, request.type, request.entry))
        return client.refuse("There's nothing to claim here.");
    client.award(awardList(player, list, request.type == loginSeries ? memberPerk(player, kSilverOfLogins) : 0));
    ZQCMD_GET_REWARDSC reply;
    reply.result = 1;
    client.reply(reply);
}

void countLoginDay(Client& client)
{
    auto& rewards = client.player().edit<Rewards>();
    for (int& days : rewards.days)
        ++days;
    const auto today = dayAt(client.world.now());
    if (rewards.days[size_t(limitedLogin)] == 1) { // the festival begins on a new player's second day
        rewards.sync.menus_on = { kAllMenus };
        rewards.festivalEnds = today + kDaysOfFestival;
    } else if (today >= rewards.festivalEnds) {
        rewards.sync.menus_on[0] &= kMenusWithoutFestival;
    }
    if (rewards.cardDays >= 0)
        --rewards.cardDays;
}

int monthAt(time_t time)
{
    tm date;
    return localtime_r(&time, &date)->tm_mon;
}

// Players with a membership get gifts at the beginning of each month, or on their return if they were away then.
void giveMembersTheirGifts(Client& client, int64_t since)
{
    if (monthAt(since) == monthAt(client.world.now()))
        return;
    for (auto perk : { kHamper, kPicnic })
        if (int gift = memberPerk(client.player(), perk))
            client.award({ { Kind::Item, 1, gift } });
}

// The test command "push rewards menus=9 card=3 recharged=0" sets which reward menus are shown (as bits), how many days
// are left of the monthly card, and whether the player has ever bought gold.
void pushRewards(Client& client, const Rules::Values& values)
{
    auto& rewards = client.player().edit<Rewards>();
    auto& sync = rewards.sync;
    if (values.contains("menus"))
        sync.menus_on = { uint8_t(std::stoi(values.at("menus"))) };
    if (values.contains("card"))
        rewards.cardDays = std::stoi(values.at("card"));
    if (values.contains("recharged"))
        sync.purchased = uint8_t(std::stoi(values.at("recharged")));
}

}

// An advanced account has something to claim in every menu. A new player has the gifts of the first evening.
Rewards::Rewards(Player& player)
{
    sync.present = { 0xff };
    if (!player.isAdvanced) {
        sync.menus_on = { kMenusWithoutFestival };
        days = { 0, 1, 0, 1 };
        sync.second_charge = kOpenTestNotEarned;
        return;
    }
    sync.menus_on = { kAllMenus };
    days = { 0, 4, 2, 7 };
    festivalEnds = dayAt(player.world.now()) + kDaysOfFestival - 1; // the festival began yesterday
    for (size_t menu = 0; menu < days.size(); ++menu)
        sync.menus[menu].claimed = firstBits(menu == size_t(levelUp) ? player.values.level - 3 : days[menu] - 1);
    sync.second_charge = kOpenTestClaimable;
    sync.purchased = 1;
    cardDays = 12;
}

void Rewards::tell(Client& client)
{
    for (size_t menu = 0; menu < days.size(); ++menu)
        sync.menus[menu].earned = firstBits(menu == size_t(levelUp) ? client.player().values.level : days[menu]);
    sync.monthly_card_days = int8_t(std::min(cardDays, INT8_MAX));
    client.push(sync);
}

int standin::memberPerk(Player& player, MemberPerk perk)
{
    constexpr int kMembership = 12;
    auto& me = player.values;
    if (!me.member && !me.supermember)
        return 0;
    auto& perks = player.world.table<global::globallist>().globals(kMembership);
    return perks.intvalue(perk + (me.supermember ? kMemberPerks : 0));
}

const std::map<int, Kind>& standin::rewardKinds()
{
    static const std::map<int, Kind> kinds { { 1, Kind::General }, { 2, Kind::Soul }, { 3, Kind::Item },
        { 4, Kind::Equipment }, { 5, Kind::Skill }, { 6, Kind::Item }, { 7, Kind::Present }, { 8, Kind::Silver },
        { 9, Kind::Gold }, { 17, Kind::Pet }, { 18, Kind::PetSoul } };
    return kinds;
}

Goods standin::awardList(Player& player, int id, int moreSilver)
{
    Goods goods;
    if (auto* list = firstWith(rewardTable(player).rewarditemlist(), &reward::reward_item_list::awardlist_id, id))
        for (auto& award : list->award()) {
            const auto kind = rewardKinds().at(award.type());
            const bool isMultiplied = award.vipmul() > 1 && player.values.viplevel >= award.viplevel();
            const int percent = 100 * (isMultiplied ? award.vipmul() : 1) + (kind == Kind::Silver ? moreSilver : 0);
            goods.push_back({ kind, award.num() * percent / 100, award.id() });
        }
    return goods;
}

void standin::addRewards(Rules& rules)
{
    rules.onEnter([](Client& client) { client.player().state<Rewards>().tell(client); });
    rules.onLevelUp([](Player& player) { player.edit<Rewards>(); });
    rules.onNewDay(countLoginDay);
    rules.onPass(giveMembersTheirGifts);
    rules.answer(claimReward);
    rules.push<ZQCMD_REWARD_SYNCSC>("rewards", pushRewards);
}
