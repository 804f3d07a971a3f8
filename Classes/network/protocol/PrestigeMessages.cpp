/*
 * Gathers the prestige shop's types: a CS and an SC type each for 207 and 208.
 */
#include "PrestigeMessages.h"
#include "modules.h"

namespace CProto {

Bodies prestigeMessages()
{
    return bodies<ZQCMD_CSC_PRESTIGE_EXCHANGE_LISTCS, ZQCMD_CSC_PRESTIGE_EXCHANGE_LISTSC, ZQCMD_CSC_PRESTIGE_EXCHANGECS,
        ZQCMD_CSC_PRESTIGE_EXCHANGESC>();
}

}
