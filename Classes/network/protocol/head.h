#pragma once
#include "codec.h"

// The head of every packet.
namespace CProto {

struct stCSHead {
    uint32_t session_id = 0;
    uint16_t command = 0;
    uint16_t sequence = 0; // number of the request, which the reply repeats; 0: no reply is expected
    uint32_t reserved = 0;
    uint64_t guid = 0;

    void fields(auto& c) { c(session_id, command, sequence, reserved, guid); }
};

using stSCHead = stCSHead;

}
