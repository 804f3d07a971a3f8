/*
 * Supplies the Bodies value for general growth; its type list is empty.
 */
#include "GeneralGrowthMessages.h"
#include "modules.h"

namespace CProto {

Bodies generalGrowthMessages()
{
    return bodies<>();
}

}
