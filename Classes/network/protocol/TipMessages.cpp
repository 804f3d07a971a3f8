/*
 * Builds the Bodies for the three tip messages, 901, 907 and 908.
 */
#include "TipMessages.h"
#include "modules.h"

namespace CProto {

Bodies tipMessages()
{
    return bodies<ZQCMD_SC_SYSTEM_TIPSC, ZQCMD_SC_AWARD_TIPSC, ZQCMD_SC_HIGHLIGHT_TIPSC>();
}

}
