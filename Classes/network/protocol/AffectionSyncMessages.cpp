/*
 * Lists the bodies of the affection push and of both mini-game exchanges, requests and replies
 * alike.
 */
#include "AffectionSyncMessages.h"
#include "modules.h"

namespace CProto {

Bodies affectionSyncMessages()
{
    return bodies<ZQCMD_SC_EMOTION_SYNCSC, ZQCMD_CSC_GENERAL_GAME_BEGINCS, ZQCMD_CSC_GENERAL_GAME_BEGINSC,
        ZQCMD_CSC_GENERAL_GAME_ENDCS, ZQCMD_CSC_GENERAL_GAME_ENDSC>();
}

}
