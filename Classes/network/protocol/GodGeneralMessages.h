#pragma once
#include "codec.h"

// Messages of two events: the divine generals and the treasure bowl.
namespace CProto {

struct ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_INFOCS : Body<1223, ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_INFOCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_INFOSC : Body<1223, ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_INFOSC> {
    int32_t alreadyCount = 0; // how many fights the player has used
    int32_t totalCount = 0; // how many fights the player is allowed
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
    int32_t leftTime = 0; // seconds until the event ends; 0 or less: the event is over, and its reward can be claimed
    int32_t freeLeftTime = 0; // seconds until the next free draw
    int32_t drawTimes = 0; // which of the coming draws is certain to bring a legendary general; 1: the next draw
    int32_t score = 0;
    int32_t rewardTaken = 0;

    void fields(auto& c) { c(leftTime, freeLeftTime, drawTimes, score, rewardTaken); }
};

struct ZQCMD_CSC_GOD_GENERAL_REWARDCS : Body<1228, ZQCMD_CSC_GOD_GENERAL_REWARDCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_GOD_GENERAL_REWARDSC : Body<1228, ZQCMD_CSC_GOD_GENERAL_REWARDSC> {
    uint8_t result = 0; // 1: the reward was given
    proto_string<> text;

    void fields(auto& c) { c(result, text); }
};

// Sent by the client, despite its name.
struct ZQCMD_SC_GOD_CARD_10_DRAWCS : Body<1229, ZQCMD_SC_GOD_CARD_10_DRAWCS> {
    void fields(auto&) { }
};

}
