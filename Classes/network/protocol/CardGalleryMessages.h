#pragma once
#include "codec.h"

// Messages for claiming the awards of the card gallery.
namespace CProto {

struct ZQCMD_CSC_CARDGALLERY_AWARDCS : Body<905, ZQCMD_CSC_CARDGALLERY_AWARDCS> {
    uint16_t series_id = 0;

    void fields(auto& c) { c(series_id); }
};

struct ZQCMD_CSC_CARDGALLERY_AWARDSC : Body<905, ZQCMD_CSC_CARDGALLERY_AWARDSC> {
    uint16_t result = 0;

    void fields(auto& c) { c(result); }
};

}
