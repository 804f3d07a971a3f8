/*
 * Returns an empty list, so it contributes no message bodies.
 */
#include "AffectionMessages.h"
#include "modules.h"

namespace CProto {

Bodies affectionMessages()
{
    return bodies<>();
}

}
