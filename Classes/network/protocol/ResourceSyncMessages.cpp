/*
 * Wraps the single table update type, number 310, in a Bodies value.
 */
#include "ResourceSyncMessages.h"
#include "modules.h"

namespace CProto {

Bodies resourceSyncMessages()
{
    return bodies<ZQCMD_CSC_RESOURCE_SYNSC>();
}

}
