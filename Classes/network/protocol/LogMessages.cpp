#include "LogMessages.h"
#include "modules.h"

namespace CProto {

Bodies logMessages()
{
    return bodies<ZQCMD_CS_LOGCS>();
}

}
