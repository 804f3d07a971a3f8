/*
 * Returns a Bodies built without naming any of the travel messages.
 */
#include "TravelMessages.h"
#include "modules.h"

namespace CProto {

Bodies travelMessages()
{
    return bodies<>();
}

}
