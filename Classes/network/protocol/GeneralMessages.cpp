/*
 * Supplies the Bodies value for generals and formation, from an empty type list.
 */
#include "GeneralMessages.h"
#include "modules.h"

namespace CProto {

Bodies generalMessages()
{
    return bodies<>();
}

}
