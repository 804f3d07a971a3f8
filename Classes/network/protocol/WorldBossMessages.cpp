/*
 * Lists the request and the reply of each world boss exchange, 1243 to 1246, eight bodies in all.
 */
#include "WorldBossMessages.h"
#include "modules.h"

namespace CProto {

Bodies worldBossMessages()
{
    return bodies<ZQCMD_CSC_BOSS_LISTCS, ZQCMD_CSC_BOSS_LISTSC, ZQCMD_CSC_BOSS_BATTLECS, ZQCMD_CSC_BOSS_BATTLESC,
        ZQCMD_CSC_BOSS_CNTCS, ZQCMD_CSC_BOSS_CNTSC, ZQCMD_CSC_BOSS_REST_CLEARCS, ZQCMD_CSC_BOSS_REST_CLEARSC>();
}

}
