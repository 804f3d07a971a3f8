#include "EnergyStageMessages.h"
#include "modules.h"

namespace CProto {

Bodies energyStageMessages()
{
    return bodies<>();
}

}
