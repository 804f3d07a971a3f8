/*
 * Returns a Bodies built without naming any of the store messages.
 */
#include "StoreMessages.h"
#include "modules.h"

namespace CProto {

Bodies storeMessages()
{
    return bodies<>();
}

}
