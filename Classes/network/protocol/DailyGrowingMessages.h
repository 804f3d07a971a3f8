/*
 * Defines three exchanges: joining the fund (1220), accepting the bonus with a given key (1221)
 * and listing the bonuses (1222). The last two replies share one record type for their bonuses.
 */
#pragma once
#include "codec.h"

// Messages of the daily growing fund, an activity that pays bonuses.
namespace CProto {

struct DailyGrowingBonusInfo {
    uint8_t key = 0;
    uint16_t value = 0;

    void fields(auto& c) { c(key, value); }
};

struct ZQCMD_DLGRW_JOINCS : Body<1220, ZQCMD_DLGRW_JOINCS> {
    void fields(auto&) { }
};

struct ZQCMD_DLGRW_JOINSC : Body<1220, ZQCMD_DLGRW_JOINSC> {
    uint16_t result = 0;

    void fields(auto& c) { c(result); }
};

struct ZQCMD_DLGRW_ACCEPT_BONUSCS : Body<1221, ZQCMD_DLGRW_ACCEPT_BONUSCS> {
    uint8_t key = 0;

    void fields(auto& c) { c(key); }
};

struct ZQCMD_DLGRW_ACCEPT_BONUSSC : Body<1221, ZQCMD_DLGRW_ACCEPT_BONUSSC> {
    // Starts at -1 so that a fresh reply doesn't look like a success, which is 0.
    int16_t result = -1;
    List<DailyGrowingBonusInfo> bonuses;

    void fields(auto& c)
    {
        c(result);
        // The result must be handled first, since it decides what follows: after 0 comes the list,
        // after 5 nothing, and bonuses isn't touched.
        if (result == 0)
            c(bonuses);
    }
};

struct ZQCMD_DLGRW_BONUS_LISTCS : Body<1222, ZQCMD_DLGRW_BONUS_LISTCS> {
    void fields(auto&) { }
};

struct ZQCMD_DLGRW_BONUS_LISTSC : Body<1222, ZQCMD_DLGRW_BONUS_LISTSC> {
    uint8_t value = 0;
    List<DailyGrowingBonusInfo> bonuses;

    void fields(auto& c) { c(value, bonuses); }
};

}
