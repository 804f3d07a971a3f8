#pragma once
#include "ActivityRecords.h"

// Treasure appraisal. Its rewards have these types: 2 and 12 item or equipment, 3 and 9 general, 8 skill, 10 gift, 11
// skill fragment.
namespace CProto {

// One of three cells that were turned over together.
struct JtjbGridData {
    uint16_t value = 0;
    uint16_t value2 = 0;
    uint32_t value3 = 0;
    uint32_t value4 = 0;
    uint8_t value5 = 0;

    void fields(auto& c) { c(value, value2, value3, value4, value5); }
};

struct JtjbAvailableData {
    uint16_t value = 0;
    uint32_t value2 = 0;
    uint32_t value3 = 0;

    void fields(auto& c) { c(value, value2, value3); }
};

struct JtjbTurnoverData {
    std::array<JtjbGridData, 3> cells;
    JtjbAvailableData available;
    uint32_t value = 0;

    void fields(auto& c) { c(cells, available, value); }
};

// An offer that is paid with appraisal score instead of prestige. A limit of 0 means that there is no limit.
struct JtjbExchangeInfo : stExchangeInfo { };

// A log entry about a treasure that a player won.
struct JtjbLog {
    uint64_t player = 0;
    Text<32> name;
    uint64_t item = 0; // the low 32 bits are the item's id
    uint32_t item_type = 0;
    uint32_t count = 0;

    void fields(auto& c) { c(player, name, item, item_type, count); }
};

struct stItemInfo {
    uint16_t type = 0;
    uint32_t id = 0; // items of types 8 and 9 have their count here, and their id in `count`
    uint32_t count = 0;
    uint8_t mark = 0;

    void fields(auto& c) { c(type, id, count, mark); }
};

enum class JtjbTurnOverTypeConst : uint16_t { one, ten };

struct ZQCMD_JTJB_INFO_QUERYCS : Body<1213, ZQCMD_JTJB_INFO_QUERYCS> {
    void fields(auto&) { }
};

struct ZQCMD_JTJB_INFO_QUERYSC : Body<1213, ZQCMD_JTJB_INFO_QUERYSC> {
    static constexpr bool resetFirst = true;
    uint16_t state = 0;
    uint32_t value = 0;
    JtjbTurnoverData turnover;

    void fields(auto& c)
    {
        c(state, value);
        if (state == 3)
            c(turnover);
    }
};

struct ZQCMD_JTJB_ACCEPT_BONUSCS : Body<1214, ZQCMD_JTJB_ACCEPT_BONUSCS> {
    void fields(auto&) { }
};

struct ZQCMD_JTJB_ACCEPT_BONUSSC : Body<1214, ZQCMD_JTJB_ACCEPT_BONUSSC> {
    uint16_t result = 0;

    void fields(auto& c) { c(result); }
};

struct ZQCMD_JTJB_EXCHANGECS : Body<1215, ZQCMD_JTJB_EXCHANGECS> {
    uint32_t exchange = 0;

    void fields(auto& c) { c(exchange); }
};

struct ZQCMD_JTJB_EXCHANGESC : Body<1215, ZQCMD_JTJB_EXCHANGESC> {
    static constexpr bool resetFirst = true;
    uint16_t result = 0;
    uint32_t score_left = 0;
    List<JtjbExchangeInfo> changed;

    void fields(auto& c)
    {
        c(result);
        if (result == 0)
            c(score_left, changed);
    }
};

struct ZQCMD_JTJB_TURNOVERCS : Body<1216, ZQCMD_JTJB_TURNOVERCS> {
    uint16_t grid_type = 0;

    void fields(auto& c) { c(grid_type); }
};

struct ZQCMD_JTJB_TURNOVERSC : Body<1216, ZQCMD_JTJB_TURNOVERSC> {
    static constexpr bool resetFirst = true;
    uint16_t result = 0;
    JtjbTurnoverData turnover;
    uint32_t value = 0;

    void fields(auto& c)
    {
        c(result);
        if (result == 0)
            c(turnover, value);
    }
};

struct ZQCMD_JTJB_EXCHANGE_LISTCS : Body<1219, ZQCMD_JTJB_EXCHANGE_LISTCS> {
    void fields(auto&) { }
};

struct ZQCMD_JTJB_EXCHANGE_LISTSC : Body<1219, ZQCMD_JTJB_EXCHANGE_LISTSC> {
    List<JtjbExchangeInfo> entries;

    void fields(auto& c) { c(entries); }
};

struct ZQCMD_JTJB_NEW_INFO_QUERYCS : Body<1234, ZQCMD_JTJB_NEW_INFO_QUERYCS> {
    void fields(auto&) { }
};

struct ZQCMD_JTJB_NEW_INFO_QUERYSC : Body<1234, ZQCMD_JTJB_NEW_INFO_QUERYSC> {
    uint32_t score = 0;
    uint32_t score_left = 0;
    int32_t rank_rate = 0; // the player is among the top N percent, where N is this value; 0 and below: not ranked
    Array<JtjbLog, 50> log;

    void fields(auto& c) { c(score, score_left, rank_rate, log); }
};

struct ZQCMD_JTJB_NEW_TURNOVERCS : Body<1235, ZQCMD_JTJB_NEW_TURNOVERCS> {
    JtjbTurnOverTypeConst type = JtjbTurnOverTypeConst::one;

    void fields(auto& c) { c(type); }
};

struct ZQCMD_JTJB_NEW_TURNOVERSC : Body<1235, ZQCMD_JTJB_NEW_TURNOVERSC> {
    uint16_t result = 0;

    void fields(auto& c) { c(result); }
};

// The items that the player won by turning cells over.
struct ZQCMD_CSC_ITEM_LISTSC : Body<1238, ZQCMD_CSC_ITEM_LISTSC> {
    List<stItemInfo> items;

    void fields(auto& c) { c(items); }
};

}
