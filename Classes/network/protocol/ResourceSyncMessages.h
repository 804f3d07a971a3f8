#pragma once
#include "codec.h"

// Messages that update one of the client's tables.
namespace CProto {

struct ZQCMD_CSC_RESOURCE_SYNSC : Body<310, ZQCMD_CSC_RESOURCE_SYNSC> {
    uint8_t kind = 0;
    uint32_t version = 0;
    uint8_t full = 0; // 1: `data` is the whole table; 0: `data` contains rows to merge into the table
    List<uint8_t, uint32_t> data; // encoded as in the table's file

    void fields(auto& c) { c(kind, version, full, data); }
};

}
