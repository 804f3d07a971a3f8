#pragma once
#include "codec.h"

// New contents of a configuration table.
namespace CProto {

struct ZQCMD_CSC_RESOURCE_SYNSC : Body<310, ZQCMD_CSC_RESOURCE_SYNSC> {
    uint8_t kind = 0;
    uint32_t version = 0;
    uint8_t full = 0; // 1: the whole table, else rows to merge
    List<uint8_t, uint32_t> data; // in the format of a table file

    void fields(auto& c) { c(kind, version, full, data); }
};

}
