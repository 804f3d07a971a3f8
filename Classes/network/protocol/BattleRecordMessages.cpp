/*
 * Builds a list with one entry, the message that carries a battle's record.
 */
#include "BattleRecordMessages.h"
#include "modules.h"

namespace CProto {

Bodies battleRecordMessages()
{
    return bodies<ZQCMD_SC_BATTLESC>();
}

}
