/*
 * Builds the Bodies value for pets with no types listed.
 */
#include "PetMessages.h"
#include "modules.h"

namespace CProto {

Bodies petMessages()
{
    return bodies<>();
}

}
