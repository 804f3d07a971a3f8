#include "ScenarioMessages.h"
#include "modules.h"

namespace CProto {

Bodies scenarioMessages()
{
    return bodies<>();
}

}
