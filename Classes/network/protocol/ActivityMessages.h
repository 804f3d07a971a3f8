/*
 * Lays out command 205, a push with the state of the activities, and command 206, whose request
 * and reply share one generic form: an activity id plus a nested command with its parameters. The
 * order in `fields` is the order on the wire, so it must match the server's.
 */
#pragma once
#include "ActivityRecords.h"

// Messages about the activities that are running, and commands for single activities.
namespace CProto {

struct ZQCMD_SC_ACTIVITYS_SYNSC : Body<205, ZQCMD_SC_ACTIVITYS_SYNSC> {
    List<stActivityData, uint16_t> activities;

    void fields(auto& c) { c(activities); }
};

struct ZQCMD_CSC_ACTIVITY_COMMANDCS : Body<206, ZQCMD_CSC_ACTIVITY_COMMANDCS> {
    uint16_t activityId = 0;
    stActivityCommand cmd;

    void fields(auto& c) { c(activityId, cmd); }
};

struct ZQCMD_CSC_ACTIVITY_COMMANDSC : Body<206, ZQCMD_CSC_ACTIVITY_COMMANDSC> {
    uint8_t result = 0;
    uint16_t activityId = 0;
    stActivityRetCommand ret;
    Array<stActivityCommand, 64> commands;

    void fields(auto& c) { c(result, activityId, ret, commands); }
};

}
