#pragma once
#include "ActivityRecords.h"

// Messages of the time-limited store.
namespace CProto {

struct ZQCMD_CSC_TIMELIMIT_STORE_INFOCS : Body<1236, ZQCMD_CSC_TIMELIMIT_STORE_INFOCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_TIMELIMIT_STORE_INFOSC : Body<1236, ZQCMD_CSC_TIMELIMIT_STORE_INFOSC> {
    uint8_t first = 0;
    proto_string<> description;
    proto_string<> time_text;
    List<stLimitStoreItemInfo> entries;

    void fields(auto& c) { c(first, description, time_text, entries); }
};

struct ZQCMD_CSC_TIMELIMIT_STORE_BUYCS : Body<1237, ZQCMD_CSC_TIMELIMIT_STORE_BUYCS> {
    uint32_t entry = 0;

    void fields(auto& c) { c(entry); }
};

struct ZQCMD_CSC_TIMELIMIT_STORE_BUYSC : Body<1237, ZQCMD_CSC_TIMELIMIT_STORE_BUYSC> {
    uint8_t success = 0;
    stLimitStoreItemInfo entry; // the new state of the offer after the purchase

    void fields(auto& c) { c(success, entry); }
};

}
