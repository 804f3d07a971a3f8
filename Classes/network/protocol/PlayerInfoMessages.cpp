/*
 * Returns a Bodies value for player info, without naming any type.
 */
#include "PlayerInfoMessages.h"
#include "modules.h"

namespace CProto {

Bodies playerInfoMessages()
{
    return bodies<>();
}

}
