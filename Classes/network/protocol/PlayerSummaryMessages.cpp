#include "PlayerSummaryMessages.h"
#include "modules.h"

namespace CProto {

Bodies playerSummaryMessages()
{
    return bodies<>();
}

}
