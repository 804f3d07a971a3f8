#pragma once
#include "ActivityRecords.h"

// Messages of the limited-time exchanges, and of the fortune talisman (ZHAOCAIFU), which turns gold into silver.
namespace CProto {

struct ZQCMD_EXCHANGE_INFOCS : Body<1225, ZQCMD_EXCHANGE_INFOCS> {
    uint16_t activityId = 0;

    void fields(auto& c) { c(activityId); }
};

struct ZQCMD_EXCHANGE_INFOSC : Body<1225, ZQCMD_EXCHANGE_INFOSC> {
    uint8_t open = 0; // 0: the exchange is closed, and the other fields have no meaning
    proto_string<> timeText; // "START-END", both as "year/month/day hour:minute:second"
    List<exchangelist> exchangeList;

    void fields(auto& c) { c(open, timeText, exchangeList); }
};

struct ZQCMD_EXCHANGECS : Body<1226, ZQCMD_EXCHANGECS> {
    int16_t exchangeIndex = 0;
    List<int32_t> materialIds; // what the player gives, one id for each slot of the offer

    void fields(auto& c) { c(exchangeIndex, materialIds); }
};

struct ZQCMD_EXCHANGESC : Body<1226, ZQCMD_EXCHANGESC> {
    uint8_t result = 0; // not 0: the exchange was made
    exchangelist entry;

    void fields(auto& c) { c(result, entry); }
};

struct ZQCMD_CSC_ZHAOCAIFU_DETAILCS : Body<1230, ZQCMD_CSC_ZHAOCAIFU_DETAILCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_ZHAOCAIFU_DETAILSC : Body<1230, ZQCMD_CSC_ZHAOCAIFU_DETAILSC> {
    int16_t leftTimes = 0;
    int32_t goldCost = 0;
    int32_t silverGet = 0;

    void fields(auto& c) { c(leftTimes, goldCost, silverGet); }
};

struct ZQCMD_CS_ZHAOCAIFU_BUYCS : Body<1231, ZQCMD_CS_ZHAOCAIFU_BUYCS> {
    void fields(auto&) { }
};

}
