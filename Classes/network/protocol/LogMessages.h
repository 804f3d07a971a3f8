#pragma once
#include "codec.h"

// Log lines that the client sends to the server.
namespace CProto {

struct stLogUnit {
    proto_string<> first;
    proto_string<> second;

    void fields(auto& c) { c(first, second); }
};

struct ZQCMD_CS_LOGCS : Body<909, ZQCMD_CS_LOGCS> {
    proto_string<> header;
    Array<stLogUnit, 255, uint16_t> units;

    void fields(auto& c) { c(header, units); }
};

}
