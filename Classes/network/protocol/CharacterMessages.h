/*
 * Defines the requests and replies with which a client makes, deletes, restores and renames a
 * character or asks for suggested names. A request (CS) and its reply (SC) share a number, such as
 * 103, so only the direction tells them apart. The fields methods fix the order of the members in
 * a message, so reordering them changes the format.
 */
#pragma once
#include "codec.h"

// Messages for creating, deleting and naming the player's character.
namespace CProto {

struct ZQCMD_CREATECHARCS : Body<103, ZQCMD_CREATECHARCS> {
    Text<32, uint16_t> name;
    uint8_t sex = 0; // 0 female, 1 male
    uint8_t extra = 0;

    void fields(auto& c) { c(name, sex, extra); }
};

struct ZQCMD_CREATECHARSC : Body<103, ZQCMD_CREATECHARSC> {
    uint8_t result = 0;
    Text<64, uint16_t> text;
    uint64_t charguid = 0;

    void fields(auto& c) { c(result, text, charguid); }
};

struct ZQCMD_DELETECHARCS : Body<104, ZQCMD_DELETECHARCS> {
    uint64_t charguid = 0;
    uint8_t extra = 0;

    void fields(auto& c) { c(charguid, extra); }
};

struct ZQCMD_DELETECHARSC : Body<104, ZQCMD_DELETECHARSC> {
    uint8_t result = 0;
    Text<64, uint16_t> text;
    uint8_t extra = 0;
    uint64_t charguid = 0;

    // Here a byte stands between text and charguid, unlike in the replies 103 and 108. Without it,
    // the guid would be read one byte too early.
    void fields(auto& c) { c(result, text, extra, charguid); }
};

struct ZQCMD_CANCELDELETECHARCS : Body<108, ZQCMD_CANCELDELETECHARCS> {
    uint64_t charguid = 0;

    void fields(auto& c) { c(charguid); }
};

struct ZQCMD_CANCELDELETECHARSC : Body<108, ZQCMD_CANCELDELETECHARSC> {
    uint8_t result = 0;
    Text<64, uint16_t> text;
    uint64_t charguid = 0;

    void fields(auto& c) { c(result, text, charguid); }
};

// A name that the server suggests.
struct stRandName {
    List<char> name;
    uint8_t sex = 0;

    void fields(auto& c) { c(name, sex); }
};

struct ZQCMD_RANDNAMECS : Body<109, ZQCMD_RANDNAMECS> {
    // Only this flag is sent, not the seed itself, although the field is as wide as the seed.
    uint32_t hasseed = 0; // 1 if an earlier reply has brought a seed
    uint8_t selector = 0; // whose names are wanted: 0 women's, 1 men's, 2 both

    void fields(auto& c) { c(hasseed, selector); }
};

struct ZQCMD_RANDNAMESC : Body<109, ZQCMD_RANDNAMESC> {
    uint32_t seed = 0;
    List<stRandName> names;

    void fields(auto& c) { c(seed, names); }
};

struct ZQCMD_RENAMECS : Body<114, ZQCMD_RENAMECS> {
    // Same type as the name in ZQCMD_CREATECHARCS, so both requests have the same limit.
    Text<32, uint16_t> name;

    void fields(auto& c) { c(name); }
};

struct ZQCMD_RENAMESC : Body<114, ZQCMD_RENAMESC> {
    uint8_t result = 0;

    void fields(auto& c) { c(result); }
};

}
