/*
 * Builds the Bodies value for inviting friends back, naming no types.
 */
#include "RecallMessages.h"
#include "modules.h"

namespace CProto {

Bodies recallMessages()
{
    return bodies<>();
}

}
