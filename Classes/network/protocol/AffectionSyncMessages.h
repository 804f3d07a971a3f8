#pragma once
#include "codec.h"

// Messages with the state of the generals' affection for the player, and messages of the mini-games with generals.
namespace CProto {

struct stAdmireInfo {
    int16_t general_id = 0;
    int32_t admire = 0; // affection points
    uint32_t extra = 0;
    Array<uint8_t, 3> awards; // a bit for each level, set while its award can be claimed
    Array<uint8_t, 4> scenarios; // a bit for each place on the world map, set if the general has been there
    Array<uint8_t, 4> gifts;

    void fields(auto& c) { c(general_id, admire, extra, awards, scenarios, gifts); }
};

struct stAdmireList {
    List<stAdmireInfo> generals;

    void fields(auto& c) { c(generals); }
};

struct stPresentInfo {
    int16_t table_index = 0;
    uint32_t present = 0;
    int32_t count = 0; // 0 and below: the player has none left
    uint16_t type = 0; // 1: ordinary, 2: shown on the second gift page, 3: unlocks the next level of affection

    void fields(auto& c) { c(table_index, present, count, type); }
};

struct stGameInfo {
    int16_t general_id = 0;
    int32_t plays_left = 0;

    void fields(auto& c) { c(general_id, plays_left); }
};

// A bit for every general, indexed by the general's position in the affection table.
using AffectionFlags = Array<uint8_t, 13>;

enum class AffectionPart { Admires, Jealous, Chats, Dates, Presents, Purchases, Change, Fresh, Active, Games };

// Carries only the parts that changed: `present` has a bit for each AffectionPart.
struct ZQCMD_SC_EMOTION_SYNCSC : Body<932, ZQCMD_SC_EMOTION_SYNCSC> {
    uint8_t first = 0;
    Array<uint8_t, 2> present;
    stAdmireList admires;
    AffectionFlags jealous;
    AffectionFlags chatted;
    AffectionFlags dated;
    uint8_t date_requests = 0; // how many dates the player has asked for today
    int16_t date_general = 0; // the general who has agreed to a date; -1: none
    int16_t date_scenario = 0;
    List<stPresentInfo> presents;
    uint8_t gift_purchases = 0; // how many gifts the player has bought today
    uint8_t change = 0;
    AffectionFlags fresh; // generals whose affection the player hasn't looked at yet
    AffectionFlags active;
    uint8_t chats = 0; // how many chats the player has had today
    List<stGameInfo> games;

    bool has(AffectionPart part) const { return bit(present, int(part)); }

    void fields(auto& c)
    {
        using enum AffectionPart;
        c(first, present);
        given(c, present, int(Admires), admires);
        given(c, present, int(Jealous), jealous);
        given(c, present, int(Chats), chatted);
        given(c, present, int(Dates), dated, date_requests, date_general, date_scenario);
        given(c, present, int(Presents), presents);
        given(c, present, int(Purchases), gift_purchases);
        given(c, present, int(Change), change);
        given(c, present, int(Fresh), fresh);
        given(c, present, int(Active), active);
        given(c, present, int(Chats), chats);
        given(c, present, int(Games), games);
    }
};

struct ZQCMD_CSC_GENERAL_GAME_BEGINCS : Body<941, ZQCMD_CSC_GENERAL_GAME_BEGINCS> {
    int16_t general_id = 0;

    void fields(auto& c) { c(general_id); }
};

struct ZQCMD_CSC_GENERAL_GAME_BEGINSC : Body<941, ZQCMD_CSC_GENERAL_GAME_BEGINSC> {
    int8_t result = 0; // 1: the game may start
    int16_t general_id = 0;
    uint32_t token = 0;

    void fields(auto& c) { c(result, general_id, token); }
};

struct ZQCMD_CSC_GENERAL_GAME_ENDCS : Body<942, ZQCMD_CSC_GENERAL_GAME_ENDCS> {
    int16_t general_id = 0;
    uint32_t token = 0;
    uint32_t masked_score = 0; // score ^ token

    void fields(auto& c) { c(general_id, token, masked_score); }
};

struct ZQCMD_CSC_GENERAL_GAME_ENDSC : Body<942, ZQCMD_CSC_GENERAL_GAME_ENDSC> {
    int8_t result = 0; // 1: accepted
    int16_t general_id = 0;
    int32_t plays_left = 0;
    uint32_t score = 0;

    void fields(auto& c) { c(result, general_id, plays_left, score); }
};

}
