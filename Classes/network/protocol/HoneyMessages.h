#pragma once
#include "codec.h"

// Messages of the honey event, in which the player brews honey at certain times to gain vigor.
namespace CProto {

struct ZQCMD_QUERY_OKICS : Body<1010, ZQCMD_QUERY_OKICS> {
    void fields(auto&) { }
};

struct ZQCMD_QUERY_OKISC : Body<1010, ZQCMD_QUERY_OKISC> {
    List<uint8_t> windows; // state of each brewing time of the day; 0: the player can brew now, 1 to 3: not now
    uint32_t vigor = 0; // how much vigor the player gains by brewing once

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
