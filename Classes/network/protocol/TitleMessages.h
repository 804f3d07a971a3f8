#pragma once
#include "codec.h"

// Messages about titles, which players earn and wear.
namespace CProto {

struct stTitleListData {
    int16_t index = 0; // identifies the title in requests
    int16_t id = 0;
    int8_t usestate = 0; // 0: not earned, 1: earned, 2: worn, 3: expired
    uint32_t time = 0; // when the title expires, in seconds since 1970

    void fields(auto& c) { c(index, id, usestate, time); }
};

struct ZQCMD_CSC_TITLE_ADDSC : Body<304, ZQCMD_CSC_TITLE_ADDSC> {
    uint16_t extra = 0;
    int16_t titleid = 0;
    int8_t showtype = 0;

    void fields(auto& c) { c(extra, titleid, showtype); }
};

struct ZQCMD_SC_TITLE_STATE_LIST_SYNSC : Body<305, ZQCMD_SC_TITLE_STATE_LIST_SYNSC> {
    int8_t version = 0;
    List<stTitleListData, uint16_t> titles;

    void fields(auto& c) { c(version, titles); }
};

struct ZQCMD_CSC_TITLE_USECS : Body<306, ZQCMD_CSC_TITLE_USECS> {
    uint8_t op = 0; // 1: put the title on, 0: take it off
    int16_t index = 0;

    void fields(auto& c) { c(op, index); }
};

}
