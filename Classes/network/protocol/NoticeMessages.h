#pragma once
#include "ActivityRecords.h"

// Messages about activities. The client shows their texts and rewards as notices.
namespace CProto {

struct ZQCMD_SC_ACTIVITY_MESSAGESC : Body<1232, ZQCMD_SC_ACTIVITY_MESSAGESC> {
    List<ActivityMessage> messages;

    void fields(auto& c) { c(messages); }
};

struct ZQCMD_SC_REWARD_NOTICESC : Body<1233, ZQCMD_SC_REWARD_NOTICESC> {
    proto_string<> noticeTitle;
    proto_string<> noticeText;
    List<RewardNotice> notices;

    void fields(auto& c) { c(noticeTitle, noticeText, notices); }
};

}
