/*
 * Builds this group's list from no types, so it has no entries.
 */
#include "CharacterMessages.h"
#include "modules.h"

namespace CProto {

Bodies characterMessages()
{
    return bodies<>();
}

}
