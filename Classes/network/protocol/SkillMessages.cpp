/*
 * Returns a Bodies built from an empty type list, naming no skill message.
 */
#include "SkillMessages.h"
#include "modules.h"

namespace CProto {

Bodies skillMessages()
{
    return bodies<>();
}

}
