#pragma once
#include "codec.h"

// Messages of the divination, in which the player draws a sign and gets its reward.
namespace CProto {

// The sign that the player has drawn. The server sends -1 when there is none.
enum class E_HDX_TYPE : uint8_t { firstReward, secondReward, thirdReward, friendSign };

enum class E_HDX_REWARD_TYPE : uint8_t { gold = 1, title };

struct ZQCMD_CSC_HDX_DIVINATIONCS : Body<1204, ZQCMD_CSC_HDX_DIVINATIONCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_HDX_DIVINATIONSC : Body<1204, ZQCMD_CSC_HDX_DIVINATIONSC> {
    int8_t divinationRet = 0; // an E_HDX_TYPE; -1: the player has no sign
    uint8_t goldFlag = 0; // not 0: the reward is shown as gold
    uint64_t fightFriendGuid = 0; // the friend that the sign names; 0: none

    void fields(auto& c) { c(divinationRet, goldFlag, fightFriendGuid); }
};

struct ZQCMD_CSC_HDX_SYNCSC : Body<1205, ZQCMD_CSC_HDX_SYNCSC> {
    uint8_t leadValue = 0;
    List<uint8_t> mask;
    int8_t timesPerdayUsed = 0;
    int8_t timesPerdayVip = 0; // how many of the extra divinations for VIP players were used today
    int8_t timesPerday = 0; // how many divinations are allowed a day
    int8_t divinationRet = 0; // an E_HDX_TYPE; -1: the player has no sign
    uint64_t fightFriendGuid = 0;
    int16_t friendKeepCount = 0; // above 0: the sign stays on the screen after it was used
    int32_t rwdGold = 0;
    int16_t rwdTitleID = 0; // above 0: id of the title that the player gets for being friends with titleFriendGuid
    uint64_t titleFriendGuid = 0;

    void fields(auto& c)
    {
        c(leadValue, mask);
        given(c, mask, 0, timesPerdayUsed, timesPerdayVip, timesPerday);
        given(c, mask, 1, divinationRet, fightFriendGuid, friendKeepCount, rwdGold, rwdTitleID, titleFriendGuid);
    }
};

struct ZQCMD_CSC_HDX_GET_REWARDCS : Body<1206, ZQCMD_CSC_HDX_GET_REWARDCS> {
    E_HDX_REWARD_TYPE rewardType = E_HDX_REWARD_TYPE::gold;
    uint64_t friendGuid = 0;

    void fields(auto& c) { c(rewardType, friendGuid); }
};

struct ZQCMD_CSC_HDX_GET_REWARDSC : Body<1206, ZQCMD_CSC_HDX_GET_REWARDSC> {
    uint8_t result = 0;
    uint8_t value = 0;

    void fields(auto& c) { c(result, value); }
};

struct ZQCMD_CSC_HDX_GOLD_BUYCS : Body<1207, ZQCMD_CSC_HDX_GOLD_BUYCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_HDX_GOLD_BUYSC : Body<1207, ZQCMD_CSC_HDX_GOLD_BUYSC> {
    uint8_t result = 0;

    void fields(auto& c) { c(result); }
};

struct ZQCMD_CSC_HDX_DIVINATION_USECS : Body<1208, ZQCMD_CSC_HDX_DIVINATION_USECS> {
    E_HDX_TYPE hdxType = E_HDX_TYPE::firstReward;
    uint8_t accept = 0;

    void fields(auto& c) { c(hdxType, accept); }
};

struct ZQCMD_CSC_HDX_DIVINATION_USESC : Body<1208, ZQCMD_CSC_HDX_DIVINATION_USESC> {
    int8_t result = 0; // -1: refused

    void fields(auto& c) { c(result); }
};

}
