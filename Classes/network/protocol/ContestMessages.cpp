/*
 * Builds the list of contest messages; 1001 is there only as a request, the others in both
 * directions.
 */
#include "ContestMessages.h"
#include "modules.h"

namespace CProto {

Bodies contestMessages()
{
    return bodies<ZQCMD_CSC_PINJIAN_OPENCS, ZQCMD_CSC_PINJIAN_OPENSC, ZQCMD_CSC_PINJIAN_FIGHTCS,
        ZQCMD_CSC_PINJIAN_TOPLISTCS, ZQCMD_CSC_PINJIAN_TOPLISTSC, ZQCMD_CSC_PINJIAN_AWARDCS,
        ZQCMD_CSC_PINJIAN_AWARDSC>();
}

}
