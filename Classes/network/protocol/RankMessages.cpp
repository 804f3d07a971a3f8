/*
 * Gathers the ranking types; 150 has two directions, 157 only SC.
 */
#include "RankMessages.h"
#include "modules.h"

namespace CProto {

Bodies rankMessages()
{
    return bodies<ZQCMD_CSC_RANKLISTCS, ZQCMD_CSC_RANKLISTSC, ZQCMD_SC_UPDATERANK_AFTER_PVESC>();
}

}
