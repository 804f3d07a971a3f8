/*
 * Supplies the Bodies value for friends, built without naming a message type.
 */
#include "FriendMessages.h"
#include "modules.h"

namespace CProto {

Bodies friendMessages()
{
    return bodies<>();
}

}
