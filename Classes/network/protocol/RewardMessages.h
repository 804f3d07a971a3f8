#pragma once
#include "codec.h"

// Messages about rewards that the player can claim.
namespace CProto {

enum class USER_REWARD_TYPE : uint16_t {
    levelUp = 0,
    login = 1,
    limitedLogin = 2,
    loginSeries = 3,
    firstCharge = 4,
    secondCharge = 5,
    monthlyCard = 7,
    none = 10,
};

// State of the rewards of one menu, with a bit for each reward.
struct RewardBits {
    List<uint8_t> earned;
    List<uint8_t> claimed;

    void fields(auto& c) { c(earned, claimed); }
};

struct ZQCMD_REWARD_SYNCSC : Body<1150, ZQCMD_REWARD_SYNCSC> {
    uint8_t spare = 0;
    List<uint8_t> menus_on; // one bit per menu: 1 if it's shown; only valid for menus whose bit in `present` is 1
    List<uint8_t> present;
    std::array<RewardBits, 4> menus; // indexed by USER_REWARD_TYPE, from levelUp to loginSeries
    uint8_t first_charge = 0; // not 0: the first charge activity is running
    uint32_t charged_gold = 0; // gold bought during the first charge activity
    // 0: the second charge activity isn't running, 2: its reward can be claimed, 3: its reward has been claimed
    uint16_t second_charge = 0;
    uint8_t purchased = 0;
    RewardBits monthly_card;
    int8_t monthly_card_days = 0;

    void fields(auto& c)
    {
        c(spare, menus_on, present);
        for (int menu = 0; menu < 4; ++menu)
            given(c, present, menu, menus[menu]);
        given(c, present, 4, first_charge, charged_gold);
        given(c, present, 5, second_charge);
        given(c, present, 6, purchased);
        given(c, present, 7, monthly_card, monthly_card_days);
    }
};

struct ZQCMD_GET_REWARDCS : Body<1151, ZQCMD_GET_REWARDCS> {
    USER_REWARD_TYPE type = USER_REWARD_TYPE::levelUp;
    uint8_t entry = 0; // the level, or the number of days, that earns the reward

    void fields(auto& c) { c(type, entry); }
};

struct ZQCMD_GET_REWARDSC : Body<1151, ZQCMD_GET_REWARDSC> {
    int8_t result = 0; // 1: claimed

    void fields(auto& c) { c(result); }
};

}
