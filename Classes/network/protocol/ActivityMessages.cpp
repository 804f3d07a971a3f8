/*
 * Lists the activity bodies; a message that isn't listed can't be sent or handled.
 */
#include "ActivityMessages.h"
#include "modules.h"

namespace CProto {

Bodies activityMessages()
{
    return bodies<ZQCMD_SC_ACTIVITYS_SYNSC, ZQCMD_CSC_ACTIVITY_COMMANDCS, ZQCMD_CSC_ACTIVITY_COMMANDSC>();
}

}
