/*
 * Builds the list of fund messages, with request and reply for each number from 1220 to 1222.
 */
#include "DailyGrowingMessages.h"
#include "modules.h"

namespace CProto {

Bodies dailyGrowingMessages()
{
    return bodies<ZQCMD_DLGRW_JOINCS, ZQCMD_DLGRW_JOINSC, ZQCMD_DLGRW_ACCEPT_BONUSCS, ZQCMD_DLGRW_ACCEPT_BONUSSC,
        ZQCMD_DLGRW_BONUS_LISTCS, ZQCMD_DLGRW_BONUS_LISTSC>();
}

}
