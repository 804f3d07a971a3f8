#include "LeagueBuildingMessages.h"
#include "modules.h"

namespace CProto {

Bodies leagueBuildingMessages()
{
    return bodies<>();
}

}
