/*
 * Supplies the Bodies value for the two events, naming no message types.
 */
#include "GodGeneralMessages.h"
#include "modules.h"

namespace CProto {

Bodies godGeneralMessages()
{
    return bodies<>();
}

}
