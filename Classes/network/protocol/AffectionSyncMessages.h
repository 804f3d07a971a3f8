#pragma once
#include "codec.h"

// The state of affection, and its mini-games.
namespace CProto {

struct stAdmireInfo {
    int16_t general_id = 0;
    int32_t admire = 0; // affection points
    uint32_t extra = 0;
    Array<uint8_t, 3> awards; // a bit for every level whose award waits
    Array<uint8_t, 4> scenarios; // a bit for every scenario where the general has been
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
    int32_t count = 0; // below 1: the last one is gone
    uint16_t type = 0; // 1 ordinary, 2 of the second gift page, 3 breaks through to the next level

    void fields(auto& c) { c(table_index, present, count, type); }
};

struct stGameInfo {
    int16_t general_id = 0;
    int32_t plays_left = 0;

    void fields(auto& c) { c(general_id, plays_left); }
};

// A bit for every general, by the place in the affection table.
using AffectionFlags = Array<uint8_t, 13>;

// Carries what changed: `present` has a bit for every part.
struct ZQCMD_SC_EMOTION_SYNCSC : Body<932, ZQCMD_SC_EMOTION_SYNCSC> {
    uint8_t first = 0;
    Array<uint8_t, 2> present;
    stAdmireList admires;
    AffectionFlags jealous;
    AffectionFlags chatted;
    AffectionFlags dated;
    uint8_t date_requests = 0; // made today, as are the other counts
    int16_t date_general = 0; // -1: no date is agreed
    int16_t date_scenario = 0;
    List<stPresentInfo> presents;
    uint8_t gift_purchases = 0;
    uint8_t change = 0;
    AffectionFlags fresh; // not looked at yet
    AffectionFlags active;
    uint8_t chats = 0;
    List<stGameInfo> games;

    void fields(auto& c)
    {
        c(first, present);
        given(c, present, 0, admires);
        given(c, present, 1, jealous);
        given(c, present, 2, chatted);
        given(c, present, 3, dated, date_requests, date_general, date_scenario);
        given(c, present, 4, presents);
        given(c, present, 5, gift_purchases);
        given(c, present, 6, change);
        given(c, present, 7, fresh);
        given(c, present, 8, active);
        given(c, present, 2, chats);
        given(c, present, 9, games);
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
