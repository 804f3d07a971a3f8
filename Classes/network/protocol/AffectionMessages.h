#pragma once
#include "BattleResultMessages.h"

// Messages about the affection of generals: chats, dates, presents and awards.
namespace CProto {

// The outcome of a date.
struct dateReward : BattleOutcome {
    uint32_t affection = 0; // affection points gained

    void fields(auto& c)
    {
        BattleOutcome::fields(c);
        c(affection);
    }
};

struct CourtedGeneral {
    int16_t general_id = 0;

    void fields(auto& c) { c(general_id); }
};

struct AffectionReply {
    int8_t result = 0; // 1: accepted; other values: refused

    void fields(auto& c) { c(result); }
};

// The player's choice in a chat or date.
struct ZQCMD_CSC_CHAT_STORYCS : Body<930, ZQCMD_CSC_CHAT_STORYCS> {
    int16_t general_id = 0;
    uint32_t story = 0;
    uint8_t option = 0;
    int16_t scenario = 0;

    void fields(auto& c) { c(general_id, story, option, scenario); }
};

struct ZQCMD_CSC_CHAT_STORYSC : Body<930, ZQCMD_CSC_CHAT_STORYSC> {
    int8_t result = 0; // 1: accepted
    Array<dateReward, 1> reward; // sent only at the end of a date

    void fields(auto& c) { c(result, reward); }
};

struct ZQCMD_CSC_ASK_DATECS : Body<931, ZQCMD_CSC_ASK_DATECS> {
    uint32_t general_id = 0;
    uint32_t scenario = 0;

    void fields(auto& c) { c(general_id, scenario); }
};

struct ZQCMD_CSC_ASK_DATESC : Body<931, ZQCMD_CSC_ASK_DATESC> {
    int8_t result = 0; // 1: the general accepts
    int16_t scenario = 0;

    void fields(auto& c) { c(result, scenario); }
};

struct ZQCMD_CSC_GENERAL_PRESENTCS : Body<933, ZQCMD_CSC_GENERAL_PRESENTCS> {
    uint32_t general_id = 0;
    uint32_t present = 0;
    uint32_t table_index = 0; // table_index and type are copied from the present's stPresentInfo
    uint16_t type = 0;

    void fields(auto& c) { c(general_id, present, table_index, type); }
};

struct ZQCMD_CSC_GENERAL_PRESENTSC : Body<933, ZQCMD_CSC_GENERAL_PRESENTSC> {
    int8_t result = 0; // 0: the present wasn't given
    uint32_t favourite = 0; // not 0: the present was the general's favourite of the day
    uint32_t extra = 0;
    uint32_t present = 0;
    int32_t left = 0;

    void fields(auto& c) { c(result, favourite, extra, present, left); }
};

struct ZQCMD_CSC_GENERAL_ADMIRE_LEVEL_UP_AWARDCS : Body<934, ZQCMD_CSC_GENERAL_ADMIRE_LEVEL_UP_AWARDCS>,
                                                   CourtedGeneral { };

struct ZQCMD_CSC_GENERAL_ADMIRE_LEVEL_UP_AWARDSC : Body<934, ZQCMD_CSC_GENERAL_ADMIRE_LEVEL_UP_AWARDSC> {
    int8_t result = 0; // 1: the player has got an award
    uint32_t box = 0; // if the player has got no award: id of the box that the next level of affection brings

    void fields(auto& c) { c(result, box); }
};

struct ZQCMD_CSC_PRESENT_SHOPCS : Body<935, ZQCMD_CSC_PRESENT_SHOPCS> {
    uint32_t present = 0;
    int16_t general_id = 0;

    void fields(auto& c) { c(present, general_id); }
};

struct ZQCMD_CSC_PRESENT_SHOPSC : Body<935, ZQCMD_CSC_PRESENT_SHOPSC>, AffectionReply { };

// Tells the server that the player has looked at a general's affection.
struct ZQCMD_CSC_GENERAL_ADMIRE_REVIEWCS : Body<936, ZQCMD_CSC_GENERAL_ADMIRE_REVIEWCS>, CourtedGeneral { };

struct ZQCMD_CSC_DATE_ENTERCS : Body<938, ZQCMD_CSC_DATE_ENTERCS> {
    uint32_t scenario = 0;
    uint32_t story = 0;

    void fields(auto& c) { c(scenario, story); }
};

struct ZQCMD_CSC_DATE_ENTERSC : Body<938, ZQCMD_CSC_DATE_ENTERSC>, AffectionReply { };

struct ZQCMD_CSC_CHAT_STORY_CHECKCS : Body<940, ZQCMD_CSC_CHAT_STORY_CHECKCS>, CourtedGeneral { };
struct ZQCMD_CSC_CHAT_STORY_CHECKSC : Body<940, ZQCMD_CSC_CHAT_STORY_CHECKSC>, AffectionReply { };

}
