/*
 * Gathers the messages of both daily fights: request and reply for opening, request alone for
 * challenging.
 */
#include "EnergyStageMessages.h"
#include "modules.h"

namespace CProto {

Bodies energyStageMessages()
{
    return bodies<ZQCMD_CSC_DIMAI_OPENCS, ZQCMD_CSC_DIMAI_OPENSC, ZQCMD_CSC_DIMAI_CHALLENGECS,
        ZQCMD_CSC_TORMAVEN_OPENCS, ZQCMD_CSC_TORMAVEN_OPENSC, ZQCMD_CSC_TORMAVEN_CHALLENGECS>();
}

}
