#include "LimitedStoreMessages.h"
#include "modules.h"

namespace CProto {

Bodies limitedStoreMessages()
{
    return bodies<ZQCMD_CSC_TIMELIMIT_STORE_INFOCS, ZQCMD_CSC_TIMELIMIT_STORE_INFOSC, ZQCMD_CSC_TIMELIMIT_STORE_BUYCS,
        ZQCMD_CSC_TIMELIMIT_STORE_BUYSC>();
}

}
