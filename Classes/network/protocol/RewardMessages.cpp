#include "RewardMessages.h"
#include "modules.h"

namespace CProto {

Bodies rewardMessages()
{
    return bodies<>();
}

}
