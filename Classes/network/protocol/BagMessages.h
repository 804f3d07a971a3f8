#pragma once
#include "codec.h"

// Messages about the contents of the two bags, one for items and one for equipment.
namespace CProto {

// An additional attribute of a piece of equipment.
struct stEquipSignAttrData {
    uint8_t attrid = 0;
    uint32_t attrvalue = 0;
    uint8_t cnt = 0;

    void fields(auto& c) { c(attrid, attrvalue, cnt); }
};

struct stEquipOnOffData {
    uint8_t ison = 0; // 1: worn
    uint8_t battleindex = 0; // which general wears it, as a position in the formation
    uint8_t assistflag = 0; // not 0: the assist general at this position wears it

    void fields(auto& c)
    {
        c(ison);
        if (ison == 1)
            c(battleindex, assistflag);
    }
};

// One place ("grid") in a bag. For a place that isn't empty, the server must send all fields, since the client replaces
// them all.
struct stContainerGridData {
    Array<uint8_t, 2> present;
    uint16_t gridid = 0;
    uint8_t changeflag = 0; // 0: the place is empty now
    uint32_t itemid = 0;
    uint8_t bindtype = 0;
    uint8_t bandstatus = 0;
    uint64_t guid = 0;
    uint16_t overlap = 0; // number of items in the stack
    uint32_t timeoutvalue = 0;
    uint16_t equipsolidlevel = 0; // strengthening level
    uint16_t equipgradelevel = 0; // refining grade
    uint32_t equipgradespirit = 0;
    List<stEquipSignAttrData, uint8_t, 64> equipsignattrs;
    uint8_t equipskillstatus = 0;
    stEquipOnOffData onoffdata;
    uint32_t solidsilver = 0; // silver that the player gets in addition to the usual price when selling the piece

    void fields(auto& c)
    {
        c(present);
        given(c, present, 0, gridid);
        given(c, present, 1, changeflag);
        given(c, present, 2, itemid);
        given(c, present, 6, bindtype);
        given(c, present, 7, bandstatus);
        given(c, present, 3, guid);
        given(c, present, 4, overlap);
        given(c, present, 5, timeoutvalue);
        given(c, present, 8, equipsolidlevel);
        given(c, present, 9, equipgradelevel, equipgradespirit);
        given(c, present, 11, equipsignattrs);
        given(c, present, 12, equipskillstatus);
        given(c, present, 13, onoffdata);
        given(c, present, 14, solidsilver);
    }
};

struct ZQCMD_SC_USERBAG_SYNSC : Body<301, ZQCMD_SC_USERBAG_SYNSC> {
    uint8_t version = 0;
    uint16_t itemgridcnt = 0; // the bag's capacity
    List<stContainerGridData> items; // only the places that changed
    uint16_t equipgridcnt = 0;
    List<stContainerGridData> equips;

    void fields(auto& c) { c(version, itemgridcnt, items, equipgridcnt, equips); }
};

struct StaticItemBlock {
    uint32_t number = 0;
    uint8_t kind = 0;
    List<uint8_t, uint32_t, 204800> data;

    void fields(auto& c) { c(number, kind, data); }
};

struct ZQCMD_SC_ITEMS_STATIC_SYNSC : Body<303, ZQCMD_SC_ITEMS_STATIC_SYNSC> {
    std::array<StaticItemBlock, 2> blocks;

    void fields(auto& c) { c(blocks); }
};

struct ItemDetailKey {
    std::array<uint64_t, 2> keys {};
    uint8_t kind = 0;
    uint16_t gridid = 0;
    uint32_t itemid = 0;

    void fields(auto& c) { c(keys, kind, gridid, itemid); }
};

struct ZQCMD_CSC_ITEM_DETAILCS : Body<307, ZQCMD_CSC_ITEM_DETAILCS>, ItemDetailKey { };

struct ZQCMD_CSC_ITEM_DETAILSC : Body<307, ZQCMD_CSC_ITEM_DETAILSC> {
    ItemDetailKey asked;
    uint8_t result = 0;
    stContainerGridData grid;

    void fields(auto& c)
    {
        c(asked, result);
        if (result == 0)
            c(grid);
    }
};

// Ids of all equipment that the player had once and no longer has.
struct ZQCMD_SC_EQUIPS_DISCARD_SYNSC : Body<906, ZQCMD_SC_EQUIPS_DISCARD_SYNSC> {
    Array<uint32_t, 500, uint16_t> equip_ids;

    void fields(auto& c) { c(equip_ids); }
};

}
