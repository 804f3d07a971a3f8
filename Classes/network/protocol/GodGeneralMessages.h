#pragma once
#include "codec.h"

// Divine generals and the treasure bowl.
namespace CProto {

struct ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_INFOCS : Body<1223, ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_INFOCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_INFOSC : Body<1223, ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_INFOSC> {
    int32_t alreadyCount = 0; // fights used
    int32_t totalCount = 0; // fights allowed
    int32_t stageId = 0;

    void fields(auto& c) { c(alreadyCount, totalCount, stageId); }
};

struct ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_FIGHTCS : Body<1224, ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_FIGHTCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_FIGHTSC : Body<1224, ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_FIGHTSC> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_GOD_GENERAL_INFOCS : Body<1227, ZQCMD_CSC_GOD_GENERAL_INFOCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_GOD_GENERAL_INFOSC : Body<1227, ZQCMD_CSC_GOD_GENERAL_INFOSC> {
    int32_t leftTime = 0; // seconds until the event ends, 0 and below: it's over and its reward can be claimed
    int32_t freeLeftTime = 0; // seconds until a draw is free
    int32_t drawTimes = 0; // one more than the client shows
    int32_t score = 0;
    int32_t rewardTaken = 0;

    void fields(auto& c) { c(leftTime, freeLeftTime, drawTimes, score, rewardTaken); }
};

struct ZQCMD_CSC_GOD_GENERAL_REWARDCS : Body<1228, ZQCMD_CSC_GOD_GENERAL_REWARDCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_GOD_GENERAL_REWARDSC : Body<1228, ZQCMD_CSC_GOD_GENERAL_REWARDSC> {
    uint8_t result = 0; // 1 granted
    proto_string<> text;

    void fields(auto& c) { c(result, text); }
};

// Sent by the client, despite its name.
struct ZQCMD_SC_GOD_CARD_10_DRAWCS : Body<1229, ZQCMD_SC_GOD_CARD_10_DRAWCS> {
    void fields(auto&) { }
};

}
