#pragma once
#include "codec.h"

// The newbie guide's progress. Forced guides, up to kLastForcedGuide, run one after the other. `progress` is the id of
// the next forced guide, or kLastForcedGuide + 1 when all are done. The other guides are independent of each other.
namespace CProto {

struct GuideData {
    List<char> text1;
    uint8_t byte1 = 0;
    uint8_t flag1 = 0;
    std::array<uint32_t, 4> values1 {};
    List<char> text2;
    uint8_t flag2 = 0;
    std::array<uint32_t, 2> values2 {};

    void fields(auto& c)
    {
        c(text1, byte1, flag1);
        if (flag1 == 1)
            c(values1);
        c(text2, flag2);
        if (flag2 == 1)
            c(values2);
    }
};

struct ZQCMD_NEWBIE_GUIDE_SYNSC : Body<151, ZQCMD_NEWBIE_GUIDE_SYNSC> {
    uint8_t extra = 0;
    uint16_t progress = 0;
    Array<uint8_t, 8> idvstates; // bit N is set once guide N is done; not used for forced guides

    void fields(auto& c) { c(extra, progress, idvstates); }
};

struct ZQCMD_NEWBIE_FORCE_GUIDE_NEXTCS : Body<152, ZQCMD_NEWBIE_FORCE_GUIDE_NEXTCS> {
    void fields(auto&) { }
};

struct ZQCMD_NEWBIE_FORCE_GUIDE_NEXTSC : Body<152, ZQCMD_NEWBIE_FORCE_GUIDE_NEXTSC> {
    uint16_t result = 0;
    uint16_t progress = 0;
    List<GuideData> guides;

    void fields(auto& c)
    {
        c(result, progress);
        if (result == 0 && progress != 17)
            c(guides);
    }
};

struct ZQCMD_NEWBIE_IDV_GUIDECS : Body<153, ZQCMD_NEWBIE_IDV_GUIDECS> {
    uint16_t guideid = 0;

    void fields(auto& c) { c(guideid); }
};

struct ZQCMD_NEWBIE_IDV_GUIDESC : Body<153, ZQCMD_NEWBIE_IDV_GUIDESC> {
    uint16_t result = 0;
    uint16_t guideid = 0;
    List<GuideData> guides;

    void fields(auto& c)
    {
        c(result, guideid);
        if (result == 0)
            c(guides);
    }
};

struct ZQCMD_NEWBIE_IDV_GUIDE_FINISHCS : Body<154, ZQCMD_NEWBIE_IDV_GUIDE_FINISHCS> {
    uint16_t guideid = 0;

    void fields(auto& c) { c(guideid); }
};

struct ZQCMD_NEWBIE_GUIDE_NOFITYSC : Body<155, ZQCMD_NEWBIE_GUIDE_NOFITYSC> {
    uint16_t code = 0; // the screen that may now show its guide: 0 the campaign map, 1 the formation

    void fields(auto& c) { c(code); }
};

struct ZQCMD_NEWBIE_FG_CORRECTIONSC : Body<158, ZQCMD_NEWBIE_FG_CORRECTIONSC> {
    uint16_t progress = 0;

    void fields(auto& c) { c(progress); }
};

}
