/*
 * Gathers the activity and reward notice types, numbers 1232 and 1233.
 */
#include "NoticeMessages.h"
#include "modules.h"

namespace CProto {

Bodies noticeMessages()
{
    return bodies<ZQCMD_SC_ACTIVITY_MESSAGESC, ZQCMD_SC_REWARD_NOTICESC>();
}

}
