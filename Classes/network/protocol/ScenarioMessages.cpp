#include "ScenarioMessages.h"
#include "modules.h"

namespace CProto {

Bodies scenarioMessages()
{
    return bodies<ZQCMD_CSC_SCENARIO_ENTERCS, ZQCMD_SC_SCENARIO_SYNSC, ZQCMD_CSC_GET_DROPCS, ZQCMD_CSC_GET_DROPSC,
        ZQCMD_CSC_GET_FRIEND_DROPCS, ZQCMD_CSC_GET_FRIEND_DROPSC>();
}

}
