#pragma once
#include "ActivityRecords.h"

// Limited-time exchanges and the fortune talisman.
namespace CProto {

struct ZQCMD_EXCHANGE_INFOCS : Body<1225, ZQCMD_EXCHANGE_INFOCS> {
    uint16_t activityId = 0;

    void fields(auto& c) { c(activityId); }
};

struct ZQCMD_EXCHANGE_INFOSC : Body<1225, ZQCMD_EXCHANGE_INFOSC> {
    uint8_t open = 0; // 0: closed, and the other fields have no meaning
    proto_string<> timeText; // a start, "-", and the end as "year/month/day hour:minute:second"
    List<exchangelist> exchangeList;

    void fields(auto& c) { c(open, timeText, exchangeList); }
};

struct ZQCMD_EXCHANGECS : Body<1226, ZQCMD_EXCHANGECS> {
    int16_t exchangeIndex = 0;
    List<int32_t> materialIds; // one for every slot of the entry

    void fields(auto& c) { c(exchangeIndex, materialIds); }
};

struct ZQCMD_EXCHANGESC : Body<1226, ZQCMD_EXCHANGESC> {
    uint8_t result = 0; // not 0: exchanged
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
