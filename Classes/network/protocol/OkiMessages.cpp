/*
 * Gives honey brewing a Bodies value that names no types.
 */
#include "OkiMessages.h"
#include "modules.h"

namespace CProto {

Bodies okiMessages()
{
    return bodies<>();
}

}
