/*
 * Builds the list of chat messages: 904 and 911, both in two directions.
 */
#include "ChatMessages.h"
#include "modules.h"

namespace CProto {

Bodies chatMessages()
{
    return bodies<ZQCMD_CSC_CHATCS, ZQCMD_CSC_CHATSC, ZQCMD_CSC_CHAT_LISTCS, ZQCMD_CSC_CHAT_LISTSC>();
}

}
