#pragma once
#include "codec.h"

// A message for tests, with several of the codec's field types. The game never sends it.
namespace CProto {

struct stTestStruct {
    using Length = uint8_t;
    static constexpr bool resetFirst = true;
    uint32_t value = 0;
    Array<uint16_t, 10> shorts;
    List<int32_t> ints;

    void fields(auto& c) { c(value, shorts, ints); }
};

struct TestFields {
    Text<32, uint16_t> name;
    List<stTestStruct> tests;

    void fields(auto& c) { c(name, tests); }
};

struct ZQCMD_SC_TESTCS : Body<100, ZQCMD_SC_TESTCS>, TestFields { };
struct ZQCMD_SC_TESTSC : Body<100, ZQCMD_SC_TESTSC>, TestFields { };

}
