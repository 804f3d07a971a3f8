#pragma once
#include "GeneralRecords.h"

// Messages about the player's generals and their formation.
namespace CProto {

// Generals that the message doesn't list stay as they are.
struct ZQCMD_SC_USERGENERAL_FULLDATASC : Body<600, ZQCMD_SC_USERGENERAL_FULLDATASC> {
    int8_t version = 0;
    int8_t res_version = 0;
    int8_t third_version = 0;
    List<stGeneralData, uint16_t> generals;
    List<int32_t, uint16_t> souls; // how many souls of each general the player has, indexed by general id
    List<stLostGeneralData, uint16_t> lost;

    void fields(auto& c) { c(version, res_version, third_version, generals, souls, lost); }
};

struct ZQCMD_SC_USERGENERAL_BATTLEARRAYSC : Body<603, ZQCMD_SC_USERGENERAL_BATTLEARRAYSC> {
    int8_t version = 0;
    stBattleArray formation;
    int8_t map = 0; // id of the battle map that the player uses
    Array<uint8_t, 32> maps; // ids of all battle maps that the player may use
    uint8_t extra = 0;
    uint8_t extra2 = 0;
    uint8_t last = 0;

    void fields(auto& c) { c(version, formation, map, maps, extra, extra2, last); }
};

struct ZQCMD_SC_USERGENERAL_RES_SYNSC : Body<604, ZQCMD_SC_USERGENERAL_RES_SYNSC> {
    std::array<TableUpdate, 2> tables;

    void fields(auto& c) { c(tables); }
};

struct ZQCMD_CS_USERGENERAL_BATTLEARRAY_CHANGECS : Body<605, ZQCMD_CS_USERGENERAL_BATTLEARRAY_CHANGECS> {
    stBattleArray formation;
    uint8_t map = 0;

    void fields(auto& c) { c(formation, map); }
};

struct ZQCMD_SC_USERGENERAL_BATTLEARRAY_CHANGE_RETSC : Body<606, ZQCMD_SC_USERGENERAL_BATTLEARRAY_CHANGE_RETSC> {
    int8_t result = 0; // 1: accepted
    int8_t version = 0;

    void fields(auto& c)
    {
        c(result);
        if (result == 1)
            c(version);
    }
};

// Unlocks the assist general's place in one column ("grid") of the formation.
struct ZQCMD_CS_BATTLEARR_ASSITPOS_OPENCS : Body<611, ZQCMD_CS_BATTLEARR_ASSITPOS_OPENCS> {
    int8_t grid = 0;

    void fields(auto& c) { c(grid); }
};

}
