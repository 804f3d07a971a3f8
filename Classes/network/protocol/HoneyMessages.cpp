/*
 * Gathers the honey event's messages, request and reply for both ids, 1010 and 1011.
 */
#include "HoneyMessages.h"
#include "modules.h"

namespace CProto {

Bodies honeyMessages()
{
    return bodies<ZQCMD_QUERY_OKICS, ZQCMD_QUERY_OKISC, ZQCMD_DO_OKICS, ZQCMD_DO_OKISC>();
}

}
