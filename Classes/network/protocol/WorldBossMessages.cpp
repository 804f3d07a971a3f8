#include "WorldBossMessages.h"
#include "modules.h"

namespace CProto {

Bodies worldBossMessages()
{
    return bodies<>();
}

}
