/*
 * Builds the list of card drawing messages: 617 and 618 in both directions, 620 as a request.
 */
#include "CardDrawMessages.h"
#include "modules.h"

namespace CProto {

Bodies cardDrawMessages()
{
    return bodies<ZQCMD_CSC_CARDLOTTERY_DRAWCS, ZQCMD_CSC_CARDLOTTERY_DRAWSC, ZQCMD_CSC_CARDLOTTERY_10_DRAWCS,
        ZQCMD_CSC_CARDLOTTERY_10_DRAWSC, ZQCMD_CSC_CARDLOTTERY_10_DRAW_RCS>();
}

}
