#include "LeagueManagementMessages.h"
#include "modules.h"

namespace CProto {

Bodies leagueManagementMessages()
{
    return bodies<>();
}

}
