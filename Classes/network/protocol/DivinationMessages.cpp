/*
 * Builds this group's list from no types, so it has no entries.
 */
#include "DivinationMessages.h"
#include "modules.h"

namespace CProto {

Bodies divinationMessages()
{
    return bodies<>();
}

}
