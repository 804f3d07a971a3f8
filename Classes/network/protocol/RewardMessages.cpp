/*
 * Gathers the reward types: 1150 only as SC, 1151 as a pair.
 */
#include "RewardMessages.h"
#include "modules.h"

namespace CProto {

Bodies rewardMessages()
{
    return bodies<ZQCMD_REWARD_SYNCSC, ZQCMD_GET_REWARDCS, ZQCMD_GET_REWARDSC>();
}

}
