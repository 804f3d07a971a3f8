#include "LeagueTrialMessages.h"
#include "modules.h"

namespace CProto {

Bodies leagueTrialMessages()
{
    return bodies<>();
}

}
