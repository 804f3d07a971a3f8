#pragma once
#include "codec.h"

// Messages about the player's own values, picture and wards (enchantments).
namespace CProto {

struct stUserResData {
    using Length = uint16_t;
    int32_t expmax = 0; // experience that is needed to complete the current level
    int16_t energymax = 0;
    int16_t spiritmax = 0;

    void fields(auto& c) { c(expmax, energymax, spiritmax); }
};

// A general, or souls of a general, that the player gives up for yuanqi (a currency).
struct stArtifice {
    static constexpr bool resetFirst = true;
    uint16_t id = 0;
    uint8_t kind = 0; // 0 a general, 1 souls
    uint16_t count = 0;

    void fields(auto& c)
    {
        c(id, kind);
        if (kind == 1)
            c(count);
    }
};

struct ZQCMD_CSC_USERINFO_SYNCS : Body<201, ZQCMD_CSC_USERINFO_SYNCS> {
    uint8_t dynamicversion0 = 0;
    uint32_t dynamicversion8 = 0;
    uint32_t staticversion0 = 0;

    void fields(auto& c) { c(dynamicversion0, dynamicversion8, staticversion0); }
};

// Carries only the values that changed. `present` has one bit per value: 1 if the value is sent.
struct ZQCMD_CSC_USERINFO_SYNSC : Body<201, ZQCMD_CSC_USERINFO_SYNSC> {
    uint8_t syncbyte = 0;
    uint32_t syncword = 0;
    Array<uint8_t, 8> present;
    Text<32, uint16_t> name;
    int8_t sex = 0;
    int32_t avatarid = 0;
    int16_t level = 0;
    int32_t exp = 0; // experience gained on the current level
    int8_t viplevel = 0;
    int32_t silver = 0;
    int32_t gold = 0;
    int32_t crystal = 0;
    int16_t energy = 0;
    int16_t energynext = 0; // seconds until the player gains the next point of energy
    int32_t energyfull = 0; // seconds until the energy is full again
    int16_t spirit = 0;
    int16_t spiritnext = 0;
    int32_t spiritfull = 0;
    List<int16_t> enchantlevels; // indexed by enchantment id
    int32_t yuanqi = 0;
    stUserResData resdata;
    Array<uint8_t, 100> rewardindexes; // how many rewards the player has claimed in each series of the card album
    int32_t combat = 0;
    uint64_t raretime = 0; // seconds until the next free rare draw
    uint64_t epictime = 0;
    uint8_t drawtimes = 0;
    int32_t prestige = 0;
    int32_t challengetime = 0;
    int32_t charge = 0; // total of all recharges so far
    uint8_t member = 0;
    uint8_t shared = 0;
    uint8_t supermember = 0;
    List<uint8_t> memberflags;

    void fields(auto& c)
    {
        c(syncbyte, syncword, present);
        given(c, present, 0, name);
        given(c, present, 2, sex);
        given(c, present, 1, avatarid);
        given(c, present, 3, level);
        given(c, present, 4, exp);
        given(c, present, 5, viplevel);
        given(c, present, 6, silver);
        given(c, present, 7, gold);
        given(c, present, 8, crystal);
        given(c, present, 9, energy);
        given(c, present, 10, energynext, energyfull);
        given(c, present, 11, spirit);
        given(c, present, 12, spiritnext, spiritfull);
        given(c, present, 13, enchantlevels);
        given(c, present, 14, yuanqi);
        given(c, present, 15, resdata);
        given(c, present, 16, rewardindexes);
        given(c, present, 17, combat);
        given(c, present, 18, raretime);
        given(c, present, 19, epictime);
        given(c, present, 20, drawtimes);
        given(c, present, 21, prestige);
        given(c, present, 22, challengetime);
        given(c, present, 23, charge);
        given(c, present, 24, member);
        given(c, present, 25, shared);
        given(c, present, 26, supermember);
        given(c, present, 27, memberflags);
    }
};

struct Avatar {
    uint16_t avatarid = 0;

    void fields(auto& c) { c(avatarid); }
};

struct ZQCMD_CSC_CHANGEFACECS : Body<202, ZQCMD_CSC_CHANGEFACECS>, Avatar { };
struct ZQCMD_CSC_CHANGEFACESC : Body<202, ZQCMD_CSC_CHANGEFACESC>, Avatar { };

struct ZQCMD_CSC_ENCHANTMENT_ARTIFICECS : Body<203, ZQCMD_CSC_ENCHANTMENT_ARTIFICECS> {
    Array<stArtifice, 300, uint16_t> artifices;

    void fields(auto& c) { c(artifices); }
};

struct ZQCMD_CSC_ENCHANTMENT_ARTIFICESC : Body<203, ZQCMD_CSC_ENCHANTMENT_ARTIFICESC> {
    uint16_t result = 0;

    void fields(auto& c) { c(result); }
};

struct ZQCMD_CSC_ENCHANTMENT_LEVELUPCS : Body<204, ZQCMD_CSC_ENCHANTMENT_LEVELUPCS> {
    uint8_t enchantid = 0;

    void fields(auto& c) { c(enchantid); }
};

struct ZQCMD_CSC_ENCHANTMENT_LEVELUPSC : Body<204, ZQCMD_CSC_ENCHANTMENT_LEVELUPSC> {
    uint16_t result = 0;

    void fields(auto& c) { c(result); }
};

}
