/*
 * Gathers exchange and fortune talisman messages; each request has its reply here, except the
 * talisman purchase.
 */
#include "ExchangeMessages.h"
#include "modules.h"

namespace CProto {

Bodies exchangeMessages()
{
    return bodies<ZQCMD_EXCHANGE_INFOCS, ZQCMD_EXCHANGE_INFOSC, ZQCMD_EXCHANGECS, ZQCMD_EXCHANGESC,
        ZQCMD_CSC_ZHAOCAIFU_DETAILCS, ZQCMD_CSC_ZHAOCAIFU_DETAILSC, ZQCMD_CS_ZHAOCAIFU_BUYCS>();
}

}
