/*
 * Describes the wandering road's messages, where the full list and the update of one stage both
 * carry YunYou_StageInfo, so a change to that record affects 1239 and 1240 alike.
 */
#pragma once
#include "ActivityRecords.h"

// Messages about the stages of the wandering road.
namespace CProto {

struct WanderingChoice {
    uint32_t stage = 0;
    uint32_t difficulty = 0; // 1 to 3

    void fields(auto& c) { c(stage, difficulty); }
};

struct ZQCMD_CSC_YUNYOU_ALL_STAGE_INFOCS : Body<1239, ZQCMD_CSC_YUNYOU_ALL_STAGE_INFOCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_YUNYOU_ALL_STAGE_INFOSC : Body<1239, ZQCMD_CSC_YUNYOU_ALL_STAGE_INFOSC> {
    uint16_t fights = 0;
    uint16_t total = 0;
    List<YunYou_StageInfo> stages;

    void fields(auto& c) { c(fights, total, stages); }
};

struct ZQCMD_CSC_YUNYOU_ONE_STAGE_INFOSC : Body<1240, ZQCMD_CSC_YUNYOU_ONE_STAGE_INFOSC> {
    YunYou_StageInfo stage;

    void fields(auto& c) { c(stage); }
};

// Body supplies the number and WanderingChoice the fields, so 1241 and 1242 have the same layout.
struct ZQCMD_CSC_YUNYOU_PKCS : Body<1241, ZQCMD_CSC_YUNYOU_PKCS>, WanderingChoice { };
struct ZQCMD_CSC_YUNYOU_REFRESHCS : Body<1242, ZQCMD_CSC_YUNYOU_REFRESHCS>, WanderingChoice { };

}
