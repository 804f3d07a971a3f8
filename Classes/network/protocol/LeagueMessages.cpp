#include "LeagueMessages.h"
#include "modules.h"

namespace CProto {

Bodies leagueMessages()
{
    return bodies<>();
}

}
