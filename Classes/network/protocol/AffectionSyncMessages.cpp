#include "AffectionSyncMessages.h"
#include "modules.h"

namespace CProto {

Bodies affectionSyncMessages()
{
    return bodies<>();
}

}
