#pragma once

#include "network/protocol/RewardMessages.h"
#include "standin/goods.h"

#include <map>

namespace standin {

class Client;
class Player;

enum OpenTest { kOpenTestNotEarned = 1, kOpenTestClaimable, kOpenTestClaimed };

// What a player has earned and claimed for levels, days and recharges.
struct Rewards {
    explicit Rewards(Player& player);
    void tell(Client& client);

    CProto::ZQCMD_REWARD_SYNCSC sync; // what is earned follows from the level and the days
    std::array<int, 4> days {}; // days with a login, as each menu counts them
    int64_t festivalEnds = 0; // the first day without it
    int cardDays = -1; // days left of the monthly card, even beyond what the message can hold; negative: no card
};

// What a membership brings, as the global table lists it: silver in percent, and two gifts.
enum MemberPerk { kSilverOfFights, kHamper, kSilverOfLogins, kPicnic, kMemberPerks };
int memberPerk(Player& player, MemberPerk perk); // 0: the player isn't a member

const std::map<int, Kind>& rewardKinds(); // as reward lists and gift bags number them
// A list of the reward table, with what the player's VIP level adds, and `moreSilver` percent more silver.
Goods awardList(Player& player, int id, int moreSilver = 0);

}
