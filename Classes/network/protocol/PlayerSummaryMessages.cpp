/*
 * Lists both types of each pair, since CS and SC share numbers 316 and 319.
 */
#include "PlayerSummaryMessages.h"
#include "modules.h"

namespace CProto {

Bodies playerSummaryMessages()
{
    return bodies<ZQCMD_CSC_BASICUSER_INFOCS, ZQCMD_CSC_BASICUSER_INFOSC, ZQCMD_CSC_BASICARRAY_INFOCS,
        ZQCMD_CSC_BASICARRAY_INFOSC>();
}

}
