/*
 * Builds a list with one entry, message 402 with a battle's outcome.
 */
#include "BattleResultMessages.h"
#include "modules.h"

namespace CProto {

Bodies battleResultMessages()
{
    return bodies<ZQCMD_SC_BATTLE_RESULTSC>();
}

}
