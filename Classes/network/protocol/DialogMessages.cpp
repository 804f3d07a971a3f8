/*
 * Builds the list of dialog messages: three from the server, one from the client.
 */
#include "DialogMessages.h"
#include "modules.h"

namespace CProto {

Bodies dialogMessages()
{
    return bodies<ZQCMD_SC_SYSTEM_SPECIAL_DIALOGSC, ZQCMD_SC_SYSTEM_DIALOGSC, ZQCMD_CS_SYSTEM_RECYCLECHECKCS,
        ZQCMD_SC_SYSTEM_NULLOPSC>();
}

}
