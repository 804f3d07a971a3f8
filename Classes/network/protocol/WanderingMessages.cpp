/*
 * Lists all five bodies of the wandering road, from 1239 to 1242, for the codec's Bodies.
 */
#include "WanderingMessages.h"
#include "modules.h"

namespace CProto {

Bodies wanderingMessages()
{
    return bodies<ZQCMD_CSC_YUNYOU_ALL_STAGE_INFOCS, ZQCMD_CSC_YUNYOU_ALL_STAGE_INFOSC,
        ZQCMD_CSC_YUNYOU_ONE_STAGE_INFOSC, ZQCMD_CSC_YUNYOU_PKCS, ZQCMD_CSC_YUNYOU_REFRESHCS>();
}

}
