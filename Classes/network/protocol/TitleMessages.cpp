/*
 * Builds the Bodies for the title messages, which are numbered 304 to 306.
 */
#include "TitleMessages.h"
#include "modules.h"

namespace CProto {

Bodies titleMessages()
{
    return bodies<ZQCMD_CSC_TITLE_ADDSC, ZQCMD_SC_TITLE_STATE_LIST_SYNSC, ZQCMD_CSC_TITLE_USECS>();
}

}
