/*
 * Builds the list of bag message types; number 307 needs two entries, request and reply.
 */
#include "BagMessages.h"
#include "modules.h"

namespace CProto {

Bodies bagMessages()
{
    return bodies<ZQCMD_SC_USERBAG_SYNSC, ZQCMD_SC_ITEMS_STATIC_SYNSC, ZQCMD_CSC_ITEM_DETAILCS, ZQCMD_CSC_ITEM_DETAILSC,
        ZQCMD_SC_EQUIPS_DISCARD_SYNSC>();
}

}
