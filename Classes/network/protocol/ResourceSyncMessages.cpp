#include "ResourceSyncMessages.h"
#include "modules.h"

namespace CProto {

Bodies resourceSyncMessages()
{
    return bodies<>();
}

}
