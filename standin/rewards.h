#pragma once

#include "network/protocol/RewardMessages.h"
#include "standin/goods.h"

#include <map>

namespace standin {

class Client;
class Player;

enum OpenTest { kOpenTestNotEarned = 1, kOpenTestClaimable, kOpenTestClaimed };

// The rewards for levels, logins and recharges: what the player has earned and claimed.
struct Rewards {
    explicit Rewards(Player& player);
    void tell(Client& client);

    // The claimed rewards. The earned rewards aren't stored, because they follow from the player's level and `days`.
    CProto::ZQCMD_REWARD_SYNCSC sync;
    std::array<int, 4> days {}; // the number of days with a login, counted separately for each reward menu
    int64_t festivalEnds = 0; // the first day after the festival
    int cardDays = -1; // days left of the monthly card; negative: no card; the client is told at most 127
};

// The benefits of a membership, in the order of the table "global". For kHamper and kPicnic, the table contains the ids
// of gifts. For the other two, it contains percentages of extra silver.
enum MemberPerk { kSilverOfFights, kHamper, kSilverOfLogins, kPicnic, kMemberPerks };
int memberPerk(Player& player, MemberPerk perk); // 0: the player isn't a member

const std::map<int, Kind>& rewardKinds(); // maps the type numbers in reward lists and gift bags to kinds of goods
// Returns the rewards that the reward table lists under this id. They include the bonus for the player's VIP level, and
// `moreSilver` percent more silver.
Goods awardList(Player& player, int id, int moreSilver = 0);

}
