#pragma once
#include "codec.h"

// Honey brewing.
namespace CProto {

struct ZQCMD_QUERY_OKICS : Body<1010, ZQCMD_QUERY_OKICS> {
    void fields(auto&) { }
};

struct ZQCMD_QUERY_OKISC : Body<1010, ZQCMD_QUERY_OKISC> {
    List<uint8_t> windows; // state of each of the day's brewing times; 0: brewing is possible now, 1 to 3: it isn't
    uint32_t vigor = 0; // vigor gained by brewing once

    void fields(auto& c) { c(windows, vigor); }
};

struct ZQCMD_DO_OKICS : Body<1011, ZQCMD_DO_OKICS> {
    void fields(auto&) { }
};

struct ZQCMD_DO_OKISC : Body<1011, ZQCMD_DO_OKISC> {
    uint8_t result = 0;

    void fields(auto& c) { c(result); }
};

}
