/*
 * Pairs a draw request with a reply of the same number, 617 for one card and 618 for ten, so the
 * number alone doesn't identify a type. Each fields method hands the members to c in message
 * order, which both ends must share.
 */
#pragma once
#include "GeneralRecords.h"

// Messages for drawing cards, one or ten at a time.
namespace CProto {

struct ZQCMD_CSC_CARDLOTTERY_DRAWCS : Body<617, ZQCMD_CSC_CARDLOTTERY_DRAWCS> {
    uint16_t kind = 0; // DRAW_CARD_TYPE, 0 to 3

    void fields(auto& c) { c(kind); }
};

struct ZQCMD_CSC_CARDLOTTERY_DRAWSC : Body<617, ZQCMD_CSC_CARDLOTTERY_DRAWSC> {
    static constexpr bool resetFirst = true;
    uint16_t result = 0;
    uint16_t general_id = 0;
    uint8_t souls = 0;
    // Holds 255 until a reply fills it in, so 0 can be told apart from no value.
    uint8_t draw_counter = 255;

    void fields(auto& c) { c(result, general_id, souls, draw_counter); }
};

struct ZQCMD_CSC_CARDLOTTERY_10_DRAWCS : Body<618, ZQCMD_CSC_CARDLOTTERY_10_DRAWCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_CARDLOTTERY_10_DRAWSC : Body<618, ZQCMD_CSC_CARDLOTTERY_10_DRAWSC> {
    static constexpr bool resetFirst = true;
    uint16_t result = 0;
    Array<st10DrawResult, 10> results;
    uint8_t draw_counter = 255;

    void fields(auto& c) { c(result, results, draw_counter); }
};

// Draws ten cards for free.
struct ZQCMD_CSC_CARDLOTTERY_10_DRAW_RCS : Body<620, ZQCMD_CSC_CARDLOTTERY_10_DRAW_RCS> {
    void fields(auto&) { }
};

}
