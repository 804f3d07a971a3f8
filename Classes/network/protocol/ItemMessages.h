#pragma once
#include "codec.h"

// Messages for using, wearing, strengthening, selling and composing items and equipment.
namespace CProto {

enum class eItemOperation : uint8_t {
    use = 0,
    discard = 1,
    wear = 2,
    strengthen = 4,
    refine = 5,
    sell = 6,
};

struct stItemBatRet {
    uint16_t type = 0; // the kind of thing, for example, 8 means silver and 9 means gold
    uint32_t id = 0;
    uint32_t count = 0;

    void fields(auto& c) { c(type, id, count); }
};

struct stEquipPiece {
    uint32_t itemid = 0;
    uint32_t count = 0;

    void fields(auto& c) { c(itemid, count); }
};

using GridList = Array<uint16_t, 64, uint16_t>;

struct ZQCMD_CSC_ITEM_OPERCS : Body<302, ZQCMD_CSC_ITEM_OPERCS> {
    eItemOperation operation = eItemOperation::use;
    uint8_t bag = 0; // 0: the item bag, 1: the equipment bag
    uint16_t gridid = 0;
    GridList grids; // places in the bag, if several pieces are worn or sold at once; gridid isn't used then
    uint8_t count = 0; // number of uses, of pieces or of entries in `grids`, depending on the operation
    uint8_t position = 0; // the general who will wear the equipment, as a position in the formation
    uint8_t listtype = 0; // 0: the general at this position wears it, 1: the assist general does
    uint16_t automatic = 0; // 0: strengthen by one level; 1: by as many as possible
    GridList materials; // places in the item bag; the items there are used up by refining
    GridList material_counts;

    void fields(auto& c)
    {
        c(operation, bag, gridid);
        if (operation == eItemOperation::wear || operation == eItemOperation::sell)
            c(grids);
        c(count);
        if (operation == eItemOperation::wear)
            c(position, listtype);
        if (operation == eItemOperation::strengthen)
            c(automatic);
        if (operation == eItemOperation::refine)
            c(materials, material_counts);
    }
};

struct ZQCMD_CSC_ITEM_OPERSC : Body<302, ZQCMD_CSC_ITEM_OPERSC> {
    eItemOperation operation = eItemOperation::use;
    uint8_t bag = 0;
    uint16_t gridid = 0;
    GridList grids;
    uint8_t result = 0; // 0: done

    void fields(auto& c)
    {
        c(operation, bag, gridid);
        if (operation == eItemOperation::sell)
            c(grids);
        c(result);
    }
};

// Feeds experience items to a general.
struct ZQCMD_CSC_ITEM_2_EXPCS : Body<313, ZQCMD_CSC_ITEM_2_EXPCS> {
    uint32_t itemid = 0;
    uint16_t general_index = 0;
    uint32_t count = 0;

    void fields(auto& c) { c(itemid, general_index, count); }
};

struct ZQCMD_CSC_ITEM_2_EXPSC : Body<313, ZQCMD_CSC_ITEM_2_EXPSC> {
    uint8_t result = 0;
    uint32_t itemid = 0;
    uint16_t general_index = 0;
    std::array<uint32_t, 2> gains {};
    uint32_t extra = 0;

    void fields(auto& c)
    {
        c(result, itemid, general_index);
        if (result == 0)
            c(gains);
        c(extra);
    }
};

struct ZQCMD_CSC_ITEM_2_KUNGFU_PTSCS : Body<315, ZQCMD_CSC_ITEM_2_KUNGFU_PTSCS> {
    uint16_t general_index = 0;

    void fields(auto& c) { c(general_index); }
};

struct ZQCMD_CSC_ITEM_2_KUNGFU_PTSSC : Body<315, ZQCMD_CSC_ITEM_2_KUNGFU_PTSSC> {
    uint8_t result = 0;
    uint16_t medium_value = 0;
    uint8_t small_value = 0;

    void fields(auto& c) { c(result, medium_value, small_value); }
};

// What the player gained by using several items at once.
struct ZQCMD_CSC_ITEM_BAT_OPER_RETSC : Body<318, ZQCMD_CSC_ITEM_BAT_OPER_RETSC> {
    uint8_t success = 0;
    List<stItemBatRet> lines;

    void fields(auto& c) { c(success, lines); }
};

struct ZQCMD_CSC_EQUIP_PIECE_COMPOSECS : Body<320, ZQCMD_CSC_EQUIP_PIECE_COMPOSECS> {
    uint8_t quality = 0;
    Array<stEquipPiece, 5> pieces;

    void fields(auto& c) { c(quality, pieces); }
};

struct ZQCMD_CSC_EQUIP_PIECE_COMPOSESC : Body<320, ZQCMD_CSC_EQUIP_PIECE_COMPOSESC> {
    uint8_t result = 0;
    uint32_t equip_id = 0;

    void fields(auto& c) { c(result, equip_id); }
};

}
