/*
 * Lists the eight session bodies as template arguments; one added to the header must also be named
 * here.
 */
#include "SessionMessages.h"
#include "modules.h"

namespace CProto {

Bodies sessionMessages()
{
    return bodies<ZQCMD_CH2S_CLOSECS, ZQCMD_S2CH_RESETSC, ZQCMD_S2CH_KICKSC, ZQCMD_SS_ENTERGAME_CHECKCS,
        ZQCMD_CS_ENTERGAME_STARTCS, ZQCMD_SC_ENTERGAME_FINISHSC, ZQCMD_SC_KICKSC, ZQCMD_SC_ENTER_WAITINGSC>();
}

}
