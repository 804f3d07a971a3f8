#pragma once
#include "ActivityRecords.h"

// Messages about the missions of the day, and about tasks of activities.
namespace CProto {

struct ZQCMD_CSC_DAILYMISSION_QUERYCS : Body<1209, ZQCMD_CSC_DAILYMISSION_QUERYCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_DAILYMISSION_QUERYSC : Body<1209, ZQCMD_CSC_DAILYMISSION_QUERYSC> {
    List<uint16_t> condProgress; // indexed by condition id
    uint16_t curScore = 0;
    Array<uint8_t, 1> awardBits; // a bit for each award box, set once the player has claimed it
    uint32_t rewardId = 0; // selects the set of award boxes
    List<int32_t> myTaskIds;

    void fields(auto& c) { c(condProgress, curScore, awardBits, rewardId, myTaskIds); }
};

struct ZQCMD_CSC_DAILYMISSION_GETAWARDCS : Body<1210, ZQCMD_CSC_DAILYMISSION_GETAWARDCS> {
    uint8_t boxIndex = 0; // index of the award box, 0 to 7

    void fields(auto& c) { c(boxIndex); }
};

struct ZQCMD_CSC_DAILYMISSION_GETAWARDSC : Body<1210, ZQCMD_CSC_DAILYMISSION_GETAWARDSC> {
    uint16_t result = 0;
    uint8_t boxIndex = 0;

    void fields(auto& c) { c(result, boxIndex); }
};

struct ZQCMD_CSC_DAILYMISSION_ALL_AWARD_COLLECTEDSC : Body<1211, ZQCMD_CSC_DAILYMISSION_ALL_AWARD_COLLECTEDSC> {
    void fields(auto&) { }
};

struct ZQCMD_SC_DAILYACTIVITY_SC_LISTSC : Body<1212, ZQCMD_SC_DAILYACTIVITY_SC_LISTSC> {
    List<uint32_t> activityIds; // the activities that are running

    void fields(auto& c) { c(activityIds); }
};

struct ZQCMD_CSC_ACTIVITY_TASK_DETAILCS : Body<1217, ZQCMD_CSC_ACTIVITY_TASK_DETAILCS> {
    uint16_t activityId = 0;

    void fields(auto& c) { c(activityId); }
};

struct ZQCMD_CSC_ACTIVITY_TASK_DETAILSC : Body<1217, ZQCMD_CSC_ACTIVITY_TASK_DETAILSC> {
    uint16_t result = 0;
    proto_string<> content; // rich text
    proto_string<> timeText;
    proto_string<> layoutName; // scene file of the panel
    uint16_t funcButtonId = 0; // id of the feature that the panel's own button opens
    proto_string<> funcButtonText;
    uint8_t funcButtonEnabled = 0;
    List<stRewardDetail> rewardDetails;

    void fields(auto& c)
    {
        c(result, content, timeText, layoutName, funcButtonId, funcButtonText, funcButtonEnabled, rewardDetails);
    }
};

struct ZQCMD_CSC_ACTIVITY_TASK_REWARDCS : Body<1218, ZQCMD_CSC_ACTIVITY_TASK_REWARDCS> {
    uint16_t activityId = 0;
    uint8_t rowIndex = 0; // index of the row in ZQCMD_CSC_ACTIVITY_TASK_DETAILSC::rewardDetails

    void fields(auto& c) { c(activityId, rowIndex); }
};

struct ZQCMD_CSC_ACTIVITY_TASK_REWARDSC : Body<1218, ZQCMD_CSC_ACTIVITY_TASK_REWARDSC> {
    uint16_t result = 0;
    ButtonStatus buttonStatus = ButtonStatus::none; // new state of the claimed row's button

    void fields(auto& c) { c(result, buttonStatus); }
};

}
