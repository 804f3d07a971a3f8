#pragma once
#include "ActivityRecords.h"

// Messages of the arena's shop, where players pay with prestige.
namespace CProto {

struct ZQCMD_CSC_PRESTIGE_EXCHANGE_LISTCS : Body<207, ZQCMD_CSC_PRESTIGE_EXCHANGE_LISTCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_PRESTIGE_EXCHANGE_LISTSC : Body<207, ZQCMD_CSC_PRESTIGE_EXCHANGE_LISTSC> {
    List<stExchangeInfo> entries;

    void fields(auto& c) { c(entries); }
};

struct ZQCMD_CSC_PRESTIGE_EXCHANGECS : Body<208, ZQCMD_CSC_PRESTIGE_EXCHANGECS> {
    uint8_t exchangeId = 0;

    void fields(auto& c) { c(exchangeId); }
};

struct ZQCMD_CSC_PRESTIGE_EXCHANGESC : Body<208, ZQCMD_CSC_PRESTIGE_EXCHANGESC> {
    uint8_t result = 0;
    List<stExchangeInfo> entries; // only the entries that changed

    void fields(auto& c) { c(result, entries); }
};

}
