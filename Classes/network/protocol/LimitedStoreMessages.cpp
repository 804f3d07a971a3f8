#include "LimitedStoreMessages.h"
#include "modules.h"

namespace CProto {

Bodies limitedStoreMessages()
{
    return bodies<>();
}

}
